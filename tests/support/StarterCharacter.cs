/*
 * Makes a new character from the built content and holds an editing context open on it. The
 * constructor creates the model, wraps it in Context and begins the editing; Wear and the setters
 * then change that context, Show puts an updater for it into the scene, and Settle steps the host
 * until it asks for no more updates. Dispose closes only the storage, through which the context
 * loads its parts, so finish with the context first.
 */
using Kelvo.Desktop;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Main.ModelEditor;
using KelvoCore.AssetStorage;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Editing;
using KelvoCore.Restorable;
using Color = Kelvo.Engine.Color;

namespace Kelvo.Testing;

/// <summary>A new character of the starter content, open for editing; the measures use it too.</summary>
internal sealed class StarterCharacter : IDisposable
{
    private readonly TestHost host;
    private readonly IBundleAssetStorage storage = ContentFolder.Open(LocalServicesConnection.BuiltContentFolder);

    /// <param name="between">Goes between the editing context and the storage.</param>
    public StarterCharacter(TestHost host, string modelType = "F00", Func<IAssetStorage, IAssetStorage>? between = null)
    {
        this.host = host;
        var model = host.Await<Model>((done, fail) => DefaultCharacter.Create(storage, modelType, done, fail));
        // Only what the context restores goes through the wrapper; the default model above and the
        // catalogue below come straight from the storage.
        var restoration = new RestorationInfo(between?.Invoke(storage) ?? storage, new AsyncResourceRequestOption(10000));
        Context = new Context(restoration, new AssetUpdateInfo(storage.AssetCatalog), model, modelType);
        Context.BeginEditing();
    }

    public Context Context { get; }

    /// <summary>All that the catalogue has for this model to put on.</summary>
    public IEnumerable<EditableAssetCatalog.TransferableGroupEntry> Presets =>
        storage.AssetCatalog.TransferableGroupEntries.Where(group => group.resourceName.Contains($"/{Context.ModelType}/"));

    /// <summary>
    /// Sessions share this one Context, so an edit made in one shows in the others.
    /// </summary>
    public ModelEditorModel Session(string name) => new(
        ModelEditorModel.GetCharacterType(Context.ModelType), "character", "model", name, null, Context,
        Persistency.State.ModelSaveState.Existing);

    /// <summary>An updater that will show <paramref name="context"/>, or this character.</summary>
    public KelvoCoreModelUpdater Show(bool animated = true, Context? context = null)
    {
        var updater = new SceneObject("Updater").AddComponent<KelvoCoreModelUpdater>();
        // The name follows this character's type, even if another context is passed: "F00" loads
        // "KelvoCoreF00AnimatorController".
        updater.SetAnimatorController(
            animated ? AnimatorController.Load($"KelvoCore{Context.ModelType}AnimatorController") : null);
        updater.Setup(context ?? Context, KelvoCoreShaderLibrary.Create());
        return updater;
    }

    /// <summary>Runs frames until no pass has been asked for in a while.</summary>
    public void Settle()
    {
        var calmFrames = 0;
        // One check that needs an update sets the count back to 0, so it takes six calm ones in a
        // row to end.
        host.StepUntil(() => (calmFrames = Context.NeedsUpdate ? 0 : calmFrames + 1) > 5);
    }

    /// <summary>Puts on a preset such as "Tops/2".</summary>
    public void Wear(string preset)
    {
        // For F00, "Tops/2" becomes "/Tops/F00/2/". The closing slash keeps 2 from matching 20,
        // and First throws if nothing matches.
        var folder = $"/{preset.Replace("/", $"/{Context.ModelType}/")}/";
        var id = Presets.First(group => group.resourceName.Contains(folder)).id;
        host.Await((done, fail) => Context.LoadAndReplaceTransferableGroup(id, done, fail));
    }

    /// <summary>
    /// Steps no frame itself; call Settle before looking at a shown model.
    /// </summary>
    public void SetLegLength(float weight) =>
        Context.SetBoneTransformParameter(GroupOf("Level1.Leg"), [new("Level2Leg_LegLong", weight)]);

    public void SetChestSize(float weight) =>
        Context.SetBoneTransformParameter(GroupOf("Level1.Chest"), [new("Level2Breast_BustScaleMag", weight)]);

    public void SetSkinColor(Color color) =>
        Context.SetColorParameter(GroupOf("Level0.Skin"), [new("Level0Skin_MainColor", color)]);

    public void Dispose() => storage.Dispose();

    /// <summary>
    /// Looked up anew for each change, since Wear may have replaced the group.
    /// </summary>
    private string GroupOf(string type) =>
        Context.GetTransferableGroupIdOfType(TransferableGroupType.Of(Context.ModelType, type))!;
}
