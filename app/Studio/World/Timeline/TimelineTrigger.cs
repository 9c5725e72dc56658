using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Timelines;

namespace Kelvo.Studio.World.TimeLine;

/// <summary>What sets off a <see cref="TimelineTrigger"/>.</summary>
public enum Trigger
{
    /// <summary>The player has a model, which also happens after each replacement.</summary>
    SceneInitialized,

    /// <summary>The player runs into a solid collider of the object.</summary>
    OnPlayerCollision,

    /// <summary>The player enters a trigger volume of the object.</summary>
    OnPlayerEnter,
}

/// <summary>Starts a timeline when the world is ready, or when the player touches its object.</summary>
public sealed class TimelineTrigger : PlayerTrigger, ISceneLoadReceiver, ICollisionHandler
{
    [Setting]
    public Trigger Trigger { get; set; }

    [Setting]
    public TimelineDirector? PlayableDirector { get => field.OrNull(); set; }

    /// <summary>Whether the trigger's object goes when the timeline stops, so that it plays only once.</summary>
    [Setting]
    public bool DestroyOnComplete { get; set; } = true;

    /// <exception cref="InvalidOperationException">There is no director, or one that would never stop.</exception>
    public void SceneLoadCompleted(SceneController sceneController)
    {
        if (PlayableDirector is not { Wrap: TimelineWrap.None } director)
            throw new InvalidOperationException($"The timeline trigger \"{Name}\" needs a director with the wrap mode None.");

        if (Trigger == Trigger.SceneInitialized)
            sceneController.WorldEvents.OnInitializedEvent.AddListener(() => PlayOn(Trigger.SceneInitialized));
        if (DestroyOnComplete)
            director.Stopped.AddListener(_ => Owner.Destroy());
    }

    public void OnCollisionEnter(Collider other)
    {
        if (IsLocalPlayer(other))
            PlayOn(Trigger.OnPlayerCollision);
    }

    protected override void OnPlayerEnter(SceneObject player) => PlayOn(Trigger.OnPlayerEnter);

    private void PlayOn(Trigger happened)
    {
        if (IsAlive && happened == Trigger)
            PlayableDirector?.Play();
    }
}
