/*
 * Builds the edit session for a new character, for a further model of a character or for a stored
 * model. Each entry method first obtains a Context, from the default character or from a stored
 * file, and wraps it in a ModelEditorModel whose ids, name and save state depend on the case. A
 * stored document also goes through the migrations while it is loaded; a default one does not.
 * Results arrive through callbacks, so a caller has no session until onSuccess runs.
 */
using KelvoCore.AssetStorage;
using KelvoCore.Common;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Editing;
using KelvoCore.Restorable;
using Model = KelvoCore.Common.SpecificTypes.Model;

namespace Kelvo.Main.ModelEditor;

// Opening a session. Every failure goes to onError; only the loaders of stored models throw, for an invalid character type.
public sealed partial class ModelEditorModel
{
    /// <summary>
    /// Ten seconds, which RestorationOf puts into each RestorationInfo that it makes.
    /// </summary>
    private const int TimeoutMilliseconds = 10000;

    /// <summary>
    /// The inverse of GetCharacterType. A new character type needs a case in both, since each
    /// throws on a value that it does not list.
    /// </summary>
    public static string GetModelType(CharacterType type) => type switch
    {
        CharacterType.Male => "M00",
        CharacterType.Female => "F00",
        _ => throw new ArgumentException($"There is no character type {type}.", nameof(type)),
    };

    public static CharacterType GetCharacterType(string modelType) => modelType switch
    {
        "M00" => CharacterType.Male,
        "F00" => CharacterType.Female,
        _ => throw new ArgumentException($"There is no model type {modelType}.", nameof(modelType)),
    };

    public static AsyncResourceRequestOption GetAsyncResourceRequestOption() => new(TimeoutMilliseconds);

    /// <summary>
    /// The session starts with a model id but without a character id or a name; Name has to be set
    /// before ToPersistencyState is called.
    /// </summary>
    public static void CreateNewCharacter(
        IBundleAssetStorage assetStorage, StateStore persistency, CharacterType type,
        Action<ModelEditorModel> onSuccess, Action<Exception> onError) =>
        CreateDefaultModelContext(
            assetStorage, type,
            context => onSuccess(new(type, null, NewId(), null, null, context, Stored.ModelSaveState.NewCharacter)), onError);

    /// <summary>Starts a further model of a character from a stored one, whose file is only read.</summary>
    public static void CreateNewModel(
        IBundleAssetStorage assetStorage, StateStore persistency, CharacterType type, string characterId, string baseModelId,
        Action<ModelEditorModel> onSuccess, Action<Exception> onError) =>
        LoadSerializedModelContext(
            assetStorage, persistency, type, baseModelId,
            context => onSuccess(new(type, characterId, NewId(), null, null, context, Stored.ModelSaveState.NewModel)), onError);

    /// <summary>
    /// Keeps the stored id, name and hub id, so ToPersistencyState files the document under the
    /// same key as before. CreateNewModel loads in the same way but takes a new id, which keeps the
    /// base model's entry apart.
    /// </summary>
    public static void CreateExisting(
        IBundleAssetStorage assetStorage, StateStore persistency, CharacterType type, string characterId, Stored.Model modelState,
        Action<ModelEditorModel> onSuccess, Action<Exception> onError) =>
        LoadSerializedModelContext(
            assetStorage, persistency, type, modelState.Id,
            context => onSuccess(new(
                type, characterId, modelState.Id, modelState.Name, modelState.KelvoHubModelId, context,
                Stored.ModelSaveState.Existing)),
            onError);

    /// <summary>
    /// The model type is worked out inside the first function, so that an invalid character type
    /// ends in onError here instead of being thrown.
    /// </summary>
    public static void CreateDefaultModelContext(
        IBundleAssetStorage assetStorage, CharacterType type, Action<Context> onSuccess, Action<Exception> onError) =>
        Callback.Report(
            () => (ModelType: GetModelType(type), Update: new AssetUpdateInfo(assetStorage.AssetCatalog)),
            it => DefaultCharacter.Create(
                assetStorage, it.ModelType,
                model => onSuccess(new Context(RestorationOf(assetStorage), it.Update, model, it.ModelType)), onError),
            onError);

    public static void LoadSerializedModelContext(
        IBundleAssetStorage assetStorage, StateStore persistency, CharacterType type, string modelId,
        Action<Context> onSuccess, Action<Exception> onError)
    {
        // Needed by Migrate as well as by the load, as the migrations choose skin and socks by
        // model type.
        var modelType = GetModelType(type);
        // The inputs are gathered before the load starts, so a model without a stored path ends in
        // onError and no Context is created. The Context and the migrations share one Restoration
        // and one Assets.
        Callback.Report(
            () => (
                Bytes: persistency.ReadSideFile(persistency.GetKelvoFileFullPathForId(modelId)
                    ?? throw new FileNotFoundException($"No file is stored for the model {modelId}.")),
                Restoration: RestorationOf(assetStorage),
                Assets: new AssetUpdateInfo(assetStorage.AssetCatalog),
                Groups: new TransferableUpdateInfo(assetStorage.AssetCatalog)),
            it => Context.CreateWithSerializedAsync(
                it.Restoration, it.Assets, it.Groups, it.Bytes, modelType,
                (model, done, failed) => Migrate(it.Restoration, it.Assets, model, done, failed), onSuccess, onError),
            onError);

        // The order matters, because each step compares the document's version with its own. A
        // document of version 1 goes to 2 and then to 3, and one of version 2 skips the first
        // step. Were MigrateV3 first, it would write 3 and MigrateV2 would then find nothing to
        // do.
        void Migrate(RestorationInfo restoration, AssetUpdateInfo update, Model model, Action done, Action<Exception> failed) =>
            CallbackCombinatorUtil.ExecuteActionsSequentiallyAsync(
                [
                    (next, fail) => MigrateV2(restoration, update, model, modelType, next, fail),
                    (next, fail) => MigrateV3(restoration, update, model, modelType, next, fail),
                ],
                done, failed, failed);
    }

    private static string NewId() => $"{Guid.NewGuid():N}";

    private static RestorationInfo RestorationOf(IAssetStorage storage) => new(storage, GetAsyncResourceRequestOption());
}
