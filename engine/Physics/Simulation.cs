using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Physics;

/// <summary>
/// Runs the fixed steps that a frame's time is worth. In each, the components' physics updates come first, then the bodies
/// move, then the contact handlers hear of it.
/// </summary>
internal static class Simulation
{
    private static readonly LiveList<RigidBody> Bodies = new();

    private static double unsimulatedSeconds;
    private static bool isGrouped;

    public static void Add(RigidBody body)
    {
        Bodies.Add(body);
        RegroupLater();
    }

    public static void Remove(RigidBody body)
    {
        Bodies.Remove(body);
        RegroupLater();
    }

    /// <summary>Says that a collider may now belong to another body, or to none.</summary>
    public static void RegroupLater() => isGrouped = false;

    public static void Advance()
    {
        var frameSeconds = Time.Delta;
        Time.Delta = Time.PhysicsStep;
        Bodies.ForEach(static body => body.Resume());
        for (unsimulatedSeconds += frameSeconds; unsimulatedSeconds >= Time.PhysicsStep; unsimulatedSeconds -= Time.PhysicsStep)
            Step();

        Bodies.ForEach(static body => body.Interpolate((float)unsimulatedSeconds / Time.PhysicsStep));
        SolidTree.PlaceChanged();
        Time.Delta = frameSeconds;
    }

    /// <summary>Forgets the part of a step that the frames so far have left over.</summary>
    public static void ForgetRemainder() => unsimulatedSeconds = 0;

    public static void Reset()
    {
        ForgetRemainder();
        SolidTree.PlaceChanged();
        Contacts.Clear();
    }

    private static void Step()
    {
        Bodies.ForEach(static body => body.BeginStep());
        Phases.Physics.Run();
        if (!isGrouped)
            Bodies.ForEach(Regroup);

        isGrouped = true;
        Bodies.ForEach(static body => body.Move());
        Bodies.ForEach(static body => Contacts.FindOverlaps(body));
        Contacts.Report();
    }

    private static void Regroup(RigidBody body)
    {
        body.Colliders.Clear();
        body.Colliders.AddRange(
            body.Owner.GetComponentsInTree<Collider>().Where(collider => collider.IsActiveAndEnabled && collider.Body == body));
    }
}
