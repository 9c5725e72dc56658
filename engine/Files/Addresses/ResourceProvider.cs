namespace Kelvo.Engine.Files;

/// <summary>Where a bundle comes from.</summary>
/// <param name="InternalId">The path or web address of its file.</param>
/// <param name="Data">What the provider needs besides, such as <see cref="AssetBundleRequestOptions"/>.</param>
public sealed record ResourceLocation(string InternalId, object? Data)
{
    public override string ToString() => InternalId;
}

/// <summary>What a provider hands over for a bundle's location.</summary>
public interface IAssetBundleResource
{
    AssetBundle? GetAssetBundle();
}

/// <summary>Fetches bundles for the <see cref="AddressLoader"/>, and takes them back.</summary>
public abstract class ResourceProvider
{
    /// <summary>The type of what it provides for that location.</summary>
    public abstract Type GetDefaultType(ResourceLocation location);

    /// <summary>Completes the request, now or later. An exception counts as its failure.</summary>
    public abstract void Provide(ProvideHandle provideHandle);

    /// <summary>Called once for every request, with null for one that failed.</summary>
    public abstract void Release(ResourceLocation location, object? asset);
}

/// <summary>One request to a <see cref="ResourceProvider"/>. Only its first completion counts.</summary>
public sealed class ProvideHandle(ResourceLocation location, Action<object?, Exception?> onComplete)
{
    private bool isComplete;

    public ResourceLocation Location => location;

    public void Succeed(object resource) => Complete(resource, null);

    public void Fail(Exception exception) => Complete(null, exception);

    private void Complete(object? resource, Exception? exception)
    {
        if (isComplete)
            return;

        isComplete = true;
        onComplete(resource, exception);
    }
}
