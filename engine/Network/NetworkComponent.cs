using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Network;

/// <summary>A component that may lie on a networked object.</summary>
public abstract class NetworkComponent : Component
{
    /// <summary>Null on an object that is not networked.</summary>
    public NetworkView? View => Owner.GetComponent<NetworkView>();
}
