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

    /// <summary>The texture belongs to the device's record, which destroys it whenever it reads its file again.</summary>
    private readonly Picture? picture;

    public InDeviceCharacterModel(string name, CharacterType type, Texture2D? thumbnail = null, string? kelvoHubId = null)
    {
        this.name = name;
        this.type = type;
        this.thumbnail = thumbnail;
        picture = thumbnail.OrNull()?.ReadBack();
        KelvoHubId = kelvoHubId;
    }

    public InDeviceCharacterModel(Main.Character.CharacterModel character) : this(
        character.name, character.type, FreshThumbnail(character), character.models[character.selectedModelIndex].kelvoHubId)
    {
    }

    /// <param name="entry">An entry of the picker that stands for a model of this device.</param>
    public InDeviceCharacterModel(Main.Studio.Model.ModelModel entry) : this(
        entry.ModelInDevice!.Name, entry.ModelInDevice.Character.Type, entry.ModelInDevice.Thumbnail,
        entry.KelvoHubCharacterModel?.id)
    {
    }

    /// <summary>A new texture for the caller to keep and destroy.</summary>
    public Texture2D? CopyThumbnail() =>
        picture is null ? null : new Texture2D(picture, hasMipmaps: true) { Name = "Thumbnail", Wrap = TextureWrap.Clamp };

    private static Texture2D? FreshThumbnail(Main.Character.CharacterModel character)
    {
        character.EnsureThumbnail(forceReload: true);
        return character.thumbnail;
    }
}
