using Kelvo.AssetStorage;
using KelvoCore.AssetStorage;
using KelvoCore.Common;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Restorable;

namespace Kelvo.Main.ModelEditor;

/// <summary>What a new character of a model type, "F00" or "M00", is made of.</summary>
public static class DefaultCharacter
{
    public static string RecipeId(EditableAssetCatalog catalog, string modelType) =>
        catalog.GetAssetByName($"Recipes/{modelType}_000.sharedrecipe").id;

    /// <summary>The groups to put on, in this order: those named "Default", then those that the control record adds.</summary>
    public static IReadOnlyList<string> GroupIds(IAssetStorage storage, string modelType)
    {
        var additional = KelvoCoreControl.Read(storage).AdditionalDefaultsOf(modelType);
        var groups = storage.AssetCatalog.TransferableGroupEntries;
        return
        [
            .. groups.Where(group => group.resourceName.Contains(modelType) && group.resourceName.Contains("Default"))
                .Select(group => group.id),
            .. groups.Where(group => additional.Contains(group.resourceName)).Select(group => group.id),
        ];
    }

    /// <summary>Makes the document, dressed. Exactly one of the callbacks runs, possibly within the call.</summary>
    public static void Create(IAssetStorage storage, string modelType, Action<Model> onSuccess, Action<Exception> onError)
    {
        var restoration = new RestorationInfo(storage, ModelEditorModel.GetAsyncResourceRequestOption());
        var update = new AssetUpdateInfo(storage.AssetCatalog);
        var ids = new ReproductiveRandomIdGenerator(Guid.NewGuid());
        Callback.Report(
            () => Model.CreateWithSharedRecipeId(restoration, ids, RecipeId(storage.AssetCatalog, modelType)), Dress, onError);

        void Dress(Model model) => CallbackCombinatorUtil.ExecuteSequentiallyAsync(
            GroupIds(storage, modelType),
            (id, next, fail) => model.LoadAndReplaceTransferableGroupAsync(
                restoration, update, id, [], [], preserveBoneTransformParameter: false, preserveColor: false, _ => next(), fail),
            () => onSuccess(model), onError, Log.Exception);
    }
}
