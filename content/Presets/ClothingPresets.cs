/*
 * Turns the wardrobe index of one body model into preset groups: first a group for each garment,
 * then a set for each outfit, and last the defaults and fallbacks. The order matters, because
 * outfits and defaults fetch plain garments from the shelf by category and number. Garment builds
 * both the plain groups and the dyed ones, which differ in variant name and colour overrides but
 * use the same part group.
 */
using Kelvo.Content.Assets;
using Kelvo.Content.Packing;
using Kelvo.Content.Sources;
using KelvoCore.Authoring;

namespace Kelvo.Content.Presets;

/// <summary>Each garment and the outfits. A garment that an outfit gives other colours is offered in those too.</summary>
internal sealed class ClothingPresets(BaseModel model, PresetShelf shelf)
{
    private readonly WardrobeArt wardrobe = model.Art.Read<WardrobeArt>($"clothes/{model.Type}/index.json");
    private readonly GarmentAssets assets = new(model);

    public void Add()
    {
        // The Default garment leads its category.
        foreach (var garment in wardrobe.Garments.OrderBy(garment => $"{garment.Number}" != PresetShelf.Default))
            shelf.Offer(Garment(garment, $"{garment.Number}", []), garment.Name);

        foreach (var outfit in wardrobe.Sets)
            shelf.Offer(shelf.Set("Level0.ClothingSet", outfit.Id, [.. outfit.Garments.Select(piece => Piece(outfit, piece))]),
                outfit.Name);

        // The numbers refer to garments in the index, so removing one of these garments there
        // means choosing another here.
        shelf.AddDefault(shelf["Level1.Socks", model.Type == "F00" ? "100" : "3"]);
        shelf.AddDefault(shelf["Level1.Shoes", "1"]);
        shelf.FallBack("Level1.Tops", shelf["Level1.Bottoms", PresetShelf.Default]);
        shelf.FallBack("Level1.Bottoms", shelf["Level1.Tops", PresetShelf.Default]);
    }

    private PackEntry Piece(OutfitArt outfit, OutfitPiece piece)
    {
        // Numbers are compared as text, the same form that names the variant on the shelf. A piece
        // with no matching garment stops the build and names the outfit.
        var garment = Array.Find(
            wardrobe.Garments, garment => garment.Kind == piece.Kind && $"{garment.Number}" == $"{piece.Number}")
            ?? throw new InvalidDataException(
                $"The outfit \"{outfit.Id}\" names {piece.Kind} {piece.Number}, which {model.Type} lacks.");
        // Dyes are matched by kind alone. Without any, the outfit reuses the plain garment's group
        // instead of making a second one with the same look.
        var dyes = Array.FindAll(outfit.Colours, dye => dye.Kind == piece.Kind);
        if (dyes.Length == 0)
            return shelf[$"Level1.{garment.Kind}", $"{garment.Number}"];

        var group = Garment(garment, outfit.Id, dyes);
        shelf.Offer(group, new Names($"{garment.Name.En} ({outfit.Name.En})", $"{garment.Name.Ja}（{outfit.Name.Ja}）"));
        return group;
    }

    private PackEntry Garment(GarmentArt garment, string variant, OutfitDye[] dyes)
    {
        var (partGroupId, materialIds) = assets.Of(garment);
        return shelf.Single($"Level1.{garment.Kind}", variant, draft =>
        {
            // The exclusion is kept in both directions: a one-piece clears tops and bottoms, and
            // either of those clears the one-piece. Other kinds, such as socks, clear nothing.
            draft.Clears.AddRange(
                garment.Kind switch { "Onepiece" => ["Tops", "Bottoms"], "Tops" or "Bottoms" => ["Onepiece"], _ => [] });
            draft.Preset.AddPartGroup(partGroupId);
            foreach (var dye in dyes)
                Dye(draft.Preset, materialIds[dye.Slot], dye.Color,
                    garment.Colours.Single(slot => slot.Slot == dye.Slot).ShadeFactor);
        });
    }

    /// <summary>
    /// The shade is the dye times the slot's own factor, so an outfit names one colour per slot.
    /// The material must already belong to the preset's part group, which is why Garment adds that
    /// first.
    /// </summary>
    private static void Dye(PresetBuilder preset, string materialId, Color color, Color shadeFactor)
    {
        var material = preset.MaterialOf(materialId);
        preset.OverrideColor(material, "Color", preset.AddColor(color));
        preset.OverrideColor(material, "ShadeColor", preset.AddColor(color * shadeFactor));
    }
}
