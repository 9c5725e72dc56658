namespace Kelvo.Engine.Scenes;

/// <summary>Where a <see cref="SceneObject"/> is. A value that is not finite is refused with an error in the log.</summary>
public class SceneTransform : Component
{
    private Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;
    private Matrix4x4 localToWorld;
    private Quaternion rotation;

    // Whatever lies below a stale transform is stale too, so marking can stop at the first one it meets.
    private bool isStale = true;

    /// <summary>Raised when <see cref="LocalToWorld"/>, having been read, is about to change.</summary>
    internal event Action? Moved;

    [Setting]
    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            if (value != localPosition && Accepts(MathUtil.IsFinite(value), "position"))
                localPosition = value;
        }
    }

    [Setting]
    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            if (value != localRotation && Accepts(MathUtil.IsFinite(value), "rotation"))
                localRotation = ToUnit(value);
        }
    }

    [Setting]
    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (value != localScale && Accepts(MathUtil.IsFinite(value), "scale"))
                localScale = value;
        }
    }

    public Vector3 LocalEulerAngles
    {
        get => MathUtil.ToEuler(localRotation);
        set => LocalRotation = MathUtil.Euler(value);
    }

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Parent?.InverseTransformPoint(value) ?? value;
    }

    public Quaternion Rotation
    {
        get
        {
            if (isStale)
                Recompute();

            return rotation;
        }
        set => LocalRotation = Parent is { } parent ? Quaternion.Conjugate(parent.Rotation) * value : value;
    }

    public Vector3 EulerAngles
    {
        get => MathUtil.ToEuler(Rotation);
        set => Rotation = MathUtil.Euler(value);
    }

    /// <summary>The scale along the object's own axes as the world sees it; shear from its parents is left out.</summary>
    public Vector3 WorldScale
    {
        get
        {
            var unrotated = LocalToWorld * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Rotation));
            return new Vector3(unrotated.M11, unrotated.M22, unrotated.M33);
        }
    }

    public Vector3 Right => TransformDirection(Vector3.UnitX);
    public Vector3 Up => TransformDirection(Vector3.UnitY);
    public Vector3 Forward => TransformDirection(Vector3.UnitZ);

    public ref readonly Matrix4x4 LocalToWorld
    {
        get
        {
            if (isStale)
                Recompute();

            return ref localToWorld;
        }
    }

    public Matrix4x4 WorldToLocal => MathUtil.Inverse(LocalToWorld);

    private SceneTransform? Parent => Owner.Parent?.Transform;

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);

    public Vector3 InverseTransformPoint(Vector3 world) => Vector3.Transform(world, WorldToLocal);

    public Vector3 TransformDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    public Vector3 InverseTransformDirection(Vector3 world) => Vector3.Transform(world, Quaternion.Conjugate(Rotation));

    /// <summary>Turns +Z towards a point of the world, upright.</summary>
    public void LookAt(Vector3 target) => Rotation = MathUtil.LookRotation(target - Position, Vector3.UnitY);

    /// <summary>Runs when the local position, rotation or scale is about to take another value.</summary>
    protected virtual void OnMoving()
    {
    }

    /// <summary>Runs when <see cref="LocalToWorld"/>, having been read, no longer holds.</summary>
    private protected virtual void OnStale()
    {
    }

    /// <summary>Runs when the object has got its first or another parent, whether it is active or not.</summary>
    internal virtual void OnLinked()
    {
    }

    private protected override void CheckDestroyable()
    {
        if (!Owner.IsDying)
            throw new InvalidOperationException($"The transform of {Owner} can only go with its object.");
    }

    /// <summary>Takes the local values that give this placement in the world, as near as they can.</summary>
    internal void Place(Vector3 position, Quaternion worldRotation, Vector3 worldScale)
    {
        Position = position;
        Rotation = worldRotation;
        LocalScale = Vector3.One;
        var scale = worldScale / WorldScale;
        LocalScale = Vector3.ConditionalSelect(Vector3.IsFinite(scale), scale, Vector3.Zero);
    }

    internal void MarkStale()
    {
        if (isStale)
            return;

        isStale = true;
        OnStale();
        Moved?.Invoke();
        foreach (var child in Owner.ChildSpan)
            child.Transform.MarkStale();
    }

    private bool Accepts(bool isFinite, string what)
    {
        if (!isFinite)
        {
            Log.Error($"The {what} given to {Owner} is not a finite number; it keeps the one it had.");
            return false;
        }

        MarkStale();
        OnMoving();
        return true;
    }

    private void Recompute()
    {
        localToWorld = MathUtil.Trs(localPosition, localRotation, localScale);
        rotation = localRotation;
        if (Parent is { } parent)
        {
            localToWorld *= parent.LocalToWorld;
            rotation = parent.rotation * localRotation;
        }

        isStale = false;
    }

    private static Quaternion ToUnit(Quaternion value) => value.LengthSquared() switch
    {
        > 0.99999f and < 1.00001f => value,
        > 1e-12f => Quaternion.Normalize(value),
        _ => Quaternion.Identity,
    };
}
