using KelvoCore.Editing;

namespace Kelvo.Main.ModelEditor.ColorCollection;

/// <summary>Some of the hair. Its shade and its highlight follow from the one colour that the user chooses.</summary>
public abstract class HairColorSettingTarget(Context context, Action<Color, Color, Color> paint) : ColorSettingTarget(context)
{
    /// <summary>Gives the colours of one kind of hair, and tells whether the character has any.</summary>
    protected delegate bool HairQuery(out Color color, out Color shadeColor, out Color highlightColor);

    public static Color GetShadeColor(Color color) => SwatchColors.Lower(color, saturationBy: 0.1f, valueBy: 0.1f);

    public static Color GetHighlightColor(Color color) => new(0.1f, 0.1f, 0.1f);

    /// <summary>The colour of the first kind that the character has, or else black.</summary>
    protected static Color FirstOf(params ReadOnlySpan<HairQuery> kinds)
    {
        foreach (var kind in kinds)
        {
            if (kind(out var color, out _, out _))
                return color with { A = 1 };
        }

        return Color.Black;
    }

    protected override void Write(Color color) => paint(color, GetShadeColor(color), GetHighlightColor(color));
}

/// <summary>All hair that is worn.</summary>
public sealed class HairSetColorSettingTarget(Context context) : HairColorSettingTarget(context, context.SetHairSetColor)
{
    public override Color GetColor() => FirstOf(
        Context.GetRepresentativeAllHairColor, Context.GetRepresentativeFrontHairColor, Context.GetRepresentativeBackHairColor);
}

/// <summary>Hair that is one piece.</summary>
public sealed class AllHairColorSettingTarget(Context context) : HairColorSettingTarget(context, context.SetAllHairColor)
{
    public override Color GetColor() => FirstOf(Context.GetRepresentativeAllHairColor);
}

/// <summary>The front hair alone.</summary>
public sealed class FrontHairColorSettingTarget(Context context) : HairColorSettingTarget(context, context.SetFrontHairColor)
{
    public override Color GetColor() => FirstOf(Context.GetRepresentativeFrontHairColor);
}

/// <summary>The back hair alone.</summary>
public sealed class BackHairColorSettingTarget(Context context) : HairColorSettingTarget(context, context.SetBackHairColor)
{
    public override Color GetColor() => FirstOf(Context.GetRepresentativeBackHairColor);
}
