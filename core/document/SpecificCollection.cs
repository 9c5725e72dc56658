/*
 * Holds the content of a document or preset in five parts and passes cloning, saving and reading
 * on to each of them. Asset updates and restoring reach only some parts. GetParameter reads a
 * slider's weight from Global and a picker's colour from Common. A Transferable owns one
 * collection and forwards its own calls to it.
 */
using Kelvo.Engine;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Editing;
using KelvoCore.Restorable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>All elements of a document or of one preset. Ids refer to elements of the same collection.</summary>
public sealed class SpecificCollection : IProtobufConvertibleObject<Pb.Specifics.SpecificCollection>
{
    public TransferElementInfo? TransferElementInfo { get; set; }
    public Common Common { get; set; } = null!;
    public Base Base { get; set; } = null!;
    public Addition Addition { get; set; } = null!;
    public Global Global { get; set; } = null!;
    public Blob Blob { get; set; } = null!;

    /// <summary>
    /// The parts are null after a bare new, so start from here or call FromProtobuf before using
    /// them.
    /// </summary>
    public static SpecificCollection CreateEmpty() =>
        new() { Common = new(), Base = new(), Addition = Addition.CreateEmpty(), Global = new(), Blob = new() };

    /// <summary>
    /// Base and Global are built against the same Common, so that has to exist first and must not
    /// be replaced between the two calls.
    /// </summary>
    public static SpecificCollection CreateBaseWithSharedRecipe(
        RestorationInfo restorationInfo, ReproductiveRandomIdGenerator reproductiveRandomIdGenerator,
        AssetTypes.SharedRecipe sharedRecipe)
    {
        var created = CreateEmpty();
        created.Base = Base.CreateWithSharedRecipe(restorationInfo, created.Common, reproductiveRandomIdGenerator, sharedRecipe);
        created.Global =
            Global.CreateWithSharedRecipe(restorationInfo, created.Common, reproductiveRandomIdGenerator, sharedRecipe);
        return created;
    }

    /// <summary>
    /// Addition and Blob take no part in this.
    /// </summary>
    public void UpdateAssets(AssetUpdateInfo updateInfo)
    {
        Base.UpdateAssets(updateInfo);
        Common.UpdateAssets(updateInfo);
        Global.UpdateAssets(updateInfo);
    }

    /// <summary>
    /// Restores Base and Common only; Global is updated above but not restored here.
    /// </summary>
    public void RestoreAssets(RestorationInfo restorationInfo)
    {
        Base.RestoreAssets(restorationInfo);
        Common.RestoreAssets(restorationInfo);
    }

    /// <summary>The value behind an editable element; zero, with a warning, where this collection lacks it.</summary>
    public TransferableGroupParameterInfo GetParameter(TransferableGroupEditableElement element) => element.Type switch
    {
        TransferableGroupEditableElementType.BoneTransform => TransferableGroupParameterInfo.CreateBoneTransform(
            element, FindOrWarn(Global.BoneTransformParameters, element.BoneTransformElement.Key)),
        TransferableGroupEditableElementType.Color => TransferableGroupParameterInfo.CreateColor(
            element, FindOrWarn(Common.Colors, element.ColorElement.ColorId)?.Value ?? default),
        _ => throw new InvalidOperationException(),
    };

    /// <summary>
    /// The five parts are cloned deeply, while TransferElementInfo is handed over as it is.
    /// </summary>
    public SpecificCollection CloneSpecificDeep() => new()
    {
        TransferElementInfo = TransferElementInfo,
        Common = Common.CloneSpecificDeep(),
        Base = Base.CloneSpecificDeep(),
        Addition = Addition.CloneSpecificDeep(),
        Global = Global.CloneSpecificDeep(),
        Blob = Blob.CloneSpecificDeep(),
    };

    public Pb.Specifics.SpecificCollection ToProtobuf() => new()
    {
        TransferElementInfo = TransferElementInfo.ToOptionalProtobuf(),
        Common = Common.ToProtobuf(),
        Base = Base.ToProtobuf(),
        Addition = Addition.ToProtobuf(),
        Global = Global.ToProtobuf(),
        Blob = Blob.ToProtobuf(),
    };

    /// <summary>
    /// For content stored without a version of its own: it is read as the current schema version.
    /// Transferable calls the longer overload with the version from its header.
    /// </summary>
    public void FromProtobuf(Pb.Specifics.SpecificCollection serialized) =>
        FromProtobuf(serialized, DocumentFormat.SchemaVersion, "");

    /// <summary>
    /// The version and model type matter only to Global, which is why it is created and read in two
    /// steps while the other parts go through From.
    /// </summary>
    public void FromProtobuf(Pb.Specifics.SpecificCollection serialized, int schemaVersion, string modelType)
    {
        TransferElementInfo = Required(serialized.TransferElementInfo, "SpecificCollection.transfer_element_info")
            .ToOptionalObject();
        Common = new Common().From(serialized.Common, "SpecificCollection.common");
        Base = new Base().From(serialized.Base, "SpecificCollection.base");
        Addition = new Addition().From(serialized.Addition, "SpecificCollection.addition");
        Global = new Global();
        Global.FromProtobuf(Required(serialized.Global, "SpecificCollection.global"), schemaVersion, modelType);
        Blob = new Blob().From(serialized.Blob, "SpecificCollection.blob");
    }

    /// <summary>
    /// A missing key is logged, not thrown, and gives default(T): 0 for a pose weight, null for a
    /// colour entry, which GetParameter turns into the default Color.
    /// </summary>
    private static T? FindOrWarn<T>(IReadOnlyDictionary<string, T> values, string key)
    {
        if (!values.TryGetValue(key, out var value))
            Log.Warning($"Parameter does not exist: {key}");

        return value;
    }
}
