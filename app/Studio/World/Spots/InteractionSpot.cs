using System.Collections;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;
using Kelvo.Studio.World.Network;
using Kelvo.Studio.World.WorldActions;

namespace Kelvo.Studio.World;

/// <summary>
/// A place where the player can do something, which the actions on the same object carry out. While it is used, its trigger
/// lies out of everybody's reach. The room knows it by its object's name, which must be unique in the world.
/// </summary>
public class InteractionSpot : Spot
{
    private static readonly Vector3 OutOfReach = new(1000);

    /// <summary>The player objects that have taken the spot. Two can, before either has heard of the other.</summary>
    private readonly List<SceneObject> users = [];

    private RunningTask? watchingUsers;
    private List<IWorldAction> worldActions = [];
    private Vector3 freeCenter;
    private PlayerCore? player;

    /// <summary>The avatar that runs the spot. It stays behind when the player goes on in another.</summary>
    private SceneObject? targetVRM;

    /// <summary>The state that the player takes while the spot runs.</summary>
    [Setting]
    public PlayerState playerState { get; set; }

    /// <summary>Whether the spot runs for the local player.</summary>
    public bool isExecuting { get; private set; }

    /// <summary>Whether the local player stands in the spot.</summary>
    public bool IsValid { get; private set; }

    /// <summary>The local player, while the spot runs for the avatar that they are in.</summary>
    internal PlayerCore? User => player.OrNull() is { } user && RunsFor(user.VRMObject) ? user : null;

    /// <summary>The avatar that stays in the spot while its player goes on in another.</summary>
    internal SceneObject? LeftAvatar => isExecuting && User is null ? targetVRM.OrNull() : null;

    private Vector3 TriggerCenter
    {
        get => Owner.GetComponent<BoxCollider>()?.Center ?? Owner.GetComponent<SphereCollider>()?.Center ?? default;
        set
        {
            if (Owner.GetComponent<BoxCollider>() is { } box)
                box.Center = value;
            else
                Owner.GetComponent<SphereCollider>()?.Center = value;
        }
    }

    public override void SceneLoadCompleted(SceneController sceneController)
    {
        base.SceneLoadCompleted(sceneController);
        worldActions = Owner.GetComponents<IWorldAction>();
        Owner.Layer = Layers.Named(StageLayers.IgnoreRaycast);
        foreach (var action in Owner.Components.Where(component => component is IWorldAction or IRpcAction))
            RequiredSettings.Report(action);
    }

    /// <summary>Does nothing while the player's avatar is still to come: a use without one could not be ended.</summary>
    public virtual void ExecuteInteraction()
    {
        if (!player.Exists() || player.VRMObject is null)
            return;

        ExecuteActions();
        if (isExecuting)
            return;

        isExecuting = true;
        SceneController?.OnExitInteraction(this);
        player.Owner.GetComponent<InteractionRpcSender>()?.UseInteraction(Name);
        targetVRM = player.VRMObject;
        SceneController?.WorldEvents.OnInstantiateVRM.AddListener(ResumeInteraction);
        player.OnModelStoodIn.AddListener(HandOver);
        player.OnModelDestroyed.AddListener(OnTargetVrmLost);
        player.PlayerState = playerState;
    }

    public void SuspendInteraction(SceneObject? oldVRM)
    {
        if (RunsFor(oldVRM))
            TellActions(static (action, player) => action.Suspend(player));
    }

    /// <summary>Ends the use, unless the avatar that runs the spot has been left behind.</summary>
    public void CancelInteraction()
    {
        if (player is null || !RunsFor(player.VRMObject))
            return;

        TellActions(static (action, player) => action.Cancel(player));
        ResetInteraction();
        player.PlayerState = PlayerState.Normal;

        // After a very short use no physics step has seen the trigger go, so none will see it come back.
        if (IsValid)
            SceneController?.OnEnterInteraction(this);
    }

    /// <summary>Runs on every client of the room, the user's own included, and also where the spot is hidden.</summary>
    public virtual void UseInteractionRpc(SceneObject sender)
    {
        if (users.Contains(sender))
            return;

        users.Add(sender);
        if (users.Count == 1)
        {
            freeCenter = TriggerCenter;
            TriggerCenter = OutOfReach;
            watchingUsers?.Stop();
            watchingUsers = FrameTasks.Start(ReleaseThoseWhoGo());
        }

        ShowUseBy(sender);
    }

    /// <summary>Runs on every client of the room. The spot is free once all who took it have released it.</summary>
    public void ReleaseInteractionRpc(SceneObject sender)
    {
        if (!users.Remove(sender))
            return;

        if (users.Count == 0)
            TriggerCenter = freeCenter;

        foreach (var action in Owner.GetComponents<IRpcAction>())
            Callback.Run(sender, action.ReceiveCancel);

        if (users.FindLast(user => user.IsAlive) is { } staying)
            ShowUseBy(staying);
    }

    protected void ExecuteActions() => TellActions(static (action, player) => action.Excute(player));

    protected override void OnPlayerEnter(SceneObject player)
    {
        if (SceneController is not { } scene || scene.CurrentInteraction?.RunsFor(scene.CurrentVRM) == true)
            return;

        IsValid = true;
        this.player = player.GetComponent<PlayerCore>();
        scene.OnEnterInteraction(this);
    }

    protected override void OnPlayerExit(SceneObject player)
    {
        if (SceneController?.CurrentInteraction != this)
            return;

        IsValid = false;
        SceneController.OnExitInteraction(this);
    }

    private bool RunsFor(SceneObject? avatar) => isExecuting && avatar == targetVRM;

    private void ResumeInteraction(SceneObject avatar)
    {
        if (!RunsFor(avatar))
            return;

        TellActions(static (action, player) => action.Resume(player));
        SceneController?.OnEnterInteraction(this);
        player!.PlayerState = playerState;
    }

    private void ResetInteraction()
    {
        isExecuting = false;
        player.OrNull()?.Owner.GetComponent<InteractionRpcSender>()?.ReleaseInteraction(Name);
        targetVRM = null;
        SceneController?.WorldEvents.OnInstantiateVRM.RemoveListener(ResumeInteraction);
        player!.OnModelStoodIn.RemoveListener(HandOver);
        player.OnModelDestroyed.RemoveListener(OnTargetVrmLost);
    }

    private void HandOver((SceneObject Former, SceneObject Model) change)
    {
        if (RunsFor(change.Former))
            targetVRM = change.Model;
    }

    private void OnTargetVrmLost(SceneObject lost)
    {
        if (!RunsFor(lost))
            return;

        // Cancelling would fetch back a player who has gone on in another avatar.
        if (lost == player!.VRMObject)
            CancelInteraction();
        else
            ResetInteraction();
    }

    private void ShowUseBy(SceneObject user)
    {
        foreach (var action in Owner.GetComponents<IRpcAction>())
            Callback.Run(user, action.ReceiveExcute);
    }

    /// <summary>A member who leaves, or loses the connection, announces nothing.</summary>
    private IEnumerator ReleaseThoseWhoGo()
    {
        while (IsAlive && users.Count > 0)
        {
            if (isExecuting && !player.Exists())
            {
                TellActions(static (action, player) => action.Cancel(player));
                ResetInteraction();
            }

            if (users.Find(static user => !user.IsAlive) is { } gone)
                ReleaseInteractionRpc(gone);

            yield return null;
        }
    }

    /// <summary>An action that fails is logged, and must not leave the player half seated.</summary>
    private void TellActions(Action<IWorldAction, PlayerCore> tell)
    {
        if (player is not { } told)
            return;

        foreach (var action in worldActions)
            Callback.Run(() => tell(action, told));
    }
}

/// <summary>A spot like a button: it runs its actions as often as it is used, and is never taken.</summary>
public sealed class RepeatableInteractionSpot : InteractionSpot
{
    public override void ExecuteInteraction() => ExecuteActions();

    /// <summary>Only a hostile member announces the use of a button, which would take it from the others.</summary>
    public override void UseInteractionRpc(SceneObject sender)
    {
    }
}
