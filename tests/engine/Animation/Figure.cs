/*
 * Builds the humanoid test figures and one-clip controllers. Build creates the bones from a table
 * of offsets, bends and disguises the skeleton if asked, and only then makes the avatar from the
 * finished pose. Playing wraps tracks in a looping controller for such a figure, and PlaceOf reads
 * back where a bone ended up.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;
using static Kelvo.Engine.Animation.HumanBone;

namespace Kelvo.Engine.Tests.Animation;

/// <summary>A bare humanoid skeleton whose bones are named after what they play, with an animator.</summary>
internal static class Figure
{
    /// <summary>
    /// Parents must precede their children, since Build looks up the parent's object while making
    /// the child. The offsets run along the world's axes, with the left side at -X.
    /// </summary>
    private static readonly (HumanBone Bone, Vector3 FromParent)[] TPose =
    [
        (Hips, new(0, 0.9f, 0)), (Spine, new(0, 0.1f, 0)), (Chest, new(0, 0.1f, 0)), (UpperChest, new(0, 0.1f, 0)),
        (Neck, new(0, 0.15f, 0)), (Head, new(0, 0.1f, 0)),
        (LeftEye, new(-0.03f, 0.05f, 0.05f)), (RightEye, new(0.03f, 0.05f, 0.05f)),
        (LeftUpperLeg, new(-0.1f, -0.05f, 0)), (LeftLowerLeg, new(0, -0.4f, 0)), (LeftFoot, new(0, -0.4f, 0)),
        (LeftToes, new(0, -0.05f, 0.1f)),
        (LeftShoulder, new(-0.03f, 0.1f, 0)), (LeftUpperArm, new(-0.1f, 0, 0)), (LeftLowerArm, new(-0.25f, 0, 0)),
        (LeftHand, new(-0.25f, 0, 0)), (LeftMiddleProximal, new(-0.08f, 0, 0)),
    ];

    /// <param name="odd">
    /// Gives it bone axes all over the place, an A-pose with spread legs, no upper chest and a bone between.
    /// </param>
    public static Animator Build(float size = 1, bool odd = false)
    {
        var model = new SceneObject("Model");
        var bones = new Dictionary<HumanBone, SceneObject>();
        foreach (var (bone, fromParent) in TPose)
        {
            bones[bone] =
                new SceneObject(bone.ToString(), bone.Parent() is { } parent ? bones[parent] : new SceneObject("Root", model));
            // The pattern covers both bones, so "odd" applies to either. Their offsets are the
            // lengths of the upper arm and forearm, which grow from 0.25 to 0.35 before scaling by
            // size.
            bones[bone].Transform.LocalPosition = fromParent * size * (odd && bone is LeftLowerArm or LeftHand ? 1.4f : 1);
        }

        if (odd)
        {
            bones[LeftUpperArm].Transform.LocalRotation = MathUtil.Euler(0, 0, 40);
            bones[LeftUpperLeg].Transform.LocalRotation = MathUtil.Euler(0, 0, -8);
            // Sets the world rotation, which levels the foot again after the leg above it was
            // turned.
            bones[LeftFoot].Transform.Rotation = Quaternion.Identity;
            // Only the mapping goes; the object stays in the hierarchy as an unmapped bone between
            // chest and neck.
            bones.Remove(UpperChest);
            // Comes last because the local angles above assume unturned axes. The fixed seed
            // yields the same skeleton on each call.
            TurnAxes(model.Children[0], new Random(3));
        }

        return model.AddComponent(new Animator { Avatar = new HumanoidAvatar(model, bones) });
    }

    public static Vector3 PlaceOf(this Animator animator, HumanBone bone) => animator.GetBone(bone)!.Transform.Position;

    /// <summary>A controller that plays one clip with these tracks.</summary>
    public static AnimatorController Playing(string tracks, float length = 1) => AnimatorController.Parse(
        "Test",
        $$"""
        { "layers": [{ "states": [
          { "name": "Only", "clip": { "length": {{length}}, "loop": true, "tracks": { {{tracks}} } } }] }] }
        """);

    private static void TurnAxes(SceneObject root, Random random)
    {
        // All places are read before the first turn. Turning a bone swings its children, which are
        // put back when their own turn comes, so parents must come first.
        foreach (var (bone, position) in root.SelfAndDescendants().ConvertAll(bone => (bone.Transform, bone.Transform.Position)))
        {
            bone.Position = position;
            bone.Rotation = MathUtil.Euler(random.Next(360), random.Next(360), random.Next(360));
        }
    }
}
