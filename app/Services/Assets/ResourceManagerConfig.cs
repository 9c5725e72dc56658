namespace Kelvo.ResourceProviders;

/// <summary>Tells the locations that are downloaded from all others.</summary>
public static class ResourceManagerConfig
{
    public static bool ShouldPathUseWebRequest(string? path) => path is not null
        && (path.StartsWith("http://", StringComparison.Ordinal) || path.StartsWith("https://", StringComparison.Ordinal));
}
