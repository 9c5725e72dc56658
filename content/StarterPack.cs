/*
 * Fills one pack with the textures, recipes and presets of both model types. Each type gets a
 * shelf of its own, which the body, face, hair and clothing presets share, while the pack and its
 * textures serve both.
 */
using System.Text;
using Kelvo.AssetStorage;
using Kelvo.Content.Assets;
using Kelvo.Content.Packing;
using Kelvo.Content.Presets;
using Kelvo.Content.Sources;
using Kelvo.Engine.Files;

namespace Kelvo.Content;

/// <summary>Everything that a new user can make a character of.</summary>
public static class StarterPack
{
    public static IReadOnlyList<string> ModelTypes { get; } = ["F00", "M00"];

    /// <exception cref="InvalidDataException">The art cannot be read, or a preset breaks a rule.</exception>
    public static Pack Make(ArtFolder art, BuildCache cache, string edition = "")
    {
        var pack = new Pack(edition);
        var textures = new TextureAssets(pack, art, cache);
        // Comes before the loop because each model's recipe needs this id.
        var globalResourcesId = GlobalTextures.Add(pack, textures);
        foreach (var modelType in ModelTypes)
        {
            var model = new BaseModel(modelType, pack, art, textures);
            var shelf = new PresetShelf(pack, modelType);
            model.AddRecipe(globalResourcesId);
            BodyPresets.Add(model, shelf);
            new FacePresets(model, shelf).Add();
            new HairPresets(model, shelf).Add();
            new ClothingPresets(model, shelf).Add();
        }

        // Must follow the presets: they may still add defaults to the control, and the file keeps
        // what it holds at this moment.
        pack.AddFile(KelvoCoreControl.assetResourceName, Encoding.UTF8.GetBytes(Json.Write(pack.Control)));
        // Checks the whole pack at once, so a broken one is never returned.
        pack.Check.ThrowIfBroken();
        return pack;
    }
}
