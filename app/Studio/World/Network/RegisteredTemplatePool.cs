using Kelvo.Engine.Network;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.Network;

/// <summary>Makes the players of a room, from registered templates only.</summary>
public sealed class RegisteredTemplatePool(AnimationData animationData) : INetworkPool
{
    private readonly Dictionary<string, SceneObject> templates = [];

    /// <param name="template">Carries a <see cref="PlayerCore"/>, and goes by its name.</param>
    /// <exception cref="ArgumentException">The name is taken.</exception>
    public void Register(SceneObject template) => templates.Add(template.Name, template);

    public SceneObject Instantiate(string templateId, Vector3 position, Quaternion rotation)
    {
        var template = templates.GetValueOrDefault(templateId)
            ?? throw new InvalidOperationException($"{templateId} not registered.");
        var player = template.Clone(position, rotation);
        player.GetComponent<PlayerCore>()!.PlayerAnimator.InitializeAnimationData(animationData);
        return player;
    }

    public void Destroy(SceneObject instance) => instance.Destroy();
}
