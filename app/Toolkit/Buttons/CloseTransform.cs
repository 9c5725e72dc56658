using Kelvo.Engine;
using Kelvo.Engine.Markup;
using Kelvo.Engine.UI;
using static Kelvo.UI.Colors;

namespace Kelvo.View.Icons;

/// <summary>The cross that closes something; its host adds the button.</summary>
public sealed class CloseTransform : Element
{
    public CloseTransform() => Build(new LayoutElement { PreferredWidth = 21, PreferredHeight = 21 }, Glyph);

    /// <summary>For a button to tint.</summary>
    public Text Glyph { get; } = new()
    {
        Content = UI.Icons.Close, Alignment = Alignment.MiddleCenter, Color = Gray60, FontSize = 11,
        [Text.FontProperty] = Fonts.Icons,
    };
}
