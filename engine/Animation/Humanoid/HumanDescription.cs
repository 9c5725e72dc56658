namespace Kelvo.Engine.Animation;

/// <summary>What makes a skeleton a human one: which of its bones play the human bones, and how it stands at rest.</summary>
/// <param name="BoneNames">The name of the object that plays each human bone. Only the hips are required.</param>
/// <param name="RestPose">Upright and facing +Z, in a T- or an A-pose. A bone that is not listed rests as it stands.</param>
public sealed record HumanDescription(IReadOnlyDictionary<HumanBone, string> BoneNames, IReadOnlyList<RestBone> RestPose);

/// <summary>The local placement of one bone at rest.</summary>
public readonly record struct RestBone(string Name, Vector3 Position, Quaternion Rotation, Vector3 Scale);
