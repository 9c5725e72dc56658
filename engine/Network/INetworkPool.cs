using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Network;

/// <summary>Makes and ends this client's copies of all networked objects, its own too.</summary>
public interface INetworkPool
{
    /// <summary>Gives an object that carries a <see cref="NetworkView"/>, or throws for an unknown template.</summary>
    SceneObject Instantiate(string templateId, Vector3 position, Quaternion rotation);

    void Destroy(SceneObject instance);
}
