using Kelvo.Engine.Drawing;
using Kelvo.Util;

namespace Kelvo.Main.Studio.Model;

/// <summary>A model that can be put on a stage: a record of the sharing service, or a model of this device.</summary>
public sealed class ModelModel
{
    public readonly Character.Model.ModelViewModel? ModelInDevice;

    /// <summary>Gives the VRM file of <see cref="ModelInDevice"/>.</summary>
    public readonly Func<byte[]>? Vrm;

    public readonly KelvoSDK.CharacterModel? KelvoHubCharacterModel;

    /// <summary>It comes from the list of the user's own models, and so needs no agreement to its terms.</summary>
    public readonly bool IsOwned;

    public ModelModel(KelvoSDK.CharacterModel characterModel, bool isOwned)
    {
        KelvoHubCharacterModel = characterModel;
        IsOwned = isOwned;
    }

    public ModelModel(Character.Model.ModelViewModel modelInDevice, Func<byte[]> vrm)
    {
        ModelInDevice = modelInDevice;
        Vrm = vrm;
    }

    /// <inheritdoc cref="HubPortrait.Load"/>
    public void LoadThumbnailImage(Action<Texture2D?> onLoaded)
    {
        if (KelvoHubCharacterModel is { } record)
            HubPortrait.Load(record, onLoaded);
        else
            onLoaded(null);
    }
}
