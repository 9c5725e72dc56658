using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.WorldActions;

/// <summary>An effect of the <see cref="InteractionSpot"/> on the same object, on the user's own client only.</summary>
public interface IWorldAction
{
    void Excute(PlayerCore playerCore);

    /// <summary>The player goes on in another avatar, while the spot still runs for the old one.</summary>
    void Suspend(PlayerCore playerCore);

    /// <summary>The player is back in the avatar for which the spot runs.</summary>
    void Resume(PlayerCore playerCore);

    /// <param name="playerCore">It has been destroyed where the connection to the room was lost.</param>
    void Cancel(PlayerCore playerCore);
}

/// <summary>An effect of the <see cref="InteractionSpot"/> on the same object, on every client of the room.</summary>
public interface IRpcAction
{
    /// <param name="sender">The player object of the member who uses the spot.</param>
    void ReceiveExcute(SceneObject sender);

    void ReceiveCancel(SceneObject sender);
}

/// <summary>The base of the actions, most of which have nothing to do at some of the steps.</summary>
public abstract class WorldAction : Component, IWorldAction
{
    public abstract void Excute(PlayerCore playerCore);

    public virtual void Suspend(PlayerCore playerCore)
    {
    }

    public virtual void Resume(PlayerCore playerCore)
    {
    }

    public virtual void Cancel(PlayerCore playerCore)
    {
    }

    internal static void SetActive(SceneObject?[] objects, bool isActive)
    {
        foreach (var switched in objects)
            switched.OrNull()?.IsActive = isActive;
    }
}

/// <summary>An action that applies the next entry of a list at each use, and begins again after the last.</summary>
public abstract class InOrderAction<T> : WorldAction
{
    public int Index { get; set => field = Util.LoopArrayIndex(value, Entries); }

    protected abstract T[] Entries { get; }

    public override void Excute(PlayerCore playerCore)
    {
        if (Entries.Length == 0)
            return;

        Apply(Entries[Index], playerCore);
        Index++;
    }

    protected abstract void Apply(T entry, PlayerCore playerCore);
}
