using KelvoCore.Authoring;
using KelvoCore.Common.SpecificTypes;
using static KelvoCore.Protobuf.Specifics.CompositionMode;

namespace Kelvo.Content.Presets;

/// <summary>The ways in which presets colour and cover the base model's textures.</summary>
internal static class TextureLayers
{
    /// <summary>The order on the skin, from below.</summary>
    public const int Tint = 0, Cheek = 10, Lip = 20, Unitard = 30;

    private static readonly Rect Whole = new(0, 0, 1, 1);

    public static ColorOverlayModifier Multiply(string colorId) =>
        new() { OverlayColorId = colorId, CompositionMode = CompositionMultiply, Clipping = true, Area = Whole };

    /// <summary>Colours one half of an iris picture; the half that begins at 0 is the character's left eye.</summary>
    public static ColorOverlayModifier Iris(string colorId, float fromU) => new()
    {
        OverlayColorId = colorId, CompositionMode = CompositionOverlay, Clipping = true, Area = new Rect(fromU, 0, 0.5f, 1),
    };

    /// <summary>A picture times a colour, laid onto what is below it.</summary>
    public static TextureOverlayModifier Cover(
        PresetBuilder preset, string textureId, Engine.Color color, Pb.Specifics.CompositionMode mode) => new()
        {
            OverlayImageId = preset.AddImage(textureId),
            OverlayColorId = preset.AddColor(color),
            CompositionMode1 = CompositionMultiply,
            Clipping1 = true,
            CompositionMode2 = mode,
            Clipping2 = true,
            Area = Whole,
        };
}
