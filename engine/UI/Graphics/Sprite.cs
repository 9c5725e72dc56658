using Kelvo.Engine.Drawing;

namespace Kelvo.Engine.UI;

/// <summary>A picture for the interface: a texture, or a part of one, with a size in canvas units.</summary>
public sealed class Sprite : EngineObject
{
    /// <summary>How far from its corner, as a share of the radius, the middle of a quarter circle lies along each axis.</summary>
    public const float ArcHeight = 0.29289323f;

    /// <summary>The density that our own pictures are drawn at.</summary>
    public const float DefaultPixelsPerUnit = 8;

    private static readonly Dictionary<string, Sprite?> Loaded = [];

    static Sprite() => Hosting.FrameLoop.Ended.AddListener(Loaded.Clear);

    /// <param name="region">The part of the texture in pixels, from its lower left corner; all of it if null.</param>
    public Sprite(GpuTexture texture, float pixelsPerUnit = DefaultPixelsPerUnit, Rect? region = null)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(pixelsPerUnit);
        Texture = texture;
        PixelsPerUnit = pixelsPerUnit;
        Name = texture.Name;
        Region = region ?? new Rect(0, 0, texture.Width, texture.Height);
    }

    /// <summary>
    /// An eighth of a disc's edge, for rounded corners made of few triangles: it runs from the texture's lower right to its
    /// upper left corner. A mesh that makes a rounded rectangle of it is drawn from the exact curve.
    /// </summary>
    public static Sprite Arc => field = field is { IsAlive: true, Texture: not null } ? field : DrawArc();

    public GpuTexture? Texture => field.OrNull();

    public Rect Region { get; }

    public float PixelsPerUnit { get; }

    /// <summary>The margins, in pixels, that a sliced image does not stretch.</summary>
    public Padding Border { get; init; }

    /// <summary>The size in canvas units.</summary>
    public Vector2 Size => Region.Size / PixelsPerUnit;

    /// <summary>The texture coordinates of the part inside the border.</summary>
    public Rect InnerUv => UvOf(Rect.FromMinMax(
        Region.Min + new Vector2(Border.Left, Border.Bottom), Region.Max - new Vector2(Border.Right, Border.Top)));

    public Rect Uv => UvOf(Region);

    /// <summary>
    /// A PNG or JPEG among the built-in resources, shared. One that is missing or damaged is logged once and is null.
    /// </summary>
    public static Sprite? Load(string path, float pixelsPerUnit = DefaultPixelsPerUnit)
    {
        if (Loaded.TryGetValue(path, out var known) && known is null or { IsAlive: true, Texture: not null })
            return known;

        try
        {
            var picture = Picture.Decode(File.ReadAllBytes(BuiltInResources.Require(path)));
            return Loaded[path] = new Sprite(new Texture2D(picture) { Name = path, Wrap = TextureWrap.Clamp }, pixelsPerUnit);
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException)
        {
            Log.Error($"The sprite \"{path}\" cannot be shown: {exception.Message}");
            return Loaded[path] = null;
        }
    }

    private static Sprite DrawArc()
    {
        const int side = 64;
        var picture = new Picture(side, side);
        for (var y = 0; y < side; y++)
        {
            for (var x = 0; x < side; x++)
            {
                var fromCentre = new Vector2((1 - (x + 0.5f) / side) / MathF.Sqrt(2), 1 - ArcHeight * (y + 0.5f) / side);
                picture[x, y] = (Color32)new Color(1, 1, 1, 0.5f + (1 - fromCentre.Length()) * side * 4);
            }
        }

        return new Sprite(new Texture2D(picture) { Name = "Arc", Wrap = TextureWrap.Clamp });
    }

    private Rect UvOf(Rect pixels) =>
        Texture is { } texture && new Vector2(texture.Width, texture.Height) is var size
            ? new(pixels.Min / size, pixels.Size / size)
            : default;
}
