using static Kelvo.Engine.Animation.HumanBone;

namespace Kelvo.Content.Thumbnails;

/// <summary>How the presets of a category are photographed.</summary>
/// <param name="Wears">A group put on first, as the end of its resource name's folder, so that nothing covers the preset.</param>
/// <param name="TakesOff">The kinds of preset that are taken off, for the same reason.</param>
internal sealed record Shot(Framing Framing, string? Wears = null, params string[] TakesOff)
{
    /// <param name="variant">The folder that the group's resource name gives it, such as "Default".</param>
    public static Shot Of(string modelType, string category, string variant)
    {
        var isFemale = modelType == "F00";
        var openForehead = $"HairFront/{modelType}/{(isFemale ? "007" : "003")}";
        var bareLegs = $"Bottoms/{modelType}/2";
        var scale = isFemale ? 1 : 1.07f;
        Shot Eye(float outwards, float up, float height, float azimuth = 16) =>
            new(new Framing(LeftEye, new(-outwards, up + (isFemale ? 0 : 0.005f), 0.065f), height, azimuth),
                null, "HairFront", "HairBack", "BaseHair");

        return category switch
        {
            "Level0.FaceSet" =>
                new(new Framing(Head, new(0, 0.09f, 0.04f), 0.25f), $"HairFront/{modelType}/{(isFemale ? "003" : "002")}"),
            "Level1.EyeSet" => new(new Framing(Head, new(0, 0.085f, 0.08f), 0.2f), openForehead),
            "Level2.Eyeline" or "Level2.Eyelash" => Eye(0.034f, 0.003f, 0.09f),
            "Level2.EyeballSet" => Eye(0.022f, 0, 0.052f),
            "Level1.Eyebrow" => Eye(0.028f, 0.02f, 0.082f),
            "Level1.Lip" => new(new Framing(Head, new(0, 0.034f, 0.1f), 0.058f), openForehead),
            "Level1.Cheek" => Eye(0.02f, -0.022f, 0.1f, 24),

            "Level0.HairSet" => new(new Framing(
                Head, new(0, isFemale ? 0.05f : 0.095f, -0.02f), isFemale ? 0.54f : 0.42f, HairSetAzimuth(variant), 4)),
            "Level1.HairFront" => new(new Framing(Head, new(0, 0.115f, 0), 0.36f, 0, 2)),
            "Level1.HairBack" => new(new Framing(Head, new(0, isFemale ? 0 : 0.075f, -0.02f), isFemale ? 0.55f : 0.4f, 140, 4)),
            "Level0.ClothingSet" => new(new Framing(Hips, new(0, -0.085f, 0), 1.74f * scale, 14, 4)),
            "Level1.Tops" => new(new Framing(Chest, new(0, 0, 0), 0.65f * scale, 14, 4)),
            "Level1.Bottoms" => new(new Framing(Hips, new(0, -0.36f * scale, 0), 0.92f * scale, 18, 4)),
            "Level1.Onepiece" => new(new Framing(Hips, new(0, 0, 0), 0.92f, 14, 4)),

            // A plain shirt, since her default top has a bow that would be taken for the accessory.
            "Level1.NeckAccessory" => new(
                new Framing(Neck, new(0, -0.09f, 0.04f), 0.38f * scale, 12, 4), isFemale ? "Tops/F00/6" : null),
            "Level1.ArmAccessory" => new(new Framing(LeftHand, new(0, isFemale ? 0 : -0.015f, 0), 0.155f, 65, 8)),

            // He stands with his feet apart: one of them fills the picture.
            "Level1.Socks" => new(
                isFemale
                    ? new Framing(Hips, new(0, -0.54f, 0), 0.68f, 28, 8)
                    : new Framing(RightFoot, new(0, 0.08f, 0.04f), 0.37f, 28, 8),
                bareLegs, "Shoes"),
            "Level1.Shoes" => new(
                isFemale
                    ? new Framing(Hips, new(-0.012f, -0.76f, 0.04f), 0.38f, 26, 30)
                    : new Framing(RightFoot, new(0, -0.02f, 0.06f), 0.32f, 26, 30),
                bareLegs),
            _ => throw new InvalidDataException($"Nobody has said how to photograph {category}."),
        };
    }

    /// <summary>One tail shows from the side, and two from the front.</summary>
    private static float HairSetAzimuth(string variant) => variant switch
    {
        "club" or "traveller" => 46,
        "comet" => 8,
        _ => 28,
    };
}
