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
    private bool wasRequested;

    public ConcreteTexture(ConcreteTextureId id, string assetId, int quality)
    {
        ConcreteTextureId = id;
        AssetId = assetId;
        Quality = quality;
    }

    /// <summary>Takes over the caller's reference of <paramref name="texture"/>.</summary>
    public ConcreteTexture(ConcreteTextureId id, ReferenceCounted<Texture2D> texture)
    {
        ConcreteTextureId = id;
        TextureBody = texture.Cast<GpuTexture>();
    }

    public ConcreteTextureId ConcreteTextureId { get; }
    public string? AssetId { get; }
    public int Quality { get; }
    public ReferenceCounted<GpuTexture>? TextureBody { get; private set; }
    public bool NeedsUpdateDependents { get; private set; }

    /// <summary>An answer is still to come. A node whose request was refused outright stays restoring, but gets none.</summary>
    public bool IsLoading => wasRequested && AwaitsImage;

    // A synchronous restore may overtake the background load, and the node may be swept before its answers come.
    private bool AwaitsImage => !isDisposed && RestorationState == RestorationState.Restoring;

    public override void RestoreResourcesSync(RestorationInfo info)
    {
        if (TextureBody is null && AssetId is not null)
        {
            var asset = info.AssetStorage.GetAsset<Texture, Pb.Texture>(AssetId);
            Own(asset.ToEngine(info.AssetStorage.GetAssetBytes(ImageIdOf(asset))));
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
        wasRequested = true;
    }

    public void ClearNeedsUpdateDependents() => NeedsUpdateDependents = false;

    public override void Dispose()
    {
        isDisposed = true;
        TextureBody?.DecrementReferenceCount();
        TextureBody = null;
        base.Dispose();
    }

    private void RequestImage(RestorationInfo info, Texture asset) => Continue(() => info.AssetStorage.GetAssetBytesAsync(
        ImageIdOf(asset), info.AsyncResourceRequestOption, png => Continue(() => asset.ToEngineAsync(png, Receive, Fail)), Fail));

    /// <summary>
    /// Takes the next step of a background load that is still wanted; one that throws ends it like any failure.
    /// </summary>
    private void Continue(Action step)
    {
        try
        {
            if (AwaitsImage)
                step();
        }
        catch (Exception exception)
        {
            Fail(exception);
        }
    }

    private void Receive(Texture2D texture)
    {
        if (!AwaitsImage)
        {
            texture.Destroy();
            return;
        }

        Own(texture);
        Arrive();
    }

    private string ImageIdOf(Texture asset) =>
        asset.GetImageId(Quality) ?? throw new InvalidDataException($"Texture {AssetId} has no image.");

    private void Own(Texture2D texture) =>
        TextureBody = new ReferenceCounted<GpuTexture>(texture, DeleterUtil.EngineObjectDestroyDeleter);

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
