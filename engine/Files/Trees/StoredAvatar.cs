/*
 * Stores a humanoid avatar as its bone names, its rest pose and a reference to its model. Of has
 * the writer turn the model into that reference, and Make resolves it through the reader before
 * building the avatar.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Files;

/// <summary>What a humanoid avatar is measured from.</summary>
internal sealed record StoredAvatar(
    string Name, string Model, SortedDictionary<HumanBone, string> BoneNames, StoredAvatar.Bone[] RestPose)
    : StoredResource
{
    public static StoredAvatar Of(HumanoidAvatar avatar, TreeWriter writer) => new(
        avatar.Name, writer.ReferenceTo(avatar.Model), new(avatar.Description.BoneNames.ToDictionary()),
        [.. avatar.Description.RestPose.Select(bone =>
            new Bone(bone.Name, Pack(bone.Position), Pack(bone.Rotation), Pack(bone.Scale)))]);

    public override object Make(TreeReader reader)
    {
        // Unpack accepts any whole number of values, even none, so it is Single that rejects an
        // array without exactly one.
        var description = new HumanDescription(BoneNames, Array.ConvertAll(RestPose, bone => new RestBone(
            bone.Name, Unpack<Vector3>(bone.Position).Single(), Unpack<Quaternion>(bone.Rotation).Single(),
            Unpack<Vector3>(bone.Scale).Single())));
        return new HumanoidAvatar(reader.Resolve<SceneObject>(Model), description) { Name = Name };
    }

    public sealed record Bone(string Name, byte[] Position, byte[] Rotation, byte[] Scale);
}
