using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Restorable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>One character: everything that describes it and nothing that is derived from it.</summary>
/// <remarks>
/// A document that was read from a file is usable after <see cref="UpdateTransferablesAsync"/>, the app's migrations,
/// <see cref="UpdateAssets"/> and <see cref="RestoreAssets"/>, in that order. A new one is usable at once.
/// </remarks>
public sealed partial class Model : IProtobufConvertibleObject<Pb.Specifics.Model>
{
    public SpecificHeader Header { get; set; } = null!;
    public SpecificRecipe Recipe { get; set; } = null!;
    public SpecificCollection BaseCollection { get; set; } = null!;

    /// <summary>The presets worn, by id. Their order shows: a later one's pose weights and blend shapes win.</summary>
    public OrderedDictionary<string, Transferable> Transferables { get; set; } = null!;

    public OrderedDictionary<string, TransferableGroup> TransferableGroups { get; set; } = null!;
    public AppState AppState { get; set; } = null!;

    /// <summary>A document that wears no presets; the same generator key and recipe give the same ids.</summary>
    public static Model CreateWithSharedRecipeId(
        RestorationInfo restorationInfo, ReproductiveRandomIdGenerator reproductiveRandomIdGenerator, string sharedRecipeId)
    {
        var sharedRecipe = restorationInfo.AssetStorage.GetAsset<AssetTypes.SharedRecipe, Pb.SharedRecipe>(sharedRecipeId);
        return new Model
        {
            Header = SpecificHeader.CreateNew(reproductiveRandomIdGenerator),
            Recipe = SpecificRecipe.CreateWithSharedRecipe(restorationInfo, sharedRecipeId, sharedRecipe),
            BaseCollection =
                SpecificCollection.CreateBaseWithSharedRecipe(restorationInfo, reproductiveRandomIdGenerator, sharedRecipe),
            Transferables = [],
            TransferableGroups = [],
            AppState = new AppState(),
        };
    }

    /// <summary>Points every asset id at the current catalogue, by resource name.</summary>
    public void UpdateAssets(AssetUpdateInfo updateInfo)
    {
        Recipe.UpdateAssets(updateInfo);
        BaseCollection.UpdateAssets(updateInfo);
        foreach (var transferable in Transferables.Values)
            transferable.UpdateAssets(updateInfo);
    }

    /// <summary>Loads the asset objects that the document refers to but does not store.</summary>
    public void RestoreAssets(RestorationInfo restorationInfo)
    {
        Recipe.RestoreAssets(restorationInfo);
        BaseCollection.RestoreAssets(restorationInfo);
        foreach (var transferable in Transferables.Values)
            transferable.RestoreAssets(restorationInfo);
    }

    /// <summary>Copies everything that can be edited; assets, element infos and preset headers are shared.</summary>
    public Model CloneSpecificDeep() => new()
    {
        Header = Header.CloneSpecificDeep(),
        Recipe = Recipe.CloneSpecificDeep(),
        BaseCollection = BaseCollection.CloneSpecificDeep(),
        Transferables = Transferables.MapValues(transferable => transferable.CloneSpecificDeep()),
        TransferableGroups = TransferableGroups.MapValues(group => group.CloneSpecificDeep()),
        AppState = AppState.CloneSpecificDeep(),
    };

    public Pb.Specifics.Model ToProtobuf() => new()
    {
        Header = Header.ToProtobuf(),
        Recipe = Recipe.ToProtobuf(),
        BaseCollection = BaseCollection.ToProtobuf(),
        Transferables = { Transferables.Select(worn => worn.Value.ToProtobuf(worn.Key)) },
        TransferableGroups = { TransferableGroups.Select(worn => worn.Value.ToProtobuf(worn.Key)) },
        AppState = AppState.ToProtobuf(),
    };

    public void FromProtobuf(Pb.Specifics.Model serialized)
    {
        Header = new SpecificHeader().From(serialized.Header, "Model.header");
        Recipe = new SpecificRecipe().From(serialized.Recipe, "Model.recipe");
        BaseCollection = new SpecificCollection();
        BaseCollection.FromProtobuf(
            Required(serialized.BaseCollection, "Model.base_collection"),
            serialized.Header.SchemaVersion,
            DocumentFormat.ModelTypeOf(Header.ResourceName));
        Transferables = ReadPresets<Transferable, Pb.Transferables.Transferable>(serialized.Transferables);
        TransferableGroups = ReadPresets<TransferableGroup, Pb.Transferables.TransferableGroup>(serialized.TransferableGroups);
        AppState = new AppState();
    }

    private static OrderedDictionary<string, T> ReadPresets<T, P>(IEnumerable<P> serialized)
        where T : IPreset, IProtobufConvertibleTransferable<P>, new()
    {
        var presets = new OrderedDictionary<string, T>();
        foreach (var message in serialized)
        {
            var preset = new T();
            preset.FromProtobuf(message);
            presets.Add(preset.Header.Id, preset);
        }

        return presets;
    }
}
