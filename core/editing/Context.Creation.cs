using Kelvo.Engine;
using KelvoCore.Common;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Restorable;
using Model = KelvoCore.Common.SpecificTypes.Model;

namespace KelvoCore.Editing;

// Making a context: for a new character, or for a stored one that is brought up to the current catalogue.
public sealed partial class Context
{
    /// <summary>Brings a decoded document to the current format, in place, and then calls one of the callbacks.</summary>
    public delegate void MigrationDelegate(Model model, Action onSuccess, Action<Exception> onError);

    public static Context CreateWithSharedRecipeId(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, string sharedRecipeId, string modelType)
    {
        var ids = new ReproductiveRandomIdGenerator(Guid.NewGuid());
        var model = Model.CreateWithSharedRecipeId(restorationInfo, ids, sharedRecipeId);
        return new Context(restorationInfo, updateInfo, model, modelType);
    }

    /// <summary>Opens a stored document. If a preset cannot be refreshed, that is logged and it opens as it was stored.</summary>
    public static void CreateWithSerializedAsync(
        RestorationInfo restorationInfo, AssetUpdateInfo assetUpdateInfo, TransferableUpdateInfo transferableUpdateInfo,
        byte[] serialized, string modelType, MigrationDelegate migration, Action<Context> onSuccess, Action<Exception> onError)
    {
        Callback.Report(Decode, Refresh, onError);

        Model Decode() => BinarySerializationUtil.ConvertBytesToObject<Model, Pb.Specifics.Model>(serialized);

        void Refresh(Model model) => CatchUntilAnswered(
            (done, failed) =>
                model.UpdateTransferablesAsync(restorationInfo, assetUpdateInfo, transferableUpdateInfo, done, failed),
            () => Migrate(model),
            error =>
            {
                Log.Exception(error);
                Callback.Report(Decode, Migrate, onError);
            });

        void Migrate(Model model) =>
            MigrateAndCreateWithModelAsync(restorationInfo, assetUpdateInfo, model, modelType, migration, onSuccess, onError);
    }

    public static void MigrateAndCreateWithModelAsync(
        RestorationInfo restorationInfo, AssetUpdateInfo assetUpdateInfo, Model model, string modelType,
        MigrationDelegate migration, Action<Context> onSuccess, Action<Exception> onError) =>
        CatchUntilAnswered(
            (done, failed) => migration(model, done, failed),
            () => CreateWithModelAsync(restorationInfo, assetUpdateInfo, model, modelType, onSuccess, onError),
            onError);

    public static void CreateWithModelAsync(
        RestorationInfo restorationInfo, AssetUpdateInfo assetUpdateInfo, Model model, string modelType,
        Action<Context> onSuccess, Action<Exception> onError) =>
        Callback.Report(
            () =>
            {
                model.UpdateAssets(assetUpdateInfo);
                model.RestoreAssets(restorationInfo);
                return new Context(restorationInfo, assetUpdateInfo, model, modelType);
            },
            onSuccess,
            onError);

    /// <summary>Starts work that may throw instead of answering; what is thrown after its answer is not its failure.</summary>
    private static void CatchUntilAnswered(Action<Action, Action<Exception>> start, Action onSuccess, Action<Exception> onError)
    {
        var hasAnswered = false;
        try
        {
            start(() => Answer(onSuccess), error => Answer(() => onError(error)));
        }
        catch (Exception exception) when (!hasAnswered)
        {
            onError(exception);
        }

        void Answer(Action answer)
        {
            hasAnswered = true;
            answer();
        }
    }
}
