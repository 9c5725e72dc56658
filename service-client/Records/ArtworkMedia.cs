namespace KelvoSDK;

/// <summary>A medium is a picture or a video.</summary>
public enum EnumArtworkMediumType
{
    image,
    youtube,
}

/// <summary>A medium is uploaded first, and then named by the artwork that shows it.</summary>
public sealed class ArtworkMedium
{
    public string? id;
    public EnumArtworkMediumType type;
    public List<ArtworkMediumCharacterModel>? character_models;
    public ArtworkImage? image;
    public ArtworkYoutube? youtube;
}

/// <summary>This is as much of a medium as a list shows.</summary>
public sealed class ArtworkMediumSimple
{
    public EnumArtworkMediumType type;
    public ArtworkImage? image;
    public ArtworkYoutube? youtube;
}

/// <summary>This is a model that appears in a medium.</summary>
public sealed class ArtworkMediumCharacterModel
{
    public string? id;
    public string? character_id;
    public string? character_name;
    public bool is_private;
    public PortraitImage portrait_image;
}

/// <summary>This names the video of a medium.</summary>
public sealed class ArtworkYoutube
{
    public string? youtube_video_id;
    public string? embed_url;
}

/// <summary>This is <see cref="ArtworkMediumCharacterModel"/> as a value.</summary>
public struct CharacterModelForArtworkMedium
{
    public string? id;
    public string? character_id;
    public string? character_name;
    public bool is_private;
    public PortraitImage portrait_image;
}

/// <summary>This is <see cref="ArtworkMediumSimple"/> as a value, with its type as text.</summary>
public struct PrimaryMedium
{
    public string? type;
    public ArtworkImage? image;
    public Youtube youtube;
}

/// <summary>This is <see cref="ArtworkYoutube"/> as a value.</summary>
public struct Youtube
{
    public string? youtube_video_id;
    public string? embed_url;
}
