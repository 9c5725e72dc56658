using Kelvo.Engine.Drawing;

namespace Kelvo.Studio.Player;

/// <summary>What a stage knows of a model that comes from this device.</summary>
public sealed class InDeviceCharacterModel
{
    public readonly string name;
    public readonly CharacterType type;
    public readonly Texture2D? thumbnail;

    /// <summary>Null until the model has been uploaded.</summary>
    public string? KelvoHubId;

    public InDeviceCharacterModel(Main.Character.CharacterModel character)
    {
        character.EnsureThumbnail(forceReload: true);
        name = character.name;
        type = character.type;
        thumbnail = character.thumbnail;
        KelvoHubId = character.models[character.selectedModelIndex].kelvoHubId;
    }
}
