/*
 * Raises a loaded document to format 3 by replacing preset groups in it. Each public method makes
 * a Migration for its target version and asks Begin whether there is work; if so, it looks up the
 * group ids, reloads the groups and ends with Complete, which writes the version. The methods run
 * in ascending order, each reading the version that the one before it left. Every path ends in
 * onSuccess or onError, on which the caller's sequence depends.
 */
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Restorable;
using Model = KelvoCore.Common.SpecificTypes.Model;

namespace Kelvo.Main.ModelEditor;

// Bringing stored documents of older formats up to date, in place. One that fails keeps its version.
public sealed partial class ModelEditorModel
{
    private const string FemaleSkinType = "TransferableType.F00.Skin", MaleSkinType = "TransferableType.M00.Skin";

    /// <summary>Format 2 has the skin as a preset group.</summary>
    public static void MigrateV2(
        RestorationInfo restorationInfo, AssetUpdateInfo assetUpdateInfo, Model model, string modelType,
        Action onSuccess, Action<Exception> onError)
    {
        var migration = new Migration(2, restorationInfo, assetUpdateInfo, model, onSuccess, onError);
        if (migration.Begin())
        {
            // Begin has reported success when it returns false, so work may start only inside this
            // branch; otherwise onSuccess would run twice.
            Callback.Report(
                () => migration.IdOf(SkinName(modelType)),
                skin => migration.Reload(skin, [FemaleSkinType], migration.Complete), onError);
        }
    }

    /// <summary>Format 3 has a new skin, and the uniform socks must be put on again over it.</summary>
    public static void MigrateV3(
        RestorationInfo restorationInfo, AssetUpdateInfo assetUpdateInfo, Model model, string modelType,
        Action onSuccess, Action<Exception> onError)
    {
        var migration = new Migration(3, restorationInfo, assetUpdateInfo, model, onSuccess, onError);
        if (migration.Begin())
            Callback.Report(() => (migration.IdOf(SkinName(modelType)), migration.IdOf(SocksName(modelType))), Reload, onError);

        // Both ids are known before anything is replaced, so a failed lookup of the socks leaves
        // the skin as it was.
        void Reload((string Skin, string Socks) ids)
        {
            // Checked before the skin is replaced, so the answer describes the document as it came
            // into this step.
            var wearsSocks = model.TransferableGroups.Values.Any(group => group.Header.ResourceName == SocksName(modelType));
            Log.Information($"wearingUniformSocks: {wearsSocks}");
            // Complete comes last in either chain. If the socks fail after the skin has loaded,
            // the version stays below 3 and the step is not marked as done.
            migration.Reload(
                ids.Skin, [FemaleSkinType, MaleSkinType],
                wearsSocks ? () => migration.Reload(ids.Socks, [], migration.Complete) : migration.Complete);
        }
    }

    /// <summary>
    /// Also guards SocksName, which takes any type other than F00 as M00: MigrateV3 builds the skin
    /// name first, so an unknown type throws before the socks are looked up.
    /// </summary>
    private static string SkinName(string modelType) => modelType is "F00" or "M00"
        ? $"orvane/KelvoMobile/Skin/{modelType}/Default/{TransferableGroupType.Of(modelType, "Level0.Skin")}.transferablegroup"
        : throw new InvalidOperationException($"Unknown modelType: {modelType}");

    private static string SocksName(string modelType) =>
        $"orvane/KelvoMobile/Overlay/Socks/{modelType}/{(modelType == "F00" ? 100 : 101)}/"
        + $"{TransferableGroupType.Of(modelType, "Level1.Socks")}.transferablegroup";

    private sealed class Migration(
        int version, RestorationInfo restoration, AssetUpdateInfo update, Model model,
        Action onSuccess, Action<Exception> onError)
    {
        /// <summary>Tells whether there is work to do; if not, success has been reported.</summary>
        public bool Begin()
        {
            // A version equal to or above the target is skipped: for target 3, version 2 is
            // migrated and version 3 is left alone.
            var isNeeded = model.Header.SpecificFormatVersion < version;
            Log.Information($"{(isNeeded ? "Execute" : "Skip")} MigrateV{version}");
            if (!isNeeded)
                onSuccess();

            return isNeeded;
        }

        public string IdOf(string resourceName) =>
            restoration.AssetStorage.AssetCatalog.GetTransferableGroupByName(resourceName).id;

        /// <summary>
        /// Runs next only on success; a failure goes straight to onError and so never reaches
        /// Complete. Bone parameters and colours are preserved, so that the user's adjustments
        /// outlast the exchange.
        /// </summary>
        public void Reload(string groupId, string[] removingTypes, Action next) => model.LoadAndReplaceTransferableGroupAsync(
            restoration, update, groupId, removingTypes, [], preserveBoneTransformParameter: true, preserveColor: true,
            _ => next(), onError);

        public void Complete()
        {
            // Must be written before onSuccess, since that may start the next migration, whose
            // Begin reads it.
            model.Header.SpecificFormatVersion = version;
            onSuccess();
        }
    }
}
