using Kelvo.Engine.Network;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World.Network;

/// <summary>Repeats a player's use and release of a spot on every client, those who join later included.</summary>
public sealed class InteractionRpcSender : NetworkComponent
{
    private InteractionSpot? lastUsed;

    /// <param name="interactionName">The name of the spot's object.</param>
    public void UseInteraction(string interactionName)
    {
        if (View is { } view)
            view.CallBuffered(nameof(UseInteractionRpc), interactionName);
        else
            UseInteractionRpc(interactionName);
    }

    /// <inheritdoc cref="UseInteraction"/>
    public void ReleaseInteraction(string interactionName)
    {
        if (View is { } view)
            view.CallBuffered(nameof(ReleaseInteractionRpc), interactionName);
        else
            ReleaseInteractionRpc(interactionName);
    }

    // A call arrives at the copy of its sender's player, so that is who acts.
    [RemoteCall]
    private void UseInteractionRpc(string interactionName)
    {
        var spot = FindSpot(interactionName);

        // In a room nobody has a second avatar to leave on a seat, so nobody needs two.
        if (View is not null && spot != lastUsed)
            lastUsed.OrNull()?.ReleaseInteractionRpc(Owner);

        lastUsed = spot;
        spot.UseInteractionRpc(Owner);
    }

    [RemoteCall]
    private void ReleaseInteractionRpc(string interactionName) => FindSpot(interactionName).ReleaseInteractionRpc(Owner);

    /// <summary>
    /// Finds hidden spots too, which would otherwise miss their release. For an unknown name the room drops the call, and logs
    /// that once for each member.
    /// </summary>
    private static InteractionSpot FindSpot(string name) => Scene.All
        .SelectMany(scene => scene.Roots)
        .SelectMany(root => root.GetComponentsInTree<InteractionSpot>(includeInactive: true))
        .FirstOrDefault(spot => spot.Name == name)
        ?? throw new InvalidDataException("A call names a spot that this world does not have.");
}
