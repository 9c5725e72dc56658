/*
 * Dresses a figure by creating the default character of its model type, swapping in the groups it
 * wears one after another, and setting its colours last. An export dresses the figure first, even
 * when the file is already cached, because the cache key is made from the ids of what the model
 * ends up wearing. Only a missing file starts the export coroutine, which the host steps until it
 * is done.
 */
using Kelvo.Content.Packing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Main.ModelEditor;
using KelvoCore.AssetStorage;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Editing;
using KelvoCore.Restorable;

namespace Kelvo.Content.Figures;

/// <summary>Dresses figures from a pack and exports them as the program exports a user's character.</summary>
public sealed class FigureExporter(TestHost host, IAssetStorage storage, BuildCache cache)
{
    private const string Author = "Kelvo";
    private const float TimeoutSeconds = 600;

    private readonly EditableAssetCatalog catalog = storage.AssetCatalog;
    private readonly RestorationInfo restoration = new(storage, new AsyncResourceRequestOption(null));

    /// <summary>The figure's document, for a photo booth or for further edits.</summary>
    /// <exception cref="InvalidDataException">It wears something that the pack lacks.</exception>
    public Model Dress(Figure figure)
    {
        var model = host.Await<Model>((done, fail) => DefaultCharacter.Create(storage, figure.ModelType, done, fail));
        // The order matters where groups replace one another. Colours wait until after the loop,
        // because they are set on whichever groups the model holds by then.
        foreach (var worn in figure.Wears)
        {
            host.Await((done, fail) => model.LoadAndReplaceTransferableGroupAsync(
                restoration, new AssetUpdateInfo(catalog), GroupId(figure, worn), [], [],
                preserveBoneTransformParameter: false, preserveColor: false, _ => done(), fail));
        }

        Paint(model, figure);
        return model;
    }

    /// <summary>The figure's VRM file; it comes from the cache while all that it wears is the same.</summary>
    public byte[] Export(Figure figure)
    {
        var model = Dress(figure);
        // The name is in the key because it goes into the exported session, so two figures that
        // look alike still get a file each.
        return cache.Get($"VRM {figure.Name} {LooksOf(figure, model)}", () => Export(figure, model));
    }

    /// <summary>Says all that shows of a dressed figure, for the cache's keys: ids are digests of content.</summary>
    public string LooksOf(Figure figure, Model model) =>
        $"{figure.Hair} {figure.Eyes} {figure.Skin} {DefaultCharacter.RecipeId(catalog, figure.ModelType)} "
        + string.Join(' ', model.Transferables.Keys);

    private static void Paint(Model model, Figure figure)
    {
        figure.Hair?.Dye(model);
        if (figure.Eyes is { } eyes)
        {
            Set("Level2Iris_LeftOverlayColor", eyes);
            Set("Level2Iris_RightOverlayColor", eyes);
        }

        if (figure.Skin is { } index)
        {
            var skin = PresetColors.PresetSkinColorSetItems[index];
            Set("Level0Skin_MainColor", skin.mainColor);
            Set("Level0Skin_ShadowColor", skin.shadowColor);
            Set("Level0Skin_HighlightColor", skin.highlightColor);
        }

        // Colours the first group on the model that has the key, and throws if none has it.
        void Set(string key, Engine.Color color) => model.SetColorParameter(
            model.TransferableGroups.First(group => group.Value.EditableElements.ContainsKey(key)).Key, key, color);
    }

    private byte[] Export(Figure figure, Model model)
    {
        Messages.Messages.CurrentCrowdinLanguageCode = "en";
        var context = new Context(restoration, new AssetUpdateInfo(catalog), model, figure.ModelType);
        var session = new ModelEditorModel(
            ModelEditorModel.GetCharacterType(figure.ModelType), characterId: null, modelId: figure.Name,
            figure.Name, kelvoHubModelId: null, context, Persistency.State.ModelSaveState.NewCharacter);
        byte[]? file = null;
        var task = FrameTasks.Start(VrmCreator.CreateVRMCoroutine(
            session, KelvoCoreShaderLibrary.Create(), Author, Author, written => file = written, Log.Exception));
        host.StepUntil(() => task.IsDone, TimeoutSeconds);
        // A file that was written is still refused if the host holds errors. The exception leaves
        // the cache before anything is stored, so the next call tries again.
        return file is not null && host.Errors.Count == 0
            ? file
            : throw new InvalidDataException($"Cannot export {figure.Name}: {string.Join('\n', host.Errors)}");
    }

    private string GroupId(Figure figure, string worn)
    {
        // For model type F00, "Tops/2" becomes "/Tops/F00/2/". The closing slash keeps it from
        // matching a folder such as "/Tops/F00/21/". If several groups match, the first in the
        // catalogue is taken.
        var folder = $"/{worn.Replace("/", $"/{figure.ModelType}/")}/";
        return catalog.TransferableGroupEntries.FirstOrDefault(group => group.resourceName.Contains(folder))?.id
            ?? throw new InvalidDataException($"{figure.Name} wears \"{worn}\", which {figure.ModelType} lacks.");
    }
}
