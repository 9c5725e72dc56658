/*
 * Builds the face presets of a model from its faces and pictures. Add first offers each line and
 * make-up style by itself, then assembles for every face its eyes, brow, shapes and make-up into
 * one face set. Style decides whether a face can use the common group of a style or needs a
 * variant of its own, and draws the picture either as a texture or as a layer on the skin. Variant
 * names tie it together, since the same category and variant must stand for the same content
 * wherever they are requested.
 */
using Kelvo.Content.Assets;
using Kelvo.Content.Packing;
using Kelvo.Content.Sources;
using TextureModifierBody = KelvoCore.Common.SpecificTypes.TextureModifierBody;

namespace Kelvo.Content.Presets;

/// <summary>
/// The faces, their eyes, and each style of their parts. A face is made of the same groups that are offered singly.
/// </summary>
internal sealed class FacePresets(BaseModel model, PresetShelf shelf)
{
    /// <summary>The category of each kind of picture.</summary>
    private static readonly Dictionary<string, string> Categories = new()
    {
        ["Iris"] = "Level3.Iris",
        ["EyeWhite"] = "Level3.EyeWhite",
        ["Highlight"] = "Level3.EyeHighlight",
        ["Eyeline"] = "Level2.Eyeline",
        ["Eyelash"] = "Level2.Eyelash",
        ["Eyebrow"] = "Level1.Eyebrow",
        ["Lip"] = "Level1.Lip",
        ["Cheek"] = "Level1.Cheek",
    };

    /// <summary>
    /// These kinds are offered singly, and they also get one editable overlay colour in AddPicture.
    /// </summary>
    private static readonly string[] LineKinds = ["Eyeline", "Eyelash", "Eyebrow"];
    /// <summary>
    /// Only these kinds may be missing from a face, and they are drawn onto the face's skin instead
    /// of a texture of their own.
    /// </summary>
    private static readonly string[] MakeUpKinds = ["Lip", "Cheek"];
    private static readonly string[] ShapeCategories = ["Level1.FaceShape", "Level1.Nose", "Level1.Mouth", "Level1.Ear"];

    public void Add()
    {
        // Iris, eye white and highlight are left out here, because they are offered only together,
        // as an eyeball set.
        foreach (var picture in LineKinds.Concat(MakeUpKinds).SelectMany(model.PicturesOf))
            shelf.Offer(Style(picture, FirstWearer(picture)), picture.Name);

        foreach (var face in model.Faces)
        {
            // Kinds that the face wears become members and the others are cleared. A face with a
            // lip but no cheek thus brings its Lip group and clears Cheek, so no blush stays on
            // from an earlier choice.
            var makeUp = MakeUpKinds.Where(kind => face.Parts[kind] is not null).ToList();
            PackEntry[] members =
            [
                Eyes(face),
                Part("Eyebrow", face),
                .. ShapeCategories.Select(category => Shape(category, face)),
                .. makeUp.Select(kind => Part(kind, face)),
            ];
            // The first face is the default, so the order of model.Faces matters.
            var variant = face == model.Faces[0] ? PresetShelf.Default : VariantOf(face);
            shelf.Offer(shelf.Set("Level0.FaceSet", variant, members, clears: MakeUpKinds.Except(makeUp)), face.Name);
        }
    }

    private PackEntry Eyes(FaceArt face)
    {
        var eyeballs = shelf.Set(
            "Level2.EyeballSet", VariantOf(face), [Part("Iris", face), Part("EyeWhite", face), Part("Highlight", face)]);
        // An iris called "Amber" with a highlight called "Round" is offered as "Amber, round
        // light".
        var (iris, highlight) = (PictureOf("Iris", face).Name, PictureOf("Highlight", face).Name);
        shelf.Offer(eyeballs, new Names($"{iris.En}, {highlight.En.ToLowerInvariant()} light", $"{iris.Ja}・{highlight.Ja}"));

        PackEntry[] members = [eyeballs, Part("Eyeline", face), Part("Eyelash", face), Shape("Level2.EyeSurrounding", face)];
        var eyes = shelf.Set("Level1.EyeSet", VariantOf(face), members);
        shelf.Offer(eyes, face.Name);
        return eyes;
    }

    /// <summary>
    /// Shapes are named after the face and not after a style, so each face has its own group in
    /// each shape category.
    /// </summary>
    private PackEntry Shape(string category, FaceArt face) =>
        shelf.Single(category, VariantOf(face), draft => draft.AddSliders(SliderGroups.Of(category, model.Sliders, face)));

    private PackEntry Part(string kind, FaceArt face) => Style(PictureOf(kind, face), face);

    /// <summary>
    /// A style as its first wearer has it; a face that sets the style's sliders otherwise gets a group of its own.
    /// Such a group is not offered and could not be ticked, which is why no two faces share a style of brow.
    /// </summary>
    private PackEntry Style(PictureArt picture, FaceArt face)
    {
        var category = Categories[picture.Kind];
        var sliders = SliderGroups.Of(category, model.Sliders, face);
        // Only sliders are compared, in order and by exact value; colours play no part. If face A
        // wears a style "Soft" first and face B sets its sliders otherwise, A gets the variant
        // "Soft" and B gets "Soft-B".
        var isPlain = sliders.SequenceEqual(SliderGroups.Of(category, model.Sliders, FirstWearer(picture)));
        return shelf.Single(category, isPlain ? picture.Style : $"{picture.Style}-{VariantOf(face)}", draft =>
        {
            draft.AddSliders(sliders);
            if (MakeUpKinds.Contains(picture.Kind))
                AddMakeUp(draft, picture);
            else
                AddPicture(draft, picture, (isPlain ? FirstWearer(picture) : face).Parts[picture.Kind]!);
        });
    }

    private void AddPicture(PresetDraft draft, PictureArt picture, FacePart part)
    {
        var texture = draft.Preset.AddTexture(picture.Slot, draft.Preset.AddImage(model.TextureOf(picture)));
        void Tint(TextureModifierBody layer) => draft.Preset.AddLayer(texture, TextureLayers.Tint, layer);

        // The key begins with Level2 for all three kinds, even though the eyebrow's category is
        // Level1.
        if (LineKinds.Contains(picture.Kind))
            Tint(TextureLayers.Multiply(draft.AddEditableColor($"Level2{picture.Kind}_OverlayColor", part.Color)));

        if (picture.Kind != "Iris")
            return;

        // Each side has a layer and a key of its own, so the two eyes can be coloured separately.
        Tint(TextureLayers.Iris(draft.AddEditableColor("Level2Iris_LeftOverlayColor", part.LeftColor), 0));
        Tint(TextureLayers.Iris(draft.AddEditableColor("Level2Iris_RightOverlayColor", part.RightColor), 0.5f));
    }

    // In the picture's own colour, not a face's: that was chosen for the face's skin, and a face leaves the skin as it is.
    private void AddMakeUp(PresetDraft draft, PictureArt picture)
    {
        // Lip and cheek use different layer slots of the same skin texture, so both can be worn at
        // once. The colour is added without a key, so the editor gets no control for it, and a
        // picture without a default colour is covered in white.
        var preset = draft.Preset;
        var layer = TextureLayers.Cover(
            preset, model.TextureOf(picture), picture.DefaultColor ?? Color.White,
            Pb.Specifics.CompositionMode.CompositionMultiply);
        preset.AddLayer(
            preset.AddTexture(BaseModel.FaceSkin), picture.Kind == "Lip" ? TextureLayers.Lip : TextureLayers.Cheek, layer);
    }

    /// <summary>
    /// The face must wear this kind, and exactly one picture of the kind may have its style;
    /// otherwise this throws.
    /// </summary>
    private PictureArt PictureOf(string kind, FaceArt face) =>
        model.PicturesOf(kind).Single(picture => picture.Style == face.Parts[kind]!.Style);

    /// <summary>
    /// A style that no face wears borrows the first face's sliders and colours, so that it can
    /// still be offered.
    /// </summary>
    private FaceArt FirstWearer(PictureArt picture) =>
        Array.Find(model.Faces, face => face.Parts[picture.Kind]?.Style == picture.Style) ?? model.Faces[0];

    /// <summary>
    /// Cuts off the model's type and the underscore: for the type "F00", "F00_Mild" becomes "Mild".
    /// The cut goes by length alone, so every face id must begin with that prefix.
    /// </summary>
    private string VariantOf(FaceArt face) => face.Id[$"{model.Type}_".Length..];
}
