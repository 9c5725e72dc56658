namespace KelvoSDK;

/// <summary>One size of a picture lies at <c>url</c>, and at <c>url2x</c> in twice the resolution.</summary>
public struct WebImage
{
    public string? url;
    public string? url2x;
    public int width;
    public int height;
}

/// <summary>A model's face comes in these sizes: "w" is scaled to a width, "sq" is cut to a square.</summary>
public struct PortraitImage
{
    public WebImage original;
    public WebImage w600;
    public WebImage w300;
    public WebImage sq600;
    public WebImage sq300;
    public WebImage sq150;
}

/// <summary>A model's picture from head to foot comes in these sizes.</summary>
public struct FullBodyImage
{
    public WebImage original;
    public WebImage w600;
    public WebImage w300;
}

/// <summary>A user's icon comes in two sizes.</summary>
public struct UserIcon
{
    public WebImage sq170;
    public WebImage sq50;
}

/// <summary>An application's icon comes in two sizes.</summary>
public sealed class ApplicationIcon
{
    public WebImage sq80;
    public WebImage original;
}

/// <summary>An application's banner comes in two sizes.</summary>
public sealed class EyecatchImage
{
    public WebImage original;
    public WebImage w320;
}

/// <summary>A posted photo comes in these sizes.</summary>
public sealed class ArtworkImage
{
    public WebImage original;
    public WebImage sq600;
    public WebImage sq300;
    public WebImage shrinked1200x1200;
    public WebImage shrinked600x1200;
}

/// <summary>A photo event's banner comes in these sizes.</summary>
public sealed class ContestOgpImage
{
    public WebImage original;
    public WebImage w1200;
    public WebImage w800;
    public WebImage w400;
}

/// <summary>The picture that previews a link comes in these sizes.</summary>
public struct OGPImage
{
    public WebImage original;
    public WebImage w1200;
    public WebImage w800;
    public WebImage w400;
}
