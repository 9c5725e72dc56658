using Kelvo.Engine.Scenes;
using Kelvo.Events;

namespace Kelvo.Studio.Player;

/// <summary>What a stage talks to on a player object: its model, its state, and the events of both.</summary>
public sealed class PlayerCore : Component
{
    public readonly SceneObjectEvent OnModelReplaced = new();

    /// <summary>The model is still alive when this is raised.</summary>
    public readonly SceneObjectEvent OnModelDestroyed = new();

    /// <summary>Carries a text for the user.</summary>
    public readonly StringEvent OnModelLoadError = new();

    public readonly FloatEvent OnModelLoadProgress = new();
    public readonly SceneObjectEvent OnModelLoadCompleted = new();
    public readonly SceneObjectEvent OnModelInitialized = new();

    /// <summary>Raised before the new state is stored.</summary>
    public readonly PlayerStateEvent OnPlayerStateChanged = new();

    public PlayerState PlayerState
    {
        get;
        set
        {
            if (value == field)
                return;

            OnPlayerStateChanged.Invoke(value);
            field = value;
        }
    }

    /// <summary>The model that the player moves, a child of the player object.</summary>
    public SceneObject? VRMObject
    {
        get => field is { IsAlive: true } ? field : null;
        set
        {
            field = value;
            OnModelReplaced.Invoke(value!);
        }
    }
}
