using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;

namespace KelvoCore.Common.Engine;

/// <summary>The deleters of reference-counted engine resources; each destroys its object at the end of the frame.</summary>
public static class DeleterUtil
{
    public static void EngineObjectDestroyDeleter(object body) => ((EngineObject)body).Destroy();

    public static void RenderTextureReleaseDestroyDeleter(object body)
    {
        var texture = (RenderTexture)body;
        texture.OrNull()?.Release();
        texture.Destroy();
    }

    public static void AssetBundleDestroyNoUnloadAllLoadedObjects(object body)
    {
        var bundle = (AssetBundle)body;
        bundle.Unload(destroyLoadedObjects: false);
        bundle.Destroy();
    }
}
