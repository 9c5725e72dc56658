using Kelvo.Content.Assets;
using SkinGradation = KelvoCore.Common.SpecificTypes.SkinGradationMapModifier;

namespace Kelvo.Content.Presets;

/// <summary>The skin and the body's sliders. There is one of each, which people change but never replace.</summary>
internal static class BodyPresets
{
    private static readonly string[] SliderKinds =
        ["WholeBody", "Head", "Neck", "Shoulder", "Arm", "Hand", "Chest", "Torso", "Waist", "Leg"];

    public static void Add(BaseModel model, PresetShelf shelf)
    {
        shelf.Single("Level0.Skin", PresetShelf.Default, draft => AddSkin(model, draft));
        foreach (var category in SliderKinds.Select(kind => $"Level1.{kind}"))
            shelf.Single(
                category, PresetShelf.Default,
                draft => draft.AddSliders(SliderGroups.Of(category, model.Sliders, model.Faces[0])));
    }

    private static void AddSkin(BaseModel model, PresetDraft draft)
    {
        var preset = draft.Preset;
        var tones = model.Faces[0].Skin;
        var gradation = new SkinGradation
        {
            Main = new(draft.AddEditableColor("Level0Skin_MainColor", tones.Main)),
            Shadow = new(draft.AddEditableColor("Level0Skin_ShadowColor", tones.Shadow)),
            Highlight = new(draft.AddEditableColor("Level0Skin_HighlightColor", tones.Highlight)),
        };
        preset.AddLayer(preset.AddTexture(BaseModel.FaceSkin), TextureLayers.Tint, gradation);

        // The unitard belongs to the skin itself, so that no choice of presets can leave a body without it.
        var body = preset.AddTexture(BaseModel.BodySkin);
        var unitard = model.TextureOf(model.PicturesOf("BaseLayer").Single());
        preset.AddLayer(body, TextureLayers.Tint, gradation);
        preset.AddLayer(body, TextureLayers.Unitard,
            TextureLayers.Cover(preset, unitard, Color.White, Pb.Specifics.CompositionMode.CompositionNormal));
    }
}
