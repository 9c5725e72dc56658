namespace KelvoCore.AssetStorage;

/// <summary>Hands out shares of a resource for as long as someone else keeps it alive.</summary>
public interface IUnownedResourceCache<out T>
{
    bool IsValid { get; }

    T GetOwned();
}
