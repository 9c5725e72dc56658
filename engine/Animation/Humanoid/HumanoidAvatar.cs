using Kelvo.Engine.Scenes;
using static Kelvo.Engine.Animation.HumanBone;

namespace Kelvo.Engine.Animation;

/// <summary>
/// Translates poses into one skeleton's own axes and proportions, so that one clip drives every body. A pose is given
/// against the T-pose of a skeleton whose bones' axes are all parallel to the model's.
/// </summary>
public sealed class HumanoidAvatar : EngineObject
{
    /// <summary>
    /// Where the limbs point in the T-pose that clips are made on; its elbows and knees are very slightly bent.
    /// </summary>
    private static readonly (HumanBone Bone, Vector3 Direction)[] LimbsOfTPose =
    [
        (LeftUpperArm, new(-1, 0, -0.009f)), (LeftLowerArm, new(-1, 0, 0.019f)),
        (RightUpperArm, new(1, 0, -0.009f)), (RightLowerArm, new(1, 0, 0.019f)),
        (LeftUpperLeg, new(0.007f, -1, 0.024f)), (LeftLowerLeg, new(0.007f, -1, -0.046f)),
        (RightUpperLeg, new(-0.007f, -1, 0.024f)), (RightLowerLeg, new(-0.007f, -1, -0.046f)),
    ];

    private readonly Joint[] joints = new Joint[HumanBones.Count];
    private readonly SceneObject model;
    private readonly Vector3 hipsAtRest;
    private readonly Matrix4x4 modelToHipsParent;

    /// <summary>Measures the skeleton below <paramref name="model"/>, which is left as it stands.</summary>
    /// <exception cref="ArgumentException">The hips are not there.</exception>
    public HumanoidAvatar(SceneObject model, HumanDescription description)
    {
        this.model = model;
        Description = description;
        Name = model.Name;
        var bones = FindBones(model);
        if (bones[(int)Hips] is not { } hips)
            throw new ArgumentException($"{model} cannot be a humanoid: no bone below it plays the hips.", nameof(description));

        var rest = new RestPose(model, description);
        hipsAtRest = rest.Of(hips).Matrix.Translation;
        modelToHipsParent = MathUtil.Inverse(rest.Of(hips.Parent!).Matrix);

        var straightening = Straighten(bones, rest);
        foreach (var bone in HumanBones.All)
        {
            if (bones[(int)bone] is not { } played)
                continue;

            var above = bone.Parent() is { } parent ? straightening[(int)parent] : Quaternion.Identity;
            joints[(int)bone] = new Joint(
                Quaternion.Conjugate(above * rest.Of(played.Parent!).Rotation),
                straightening[(int)bone] * rest.Of(played).Rotation);
        }
    }

    /// <summary>Makes a humanoid of these bones, which stand at rest.</summary>
    public HumanoidAvatar(SceneObject model, IReadOnlyDictionary<HumanBone, SceneObject> bones)
        : this(model, new HumanDescription(bones.ToDictionary(bone => bone.Key, bone => bone.Value.Name), []))
    {
    }

    public HumanDescription Description { get; }

    /// <summary>How high the hips stand at rest, in the model's own space.</summary>
    public float HipsHeight => hipsAtRest.Y;

    internal SceneObject Model => model;

    /// <summary>The objects that play the human bones below <paramref name="root"/>: the measured model's, or a copy's.</summary>
    internal SceneObject?[] FindBones(SceneObject root)
    {
        var bones = new SceneObject?[HumanBones.Count];
        var searchedBelow = new SceneObject[HumanBones.Count];
        var top = model.IsAlive && model.IsWithin(root) ? model : root;
        foreach (var bone in HumanBones.All)
        {
            // Looking only below the bone above keeps a mesh that is also called "Head" out of it.
            var above = bone.Parent() is { } parent ? searchedBelow[(int)parent] : top;
            bones[(int)bone] = Description.BoneNames.TryGetValue(bone, out var name) ? FindBelow(above, name) : null;
            searchedBelow[(int)bone] = bones[(int)bone] ?? above;
        }

        return bones;
    }

    /// <param name="hipsOffset">From the hips' place at rest, in hips' heights.</param>
    internal void Pose(SceneObject?[] bones, ReadOnlySpan<Quaternion> rotations, Vector3 hipsOffset)
    {
        // The turn of a bone that this skeleton lacks is handed on to the bones below it.
        Span<Quaternion> handedOn = stackalloc Quaternion[HumanBones.Count];
        foreach (var bone in HumanBones.All)
        {
            var i = (int)bone;
            var turn = bone.Parent() is { } parent && bones[(int)parent] is null
                ? handedOn[(int)parent] * rotations[i]
                : rotations[i];
            handedOn[i] = turn;
            Turn(bones, bone, turn);
        }

        if (bones[(int)Hips] is { IsAlive: true } hips)
            hips.Transform.LocalPosition = Vector3.Transform(hipsAtRest + hipsOffset * HipsHeight, modelToHipsParent);
    }

    internal void Turn(SceneObject?[] bones, HumanBone bone, Quaternion turn)
    {
        if (bones[(int)bone] is { IsAlive: true } played)
            played.Transform.LocalRotation = joints[(int)bone].ModelToParent * turn * joints[(int)bone].BoneToModel;
    }

    /// <summary>The world rotation of a bone as if its axes were the model's: +Z is where a head or an eye looks.</summary>
    internal Quaternion Facing(HumanBone bone, SceneObject played) =>
        played.Transform.Rotation * Quaternion.Conjugate(joints[(int)bone].BoneToModel);

    private static SceneObject? FindBelow(SceneObject above, string name)
    {
        foreach (var child in above.ChildSpan)
        {
            if (child.FindDescendant(name) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>For each bone, the turn in the model's space that takes it from the rest pose into the T-pose.</summary>
    private static Quaternion[] Straighten(SceneObject?[] bones, RestPose rest)
    {
        var turns = new Quaternion[HumanBones.Count];
        foreach (var bone in HumanBones.All)
        {
            // Feet stand flat however the legs are spread.
            var turn = bone is not (LeftFoot or RightFoot) && bone.Parent() is { } parent
                ? turns[(int)parent]
                : Quaternion.Identity;
            foreach (var (limb, direction) in LimbsOfTPose)
            {
                if (limb != bone || bones[(int)limb] is not { } start || bones[(int)limb + 1] is not { } end)
                    continue;

                var along = rest.Of(end).Matrix.Translation - rest.Of(start).Matrix.Translation;
                turn = MathUtil.FromToRotation(Vector3.Transform(along, turn), direction) * turn;
            }

            turns[(int)bone] = turn;
        }

        return turns;
    }

    private readonly record struct Joint(Quaternion ModelToParent, Quaternion BoneToModel);

    /// <summary>Where the objects of a model stand at rest, in the model's space.</summary>
    private sealed class RestPose
    {
        private readonly Dictionary<string, RestBone> described = [];
        private readonly Dictionary<SceneObject, (Matrix4x4, Quaternion)> known = [];

        public RestPose(SceneObject model, HumanDescription description)
        {
            known[model] = (Matrix4x4.Identity, Quaternion.Identity);
            foreach (var bone in description.RestPose)
                described.TryAdd(bone.Name, bone);
        }

        public (Matrix4x4 Matrix, Quaternion Rotation) Of(SceneObject bone)
        {
            if (known.TryGetValue(bone, out var placement))
                return placement;

            if (!described.TryGetValue(bone.Name, out var local))
                local = new RestBone(
                    bone.Name, bone.Transform.LocalPosition, bone.Transform.LocalRotation, bone.Transform.LocalScale);

            var rotation = local.Rotation.LengthSquared() > 0 ? Quaternion.Normalize(local.Rotation) : Quaternion.Identity;
            var parent = Of(bone.Parent!);
            return known[bone] =
                (MathUtil.Trs(local.Position, rotation, local.Scale) * parent.Matrix, parent.Rotation * rotation);
        }
    }
}
