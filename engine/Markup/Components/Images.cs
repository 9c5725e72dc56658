/*
 * Declares three drawn components for pages: a sprite or plain box, a raw texture, and a
 * four-cornered shape. Each names its graphic type as the type argument of GraphicNode, from which
 * it also gets colour, material and hit testing. A value set on the node goes through SetValue,
 * and the property's callback writes it to the field of the same name on the graphic.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Markup;

/// <summary>A sprite, or without one a plain box.</summary>
public class Image : GraphicNode<ImageGraphic>
{
    /// <summary>
    /// The type argument is spelled out because a bare null gives the compiler nothing to infer it
    /// from.
    /// </summary>
    public static readonly BindableProperty<Sprite?> SpriteProperty =
        Mirror<Sprite?>(nameof(Sprite), null, (body, value) => body.Sprite = value);
    public static readonly BindableProperty<ImageMode> ModeProperty =
        Mirror(nameof(Mode), ImageMode.Stretched, (body, value) => body.Mode = value);
    public static readonly BindableProperty<bool> PreserveAspectProperty =
        Mirror(nameof(PreserveAspect), false, (body, value) => body.PreserveAspect = value);
    public static readonly BindableProperty<FillOrigin> FillOriginProperty =
        Mirror(nameof(FillOrigin), FillOrigin.Left, (body, value) => body.FillOrigin = value);
    /// <summary>
    /// Starts at 1, and the callback does not clamp: 1.5 is handed to the graphic as 1.5.
    /// </summary>
    public static readonly BindableProperty<float> FillAmountProperty =
        Mirror(nameof(FillAmount), 1f, (body, value) => body.FillAmount = value);

    public Sprite? Sprite { get => GetValue(SpriteProperty); set => SetValue(SpriteProperty, value); }
    public ImageMode Mode { get => GetValue(ModeProperty); set => SetValue(ModeProperty, value); }
    public bool PreserveAspect { get => GetValue(PreserveAspectProperty); set => SetValue(PreserveAspectProperty, value); }
    public FillOrigin FillOrigin { get => GetValue(FillOriginProperty); set => SetValue(FillOriginProperty, value); }
    public float FillAmount { get => GetValue(FillAmountProperty); set => SetValue(FillAmountProperty, value); }
}

/// <summary>A texture, such as a thumbnail or what a camera sees.</summary>
public class RawImage : GraphicNode<TextureGraphic>
{
    public static readonly BindableProperty<GpuTexture?> TextureProperty =
        Mirror<GpuTexture?>(nameof(Texture), null, (body, value) => body.Texture = value);
    /// <summary>
    /// The unit rectangle, which in normalised texture coordinates is the whole texture.
    /// </summary>
    public static readonly BindableProperty<Rect> UvProperty =
        Mirror(nameof(Uv), new Rect(0, 0, 1, 1), (body, value) => body.Uv = value);

    public GpuTexture? Texture { get => GetValue(TextureProperty); set => SetValue(TextureProperty, value); }
    public Rect Uv { get => GetValue(UvProperty); set => SetValue(UvProperty, value); }
}

/// <summary>A shape of four corners, each with a colour of its own.</summary>
public class QuadImage : GraphicNode<QuadGraphic>
{
    /// <summary>
    /// The corners travel as one value, so moving a single corner means assigning a whole new Quad;
    /// that is what takes the change through SetValue to the graphic.
    /// </summary>
    public static readonly BindableProperty<Quad> QuadProperty =
        Mirror(nameof(Quad), default(Quad), (body, value) => body.Quad = value);

    public Quad Quad { get => GetValue(QuadProperty); set => SetValue(QuadProperty, value); }
}
