using Google.Protobuf;
using Kelvo.Engine;
using KelvoCore.Common;

namespace KelvoCore.AssetStorage;

/// <summary>
/// The one way to the read-only data, for the main thread. Every answer is a new object that belongs to the caller. An id
/// that the catalogue does not hold is thrown, by the asynchronous forms too; the synchronous forms reach only prepared
/// eager bundles.
/// </summary>
public interface IAssetStorage : IDisposable
{
    EditableAssetCatalog AssetCatalog { get; }

    T GetAsset<T, P>(string id) where T : IProtobufConvertibleAsset<P>, new() where P : IMessage, new();

    void GetAssetAsync<T, P>(string id, AsyncResourceRequestOption option, Action<T> onComplete, Action<Exception> onError)
        where T : IProtobufConvertibleAsset<P>, new() where P : IMessage, new();

    byte[] GetAssetBytes(string id);

    void GetAssetBytesAsync(string id, AsyncResourceRequestOption option, Action<byte[]> onComplete, Action<Exception> onError);

    void GetTransferableAsync<T, P>(string id, AsyncResourceRequestOption option, Action<T> onComplete, Action<Exception> onError)
        where T : IProtobufConvertibleTransferable<P>, new() where P : IMessage, new();

    void GetTransferableGroupAsync<T, P>(
        string id, AsyncResourceRequestOption option, Action<T> onComplete, Action<Exception> onError)
        where T : IProtobufConvertibleTransferable<P>, new() where P : IMessage, new();

    void GetObjectAsync<T>(
        BundleContentAddress address, AsyncResourceRequestOption option, Action<T> onComplete, Action<Exception> onError)
        where T : EngineObject;
}
