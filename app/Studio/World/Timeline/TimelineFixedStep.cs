using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Timelines;

namespace Kelvo.Studio.World.TimeLine;

/// <summary>Advances the director on its object in the physics steps, for a timeline that moves something solid.</summary>
public sealed class TimelineFixedStep : Component, IPhysicsUpdate
{
    private TimelineDirector? director;

    void IPhysicsUpdate.PhysicsUpdate()
    {
        if (!director.Exists())
            return;

        director.Time += Time.PhysicsStep;
        director.Evaluate();
    }

    protected override void OnCreated()
    {
        director = Owner.GetComponent<TimelineDirector>()
            ?? throw new InvalidOperationException($"\"{Name}\" has no director to advance.");
        director.IsManual = true;
    }
}
