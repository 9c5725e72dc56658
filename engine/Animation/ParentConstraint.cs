using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Animation;

/// <summary>
/// Carries its object along with another, as a hand carries a guitar, without making it a child. It follows the finished pose.
/// Let go, the object returns to where it was picked up.
/// </summary>
public sealed class ParentConstraint : Component, ILateUpdate
{
    private (Vector3 Position, Quaternion Rotation)? rest;

    [Setting]
    public SceneTransform? Source { get => field.OrNull(); set; }

    /// <summary>How far the object is on its way from its own place to the source, from 0 to 1.</summary>
    [Setting]
    public float Weight { get; set; } = 1;

    /// <summary>Where the object is held, along the source's axes and whatever its scale.</summary>
    [Setting]
    public Vector3 PositionOffset { get; set; }

    /// <summary>How the object is turned against the source, in Euler angles.</summary>
    [Setting]
    public Vector3 RotationOffset { get; set; }

    public void LateUpdate()
    {
        Release();
        if (Source is not { } source || !(Weight > 0))
            return;

        var share = MathUtil.Clamp01(Weight);
        rest = (Transform.LocalPosition, Transform.LocalRotation);
        Transform.Position = Vector3.Lerp(Transform.Position, source.Position + source.TransformDirection(PositionOffset), share);
        Transform.Rotation = Quaternion.Slerp(Transform.Rotation, source.Rotation * MathUtil.Euler(RotationOffset), share);
    }

    protected override void OnDisabled() => Release();

    private void Release()
    {
        if (rest is { } pose)
            (Transform.LocalPosition, Transform.LocalRotation) = pose;

        rest = null;
    }
}
