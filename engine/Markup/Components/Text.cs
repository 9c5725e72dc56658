/*
 * Gives labels their bindable text, font and fitting options on top of the colour, material and
 * hit testing of GraphicNode. TextNode is generic so that other text graphics can reuse the set,
 * and Text closes it over TextGraphic. Property callbacks write to the graphic, and DefaultOf
 * replaces the inherited white with dark grey without declaring a second colour property.
 */
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Markup;

/// <summary>A label; dark grey unless its page says otherwise.</summary>
public abstract class TextNode<TText> : GraphicNode<TText> where TText : TextGraphic, new()
{
    /// <summary>
    /// A binding may deliver null, which the graphic is never given by this callback: it gets an
    /// empty string. The property keeps the null, so Content can return null while body.Text is
    /// empty.
    /// </summary>
    public static readonly BindableProperty<string?> ContentProperty =
        Mirror<string?>(nameof(Content), "", (body, value) => body.Text = value ?? "");
    public static readonly BindableProperty<Font?> FontProperty =
        Mirror<Font?>(nameof(Font), null, (body, value) => body.Font = value);
    public static readonly BindableProperty<int> FontSizeProperty =
        Mirror(nameof(FontSize), 14, (body, value) => body.FontSize = value);
    public static readonly BindableProperty<FontStyle> FontStyleProperty =
        Mirror(nameof(FontStyle), FontStyle.Normal, (body, value) => body.FontStyle = value);
    public static readonly BindableProperty<Alignment> AlignmentProperty =
        Mirror(nameof(Alignment), Alignment.UpperLeft, (body, value) => body.Alignment = value);
    public static readonly BindableProperty<bool> AlignByGeometryProperty =
        Mirror(nameof(AlignByGeometry), false, (body, value) => body.AlignByGeometry = value);
    public static readonly BindableProperty<float> LineSpacingProperty =
        Mirror(nameof(LineSpacing), 1f, (body, value) => body.LineSpacing = value);
    public static readonly BindableProperty<bool> IsRichProperty =
        Mirror(nameof(IsRich), true, (body, value) => body.IsRich = value);
    public static readonly BindableProperty<bool> WrapsProperty =
        Mirror(nameof(Wraps), true, (body, value) => body.Wraps = value);
    public static readonly BindableProperty<bool> TruncatesProperty =
        Mirror(nameof(Truncates), true, (body, value) => body.Truncates = value);
    public static readonly BindableProperty<bool> BestFitProperty =
        Mirror(nameof(BestFit), false, (body, value) => body.BestFit = value);
    /// <summary>
    /// This and MaxSize are handed over whether or not BestFit is set, so the three can be set in
    /// any order. The starting range of 10 to 40 includes the default FontSize of 14.
    /// </summary>
    public static readonly BindableProperty<int> MinSizeProperty =
        Mirror(nameof(MinSize), 10, (body, value) => body.MinSize = value);
    public static readonly BindableProperty<int> MaxSizeProperty =
        Mirror(nameof(MaxSize), 40, (body, value) => body.MaxSize = value);

    public string? Content { get => GetValue(ContentProperty); set => SetValue(ContentProperty, value); }
    public Font? Font { get => GetValue(FontProperty); set => SetValue(FontProperty, value); }
    public int FontSize { get => GetValue(FontSizeProperty); set => SetValue(FontSizeProperty, value); }
    public FontStyle FontStyle { get => GetValue(FontStyleProperty); set => SetValue(FontStyleProperty, value); }
    public Alignment Alignment { get => GetValue(AlignmentProperty); set => SetValue(AlignmentProperty, value); }
    public bool AlignByGeometry { get => GetValue(AlignByGeometryProperty); set => SetValue(AlignByGeometryProperty, value); }
    public float LineSpacing { get => GetValue(LineSpacingProperty); set => SetValue(LineSpacingProperty, value); }
    public bool IsRich { get => GetValue(IsRichProperty); set => SetValue(IsRichProperty, value); }
    public bool Wraps { get => GetValue(WrapsProperty); set => SetValue(WrapsProperty, value); }
    public bool Truncates { get => GetValue(TruncatesProperty); set => SetValue(TruncatesProperty, value); }
    public bool BestFit { get => GetValue(BestFitProperty); set => SetValue(BestFitProperty, value); }
    public int MinSize { get => GetValue(MinSizeProperty); set => SetValue(MinSizeProperty, value); }
    public int MaxSize { get => GetValue(MaxSizeProperty); set => SetValue(MaxSizeProperty, value); }

    /// <summary>
    /// The comparison is by property object. ColorProperty here is the one of
    /// GraphicNode&lt;TText&gt;, since a generic class has its own statics for each type argument;
    /// the colour property of Image is a different object. Other properties must go on to the base,
    /// or they would lose their declared defaults.
    /// </summary>
    protected internal override object? DefaultOf(BindableProperty property) =>
        property == ColorProperty ? (Color)new Color32(50, 50, 50) : base.DefaultOf(property);
}

/// <inheritdoc/>
public class Text : TextNode<TextGraphic>;
