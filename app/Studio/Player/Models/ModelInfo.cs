using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Util;

namespace Kelvo.Studio.Player;

/// <summary>Remembers where the model of its object came from.</summary>
public sealed class ModelInfo : Component
{
    private KelvoSDK.CharacterModel? hubModel;
    private InDeviceCharacterModel? deviceModel;
    private string? name;

    /// <summary>Null for a model that the sharing service does not have.</summary>
    public string? KelvoHubID => hubModel is { } record ? record.id : deviceModel?.KelvoHubId;

    /// <summary>The character's name, not its object's.</summary>
    public new string Name => string.IsNullOrWhiteSpace(name) ? "No Name" : name;

    public void SetUp(KelvoSDK.CharacterModel? characterModel)
    {
        hubModel = characterModel;
        if (characterModel is { } record)
            name = record.character.name;
    }

    public void SetUp(InDeviceCharacterModel modelModel)
    {
        deviceModel = modelModel;
        name = modelModel.name;
    }

    /// <param name="onLoaded">Gets a texture to keep and destroy, or null.</param>
    public void LoadThumbnailImage(Action<Texture2D?>? onLoaded)
    {
        if (onLoaded is null)
            return;

        if (deviceModel is null && hubModel is { } record)
            HubPortrait.Load(record, onLoaded);
        else
            onLoaded(deviceModel?.CopyThumbnail());
    }
}
