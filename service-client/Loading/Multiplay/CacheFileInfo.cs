namespace KelvoSDK;

/// <summary>Records when a cached file was last used, and how long it may be kept.</summary>
public sealed class CacheFileInfo
{
    /// <summary>This is a name inside the cache's folder, and the entry's key.</summary>
    public string FilePath { get; set; } = "";

    public DateTime LastAccessTime { get; set; }

    /// <summary>Is null for a file that never expires.</summary>
    public DateTime? ExpiresAt { get; set; }

    public bool IsExpired() => ExpiresAt?.ToUniversalTime() < DateTime.UtcNow;

    public void UpdateLastAccessTime() => LastAccessTime = DateTime.Now;

    public void UpdateToLongestExpirationTime(DateTime newExpiresAt)
    {
        if (ExpiresAt?.ToUniversalTime() < newExpiresAt.ToUniversalTime())
            ExpiresAt = newExpiresAt;
    }

    public void DisableExpiration() => ExpiresAt = null;
}
