/*
 * Joins a condition, its value and the value's type into one rich text string, which a single
 * label shows. A change to any of the three inputs runs Compose, which writes the read-only
 * Content that the label is bound to.
 */
using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.Main.Studio.Model.View.TermsOfUseItemTransform>;

namespace Kelvo.Main.Studio.Model.View;

/// <summary>One row of the terms of use: the condition, and its value in the colour of its type.</summary>
public sealed class TermsOfUseItemTransform : Element
{
    /// <summary>
    /// The key stays private, so that Content is written by Compose and not from outside.
    /// </summary>
    private static readonly BindablePropertyKey<string?> ContentKey = DeclareReadOnly<string?>(nameof(Content));

    public static readonly BindableProperty<string?> TermsProperty = Declare<string?>(nameof(Terms), changed: Compose);
    public static readonly BindableProperty<string?> LicenseProperty = Declare<string?>(nameof(License), changed: Compose);
    public static readonly BindableProperty<TermsOfUseLicenseType> TypeProperty =
        Declare(nameof(Type), TermsOfUseLicenseType.Default, Compose);

    public TermsOfUseItemTransform()
    {
        // Gives Content a value before the label binds to it; without this it would be null until
        // an input first changed.
        Compose(this);
        Build(
            new HorizontalLayoutGroup { ExpandsWidth = false },
            new Element { Children = { new Label(Bind(this, row => row.Content), 6, Gray60) } });
    }

    public string? Terms { get => GetValue(TermsProperty); set => SetValue(TermsProperty, value); }
    public string? License { get => GetValue(LicenseProperty); set => SetValue(LicenseProperty, value); }
    public TermsOfUseLicenseType Type { get => GetValue(TypeProperty); set => SetValue(TypeProperty, value); }

    /// <summary>The row as rich text.</summary>
    public string? Content => GetValue(ContentKey.Property);

    private static void Compose(TermsOfUseItemTransform row)
    {
        // Disapproval and Default share the last arm, the grey of the label itself. The cast gives
        // channels as whole bytes, which the X2 format needs.
        var color = (Color32)(row.Type switch
        {
            TermsOfUseLicenseType.Important => Assertive,
            TermsOfUseLicenseType.Approval => Balanced,
            _ => Gray60,
        });
        // Two digits for each channel keep the code at six: 255, 64, 10 becomes FF400A. A null
        // text adds nothing.
        row.SetValue(ContentKey, $"{row.Terms}：<color=#{color.R:X2}{color.G:X2}{color.B:X2}>{row.License}</color>");
    }
}
