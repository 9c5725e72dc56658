using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using KelvoCore.Common;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.Engine;
using KelvoCore.Restorable;

namespace KelvoCore.ModelGraph;

/// <summary>The texture of one image: a catalogue asset, loaded at once or in the background, or a texture handed in.</summary>
public sealed class ConcreteTexture : RestorableNode, ITexture
{
    private bool isDisposed;

    public ConcreteTexture(ConcreteTextureId id, string assetId, int quality) =>
        (ConcreteTextureId, AssetId, Quality) = (id, assetId, quality);

    /// <summary>Takes over the caller's reference of <paramref name="texture"/>.</summary>
    public ConcreteTexture(ConcreteTextureId id, ReferenceCounted<Texture2D> texture) =>
        (ConcreteTextureId, TextureBody) = (id, texture.Cast<GpuTexture>());

    public ConcreteTextureId ConcreteTextureId { get; }
    public string? AssetId { get; }
    public int Quality { get; }
    public ReferenceCounted<GpuTexture>? TextureBody { get; private set; }
    public bool NeedsUpdateDependents { get; private set; }

    // A synchronous restore may overtake the background load, and the node may be swept before its answers come.
    private bool AwaitsImage => !isDisposed && RestorationState == RestorationState.Restoring;

    public override void RestoreResourcesSync(RestorationInfo info)
    {
        if (TextureBody is null && AssetId is not null)
        {
            var asset = info.AssetStorage.GetAsset<Texture, Pb.Texture>(AssetId);
            Decode(asset, info.AssetStorage.GetAssetBytes(ImageIdOf(asset)));
        }

        Arrive();
    }

    public override void RestoreResourcesAsync(RestorationInfo info)
    {
        if (RestorationState != RestorationState.Freed)
            return;

        if (AssetId is null)
        {
            RestorationState = RestorationState.Restored;
            return;
        }

        RestorationState = RestorationState.Restoring;
        info.AssetStorage.GetAssetAsync<Texture, Pb.Texture>(
            AssetId, info.AsyncResourceRequestOption, asset => RequestImage(info, asset), Fail);
    }

    public void ClearNeedsUpdateDependents() => NeedsUpdateDependents = false;

    public override void Dispose()
    {
        isDisposed = true;
        TextureBody?.DecrementReferenceCount();
        TextureBody = null;
    }

    private void RequestImage(RestorationInfo info, Texture asset)
    {
        if (!AwaitsImage)
            return;

        info.AssetStorage.GetAssetBytesAsync(
            ImageIdOf(asset), info.AsyncResourceRequestOption, bytes => ReceiveImage(asset, bytes), Fail);
    }

    private void ReceiveImage(Texture asset, byte[] bytes)
    {
        if (!AwaitsImage)
            return;

        try
        {
            Decode(asset, bytes);
            Arrive();
        }
        catch (Exception exception)
        {
            Fail(exception);
        }
    }

    private string ImageIdOf(Texture asset) =>
        asset.GetImageId(Quality) ?? throw new InvalidDataException($"Texture {AssetId} has no image.");

    private void Decode(Texture asset, byte[] bytes) =>
        TextureBody = new ReferenceCounted<GpuTexture>(asset.ToEngine(bytes), DeleterUtil.EngineObjectDestroyDeleter);

    private void Arrive()
    {
        RestorationState = RestorationState.Restored;
        NeedsUpdateDependents = true;
    }

    private void Fail(Exception exception)
    {
        Log.Exception(exception);

        // The next plug-in pass asks again.
        if (AwaitsImage)
            RestorationState = RestorationState.Freed;
    }
}
