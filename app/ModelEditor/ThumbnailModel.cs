using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Main.ModelEditor;

/// <summary>A posed copy of the shown avatar, on a layer of its own, which lives while its pictures are taken.</summary>
public sealed class ThumbnailModel(Camera camera, Vector3 hips, Vector3 head) : IDisposable
{
    public const string LayerName = "ThumbnailShooting";
    public const int JpegQuality = 75;

    /// <summary>Long enough for hair and skirts to come to lie on the posed body.</summary>
    private const float SettlingSeconds = 1f / 3;

    private SceneObject? copy;
    private HumanoidAvatar? rig;

    public void Setup(SceneObject original, AnimatorController pose)
    {
        // The copy takes its chains as they stand for their rest. The original's swing on in their next step.
        original.GetComponentsInTree<SpringBone>().ForEach(spring => spring.ShowRest());
        copy = original.Clone(Vector3.Zero, MathUtil.Euler(0, 180, 0));
        copy.SetLayerRecursively(Layers.Named(LayerName));
        if (copy.GetComponentInTree<Animator>() is { Avatar.Description: var description } animator)
        {
            animator.Avatar = rig = new HumanoidAvatar(animator.Owner, description);
            animator.Controller = pose;
            animator.Update(0.001f);

            // The pictures are aimed at this pose, since the shown avatar may be in the middle of a bow.
            hips = animator.GetBone(HumanBone.Hips)?.Transform.Position ?? hips;
            head = animator.GetBone(HumanBone.Head)?.Transform.Position ?? head;
        }

        foreach (var spring in copy.GetComponentsInTree<SpringBone>())
        {
            spring.Setup(force: true);
            spring.Step(SettlingSeconds);
        }
    }

    public byte[] TakeLongShot(int width, int height) =>
        Take(width, height, hips + new Vector3(0, 0.6f, -3.75f), MathUtil.Euler(10, 0, 0));

    public byte[] TakeCloseUp(int width, int height) =>
        Take(width, height, head + new Vector3(0, 0.05f, -1), Quaternion.Identity);

    public void Dispose()
    {
        copy?.DestroyNow();
        rig?.DestroyNow();
    }

    private byte[] Take(int width, int height, Vector3 position, Quaternion rotation)
    {
        Util.Thumbnail.Take(camera, width, height, position, rotation, out var texture);
        try
        {
            return texture.ReadBack().EncodeJpeg(JpegQuality);
        }
        finally
        {
            texture.DestroyNow();
        }
    }
}
