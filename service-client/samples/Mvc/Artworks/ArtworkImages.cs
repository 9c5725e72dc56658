namespace KelvoSDK.Examples.ArtworkExample;

/// <summary>Shows a medium of an artwork: its picture, or the thumbnail of its video.</summary>
public abstract class MediumItem<T> : VerticalScrollItem<T>
{
    protected void Load(EnumArtworkMediumType type, WebImage? image, ArtworkYoutube? video) =>
        Owner.GetComponentInTree<LoadImage>(includeInactive: true)!
            .Load(type == EnumArtworkMediumType.image ? image ?? default : CreateYoutubeThumbnail(video));

    private static WebImage CreateYoutubeThumbnail(ArtworkYoutube? video) => video?.youtube_video_id is { } id
        ? new WebImage { url = $"https://img.youtube.com/vi/{Uri.EscapeDataString(id)}/hqdefault.jpg" }
        : default;
}

public sealed class ArtworkThumbnail : MediumItem<Artwork>
{
    public Artwork? Artwork { get; private set; }

    public override void Init(Artwork baseData)
    {
        Artwork = baseData;
        if (baseData.primary_medium is { } medium)
            Load(medium.type, medium.image?.sq300, medium.youtube);
    }
}

public sealed class ArtworkMediumImage : MediumItem<ArtworkMedium>
{
    public override void Init(ArtworkMedium baseData) => Load(baseData.type, baseData.image?.shrinked1200x1200, baseData.youtube);
}

/// <summary>Gives a picture the proportions of its texture.</summary>
public sealed class AspectRatioImageFitter : LoadImageFitter
{
    /// <summary>Adds a frame of that height, with a picture that is as large as fits inside it.</summary>
    public static LoadImage AddFrame(UIRect parent, float height)
    {
        var picture = parent.Child("Frame", new LayoutOverride { MinHeight = height }).Picture(0);
        picture.Owner.AddComponent(new AspectFitter { Mode = AspectFit.InsideParent });
        picture.Owner.AddComponent<AspectRatioImageFitter>();
        return LoadImage.On(picture);
    }

    public override void Fit(TextureGraphic image, GpuTexture texture) =>
        image.Owner.GetComponent<AspectFitter>()!.Ratio = (float)texture.Width / texture.Height;
}
