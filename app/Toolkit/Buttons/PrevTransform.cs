using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.View.Icons.PrevTransform>;

namespace Kelvo.View.Icons;

/// <summary>The arrow that leads back, in the middle of whatever room its host gives it.</summary>
public sealed class PrevTransform : Element
{
    public static readonly BindableProperty<Color> ColorProperty = Declare<Color>(nameof(Color), Gray60);
    public static readonly BindableProperty<int> SizeProperty = Declare<int>(nameof(Size), 11);

    public PrevTransform() => Build(new Icon(Glyphs.Back, Size, Color)
    {
        [Text.ColorProperty] = Bind(this, icon => icon.Color),
        [Text.FontSizeProperty] = Bind(this, icon => icon.Size),
    });

    public Color Color { get => GetValue(ColorProperty); set => SetValue(ColorProperty, value); }

    /// <summary>The font size of the glyph.</summary>
    public int Size { get => GetValue(SizeProperty); set => SetValue(SizeProperty, value); }
}
