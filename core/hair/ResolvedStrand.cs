namespace KelvoCore.Common.SpecificTypes;

/// <summary>
/// A strand with the settings that shape it: its own where it has them, else its group's. None is range-checked.
/// </summary>
/// <param name="WidthScale">The strand's own factor; it multiplies <paramref name="GroupWidthScale"/>.</param>
/// <param name="ThicknessScale">The strand's own factor; it multiplies <paramref name="GroupThicknessScale"/>.</param>
public readonly record struct ResolvedStrand(
    string Id,
    IReadOnlyList<ControlPoint> ControlPoints,
    string MaterialId,
    string HairWidthCurveId,
    float WidthScale,
    float GroupWidthScale,
    float ThicknessScale,
    float GroupThicknessScale,
    float TwistAmplitude,
    float TwistDistortion,
    int DivisionCount,
    CrossSection CrossSection,
    float TextureWidthScale,
    float TextureHeightDistortion,
    float TextureOffsetX)
{
    internal static ResolvedStrand Of<TOwnShape, TGroupShape>(
        HairStrand strand, HairStrandSettings<TOwnShape> own, HairGroupSettings<TGroupShape> group)
        where TOwnShape : HairStrandShape<TOwnShape>
        where TGroupShape : HairGroupShape<TGroupShape>
    {
        var (shape, groupShape) = (own.HairParameterSet, group.HairParameterSet);
        var (texture, groupTexture) = (own.TextureParameterSet, group.TextureParameterSet);
        return new ResolvedStrand(
            strand.Id,
            strand.ControlPoints,
            // A stored strand cannot leave its material id unset, only empty. An empty curve id, though, is an override.
            string.IsNullOrEmpty(own.MaterialId) ? group.MaterialId : own.MaterialId,
            shape.HairWidthCurveId ?? groupShape.HairWidthCurveId,
            shape.WidthScale ?? 1,
            groupShape.WidthScale,
            shape.ThicknessScale ?? 1,
            groupShape.ThicknessScale,
            shape.TwistAmplitude ?? groupShape.TwistAmplitude,
            shape.TwistDistortion ?? groupShape.TwistDistortion,
            shape.DivisionCount ?? groupShape.DivisionCount,
            shape.CrossSection ?? groupShape.CrossSection,
            texture.TextureWidthScale ?? groupTexture.TextureWidthScale,
            texture.TextureHeightDistortion ?? groupTexture.TextureHeightDistortion,
            texture.TextureOffsetX ?? groupTexture.TextureOffsetX);
    }
}
