namespace KelvoCore.AssetStorage;

/// <summary>How long a downloaded bundle's file is kept.</summary>
public enum CacheType
{
    NoCaching,
    Temporary,
    Persistent,
}
