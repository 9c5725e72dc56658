using Kelvo.Engine.Hosting;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World;

/// <summary>Turns its object slowly about its own upright axis.</summary>
public sealed class Rotate : Component, IUpdate
{
    private const float DegreesASecond = 10;

    void IUpdate.Update()
    {
        var turn = MathUtil.Euler(0, DegreesASecond * Time.Delta, 0);
        Transform.LocalRotation = Quaternion.Normalize(Transform.LocalRotation * turn);
    }
}

/// <summary>The Euler angle that a <see cref="KinematicRotate"/> drives.</summary>
public enum RotateMode
{
    X,
    Y,
    Z,
}

/// <summary>Turns something solid in the physics steps. It gives its object a rigid body if that has none.</summary>
public sealed class KinematicRotate : Component, IPhysicsUpdate
{
    private RigidBody body = null!;
    private Vector3 originEulerAngles;

    [Setting]
    public RotateMode RotateMode { get; set; } = RotateMode.Y;

    [Setting]
    public float DegreesASecond { get; set; } = 10;

    /// <summary>The degrees, from 0 to below 360, that take the place of the object's own about that axis.</summary>
    [Setting]
    public float Angle { get; set; }

    void IPhysicsUpdate.PhysicsUpdate()
    {
        var turned = Angle + DegreesASecond * Time.PhysicsStep;
        Angle = turned - MathF.Floor(turned / 360) * 360;
        body.MoveRotation(MathUtil.Euler(RotateMode switch
        {
            RotateMode.X => originEulerAngles with { X = Angle },
            RotateMode.Y => originEulerAngles with { Y = Angle },
            RotateMode.Z => originEulerAngles with { Z = Angle },
            _ => throw new InvalidOperationException($"\"{Name}\" cannot turn about the axis {RotateMode}."),
        }));
    }

    protected override void OnCreated()
    {
        body = Owner.GetComponent<RigidBody>() ?? Owner.AddComponent<RigidBody>();
        body.IsKinematic = true;
        body.Interpolates = false;
        originEulerAngles = Transform.EulerAngles;
    }
}
