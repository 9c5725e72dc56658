using System.Runtime.ExceptionServices;
using Kelvo.Engine.Drawing;
using KelvoCore.Common;
using KelvoCore.Common.Engine;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.ModelGraph;
using TextureAsset = KelvoCore.Common.AssetTypes.Texture;

namespace KelvoCore.Editing;

/// <summary>Makes one texture node for each image element, once: a changed image has to come under a new id.</summary>
internal sealed class GraphImageBuilder(AccessedCacheListCollection accessedLists, int quality)
{
    private readonly NodeCache<ConcreteTextureId> cache = new(accessedLists);

    /// <summary>The steps that make the image's node if there is none; they wait while an embedded image is decoded.</summary>
    public IEnumerable<object?> EnsureSpecificImage(BuildPass pass, SpecificCollection collection, string imageId)
    {
        var image = collection.Common.Images[imageId];
        if (cache.TryGet(imageId, out _))
            return [];

        if (image.Type == ImageType.EmbeddedImage)
            return Decode(pass, imageId, collection.Blob.Blobs[image.EmbeddedImage.GetBlobId(quality)!]);

        // The pixels load later, but an unknown asset is refused before it has a node.
        var assetId = image.AssetImage.SharedElementInfo.SharedElementId;
        pass.Info.AssetStorage.GetAsset<TextureAsset, Pb.Texture>(assetId);
        Add(pass, imageId, new ConcreteTexture(new ConcreteTextureId(UniqueId.Next()), assetId, quality));
        return [];
    }

    public ConcreteTextureId GetSpecificGraphId(string imageId) => cache.Get(imageId);

    public void CleanupCache(Graph graph) => cache.Sweep(graph.ConcreteTextureCollection.Remove);

    private void Add(BuildPass pass, string imageId, ConcreteTexture node) =>
        cache.Add(imageId, pass.Graph.ConcreteTextureCollection.Add(pass.Info, node));

    private IEnumerable<object?> Decode(BuildPass pass, string imageId, byte[] png)
    {
        using var decoding = new Decoding(png);
        ReferenceCounted<Texture2D>? texture;
        while ((texture = decoding.Take()) is null)
            yield return CoroutineUtil.Waiting;

        Add(pass, imageId, new ConcreteTexture(new ConcreteTextureId(UniqueId.Next()), texture));
    }

    /// <summary>
    /// A PNG file on its way to a texture. Disposing it releases a texture that nobody took, now or when it comes.
    /// </summary>
    private sealed class Decoding : IDisposable
    {
        private ReferenceCounted<Texture2D>? texture;
        private volatile Exception? failure;
        private bool isAbandoned;

        public Decoding(byte[] png) => PNGUtil.LoadPNGToRGBATexture2DAsync(
            png, mipChain: false, linear: false, makeNoLongerReadable: true, Receive, exception => failure = exception);

        /// <summary>Hands over the texture once it is there.</summary>
        public ReferenceCounted<Texture2D>? Take()
        {
            if (failure is { } exception)
                ExceptionDispatchInfo.Throw(exception);

            (var taken, texture) = (texture, null);
            return taken;
        }

        public void Dispose()
        {
            isAbandoned = true;
            texture?.DecrementReferenceCount();
            texture = null;
        }

        private void Receive(Texture2D decoded)
        {
            texture = new ReferenceCounted<Texture2D>(decoded, DeleterUtil.EngineObjectDestroyDeleter);
            if (isAbandoned)
                Dispose();
        }
    }
}
