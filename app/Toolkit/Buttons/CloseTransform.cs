namespace Kelvo.View.Icons;

/// <summary>The cross that closes something; its host adds the button.</summary>
public sealed class CloseTransform : Element
{
    public CloseTransform() => Build(new LayoutElement { PreferredWidth = 21, PreferredHeight = 21 }, Glyph);

    /// <summary>The cross itself, for a button to tint.</summary>
    public Text Glyph { get; } = new Icon(Glyphs.Close, 11, Gray60);
}
