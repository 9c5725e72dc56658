using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World;

/// <summary>A trigger volume that notices the local player, and neither other members nor placed models.</summary>
public abstract class PlayerTrigger : Component, ITriggerHandler
{
    public void OnTriggerEnter(Collider other)
    {
        if (IsLocalPlayer(other))
            OnPlayerEnter(other.Owner);
    }

    public void OnTriggerExit(Collider other)
    {
        if (IsLocalPlayer(other))
            OnPlayerExit(other.Owner);
    }

    protected static bool IsLocalPlayer(Collider collider) => collider is CapsuleCollider { Owner.Tag: StageTags.Player };

    protected abstract void OnPlayerEnter(SceneObject player);

    /// <param name="player">It may have left by being destroyed.</param>
    protected virtual void OnPlayerExit(SceneObject player)
    {
    }
}
