using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using KelvoCore.ModelIR.Attachment;

namespace KelvoCore.ModelIR.Builder.Scene;

/// <summary>What has been built for one part.</summary>
public sealed class PartBuildCache(SceneObject sceneObject, SkinnedRenderer? renderer)
{
    public SceneObject CachedSceneObject => sceneObject;

    /// <summary>Null for a dummy part.</summary>
    public SkinnedRenderer? CachedRenderer => renderer;

    public IReadOnlyList<IAttachmentDelegate> AttachmentDelegates { get; set; } = [];

    /// <summary>The weights that the part itself gives its blend shapes, whatever the face has made of them since.</summary>
    public float[] BlendShapeWeights { get; set; } = [];

    public long Revision { get; set; } = BuildCache.NeverBuilt;

    /// <summary>Ends a part that leaves an avatar which lives on.</summary>
    public void Destroy(DetachedEventArgs e) => End(attachment => attachment.Detached(e));

    /// <summary>Ends the part when the whole avatar ends.</summary>
    public void ForceDestroy() => End(static attachment => attachment.Dispose());

    private void End(Action<IAttachmentDelegate> endAttachment)
    {
        foreach (var attachment in AttachmentDelegates)
            Callback.Run(attachment, endAttachment);

        sceneObject.Destroy();
    }
}
