/*
 * Holds the hair art as it is read from JSON: colours, ready sets, and styles made of strand
 * groups and bone chains. The records carry data only, apart from HairColor, which can dye a
 * model. A parameter with a default may be left out of the JSON; the others must be there.
 */
using CrossSection = KelvoCore.Common.SpecificTypes.CrossSection;

namespace Kelvo.Content.Sources;

// The records of art/characters/hair. Its README says what each value means.

public sealed record HairColorsArt(HairColor[] Colours);

public sealed record HairColor(string Id, Color Lit, Color Shade, Color Highlight)
{
    /// <summary>
    /// Changes the given model in place, and gives front, back and base hair the same three
    /// colours.
    /// </summary>
    public void Dye(KelvoCore.Common.SpecificTypes.Model model)
    {
        model.SetFrontHairColor(Lit, Shade, Highlight);
        model.SetBackHairColor(Lit, Shade, Highlight);
        model.SetBaseHairColor(Lit, Shade, Highlight);
    }
}

public sealed record HairSetsArt(HairSetArt[] Sets);

public sealed record HairSetArt(
    string Model, string Id, string Front, string Back, Names Name, string Colour, bool Default = false);

public sealed record HairStyleArt(string Number, Names Name, StrandGroupArt[] Groups, HairChainArt[] Bones);

public sealed record StrandGroupArt(string Material, StrandGroupShape Parameters, StrandArt[] Strands);

public sealed record StrandGroupShape(
    float WidthScale, float ThicknessScale, Vector2[] WidthCurve, float TwistAmplitude, float TwistDistortion, int DivisionCount,
    CrossSection CrossSection, float TextureOffsetX, float TextureWidthScale, float TextureHeightDistortion);

public sealed record StrandArt(string Id, StrandPoint[] Points, StrandShape Parameters);

/// <summary>
/// A value that is left out is null, which can be told from a 0 that was written.
/// </summary>
public sealed record StrandShape(
    float? WidthScale = null, float? ThicknessScale = null, float? TextureOffsetX = null, float? TextureHeightDistortion = null);

/// <summary>
/// ArtFolder mirrors Position and Normal while reading, but not Uv.
/// </summary>
public sealed record StrandPoint(Vector3 Position, Vector3 Normal, Vector2 Uv);

public sealed record HairChainArt(string Name, Vector3[] Joints, string[] Strands, float Stiffness, float Gravity, float Radius);
