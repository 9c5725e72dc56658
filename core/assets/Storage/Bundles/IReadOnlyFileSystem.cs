using Kelvo.Engine;

namespace KelvoCore.AssetStorage;

/// <summary>Reads from one open bundle. Its receiver disposes it exactly once, and not while a read is under way.</summary>
public interface IReadOnlyFileSystem : IDisposable
{
    byte[] GetBytes(string path);

    void GetBytesAsync(string path, Action<byte[]> onComplete, Action<Exception> onError);

    /// <summary>The object belongs to its receiver and outlives the bundle.</summary>
    void GetObjectAsync<T>(string path, Action<T> onComplete, Action<Exception> onError) where T : EngineObject;
}
