using Kelvo.Engine;
using KelvoCore.Common.SpecificTypes;
using Curve = KelvoCore.Common.Types.Curve;

namespace KelvoCore.Plugin;

/// <summary>Everything that shapes the mesh of one strand; two sets are equal when they give the same strand.</summary>
public sealed record HairPluginParameterSet
{
    /// <summary>The twist at the tip, in turns.</summary>
    public float TwistAmplitude { get; init; }

    /// <summary>Shifts the middle of the twist along the strand.</summary>
    public float TwistDistortion { get; init; }

    /// <summary>Rings of vertices for every 0.2 m of length.</summary>
    public int DivisionCount { get; init; }

    /// <summary>Shifts the middle of the texture along the strand.</summary>
    public float TextureHeightDistortion { get; init; }

    /// <summary>The factor on width and thickness (y) from root to tip (x).</summary>
    public required Curve WidthCurve { get; init; }

    /// <summary>The strand's own factor on <see cref="WidthScale"/>, which is its group's.</summary>
    public float Width { get; init; } = 1;

    public float WidthScale { get; init; }

    /// <summary>The strand's own factor on <see cref="ThicknessScale"/>, which is its group's.</summary>
    public float Thickness { get; init; } = 1;

    public float ThicknessScale { get; init; }
    public CrossSection CrossSection { get; init; }
    public float TextureOffsetX { get; init; }
    public float TextureWidthScale { get; init; } = 1;

    /// <summary>The root comes first.</summary>
    public required IReadOnlyList<ControlPoint> ControlPoints { get; init; }

    /// <summary>The points at which one bone of the strand's chain hands over to the next; null without a chain.</summary>
    public IReadOnlyList<Vector3>? Joints { get; init; }

    public IReadOnlyList<string>? BoneIds { get; init; }

    /// <summary>One for each of <see cref="BoneIds"/>. They belong to those names, so they are not compared.</summary>
    public IReadOnlyList<Matrix4x4>? Bindposes { get; init; }

    public bool Equals(HairPluginParameterSet? other) =>
        other is not null
        && MathUtil.Approximately(TwistAmplitude, other.TwistAmplitude)
        && MathUtil.Approximately(TwistDistortion, other.TwistDistortion)
        && MathUtil.Approximately(TextureHeightDistortion, other.TextureHeightDistortion)
        && MathUtil.Approximately(Width, other.Width)
        && MathUtil.Approximately(WidthScale, other.WidthScale)
        && MathUtil.Approximately(Thickness, other.Thickness)
        && MathUtil.Approximately(ThicknessScale, other.ThicknessScale)
        && MathUtil.Approximately(TextureOffsetX, other.TextureOffsetX)
        && MathUtil.Approximately(TextureWidthScale, other.TextureWidthScale)
        && DivisionCount == other.DivisionCount
        && CrossSection == other.CrossSection
        && WidthCurve.Equals(other.WidthCurve)
        && Same(ControlPoints, other.ControlPoints)
        && Same(Joints, other.Joints)
        && Same(BoneIds, other.BoneIds);

    public override int GetHashCode() => 0;

    private static bool Same<T>(IReadOnlyList<T>? a, IReadOnlyList<T>? b) =>
        ReferenceEquals(a, b) || (a is not null && b is not null && a.SequenceEqual(b));
}
