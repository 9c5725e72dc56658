using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Physics;

/// <summary>
/// The shape that casts hit and bodies cannot enter. One that has no size, or one that is not a number, logs an error and is
/// not there until it has a sound one.
/// </summary>
public abstract class Collider : Component
{
    private Solid[]? solids;
    private bool isPlaced;
    private bool isQueued;
    private bool isInTree;
    private bool isFaulty;

    /// <summary>A trigger stops nothing, but tells each <see cref="ITriggerHandler"/> what enters and leaves it.</summary>
    [Setting]
    public bool IsTrigger { get; set; }

    /// <summary>The body on the same object, or the nearest above it.</summary>
    public RigidBody? Body => Owner.GetComponentInParents<RigidBody>();

    /// <summary>The box around it in the world, as it is now.</summary>
    public Bounds Bounds
    {
        get
        {
            var bounds = Solids is [var first, ..] ? first.Bounds : new Bounds(Transform.Position, Vector3.Zero);
            foreach (var solid in Solids)
                bounds = bounds.Including(solid.Bounds);

            return bounds;
        }
    }

    /// <summary>Its convex pieces where they are now; none while it is faulty.</summary>
    internal ReadOnlySpan<Solid> Solids
    {
        get
        {
            // Only a running collider hears of moves.
            if (!isPlaced || !IsActiveAndEnabled)
                PlaceSolids();

            return isFaulty ? [] : solids;
        }
    }

    protected override void OnEnabled()
    {
        Transform.Moved += MarkChanged;
        Simulation.RegroupLater();
        MarkChanged();
    }

    protected override void OnDisabled()
    {
        Transform.Moved -= MarkChanged;
        Simulation.RegroupLater();
        LeaveTree();
    }

    protected internal override void OnParentChanged() => Simulation.RegroupLater();

    internal void Place()
    {
        isQueued = false;
        if (IsActiveAndEnabled && !isPlaced)
            PlaceSolids();
    }

    private protected virtual Solid[] MakeSolids() => [new Solid(this)];

    /// <summary>Puts the pieces where the settings and the transform say; false when these give no sound shape.</summary>
    private protected abstract bool TryPlace(Solid[] pieces);

    /// <summary>Stores a setting that the shape depends on.</summary>
    private protected void Reshape<T>(ref T setting, T value)
    {
        setting = value;
        MarkChanged();
    }

    private protected void DropSolids()
    {
        LeaveTree();
        solids = null;
    }

    private void MarkChanged()
    {
        isPlaced = false;
        if (isQueued || !IsActiveAndEnabled)
            return;

        isQueued = true;
        SolidTree.PlaceLater(this);
    }

    private void PlaceSolids()
    {
        isPlaced = true;
        solids ??= MakeSolids();

        // Reading the matrix makes the transform report its next move, whatever comes of the shape.
        _ = Transform.LocalToWorld;
        var wasFaulty = isFaulty;
        isFaulty = !TryPlace(solids);
        if (isFaulty && !wasFaulty)
            Log.Error($"{this} has no size, or one that is not a number; nothing collides with it.");

        if (isFaulty || !IsActiveAndEnabled)
        {
            LeaveTree();
            return;
        }

        foreach (var solid in solids)
        {
            if (isInTree)
                SolidTree.Move(solid);
            else
                SolidTree.Add(solid);
        }

        isInTree = true;
    }

    private void LeaveTree()
    {
        if (isInTree)
            Array.ForEach(solids!, SolidTree.Remove);

        isInTree = false;
    }
}
