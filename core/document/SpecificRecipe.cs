/*
 * Remembers which shared recipe a document came from and keeps the base model's assets at hand.
 * Only the references and the name override are stored; LoadBaseModel fetches the skeleton, avatar
 * and pose set, either on creation or in RestoreAssets after reading.
 */
using KelvoCore.Common.AssetTypes;
using KelvoCore.Restorable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>The shared recipe that a document was made from, with the assets of its base model.</summary>
public sealed class SpecificRecipe : IProtobufConvertibleObject<Pb.Specifics.SpecificRecipe>
{
    public SharedElementInfo? SharedElementInfo { get; set; }
    public TransferElementInfo? TransferElementInfo { get; set; }
    public Pb.LocalizedString? NameOverride { get; set; }

    // Never saved: after reading, these three are null until RestoreAssets. Copies share them.
    public Types.Skeleton BaseSkeleton { get; set; } = null!;
    public Avatar Avatar { get; set; } = null!;
    public BoneTransformPoseSet BoneTransformPoseSet { get; set; } = null!;

    /// <summary>
    /// UpdateAssets and RestoreAssets need the reference and throw without it; cloning and saving
    /// accept null.
    /// </summary>
    private SharedElementInfo Origin => SharedElementInfo ?? throw new InvalidOperationException("The recipe names no asset.");

    public static SpecificRecipe CreateWithSharedRecipe(
        RestorationInfo restorationInfo, string sharedRecipeId, SharedRecipe sharedRecipe)
    {
        var recipe = new SpecificRecipe { SharedElementInfo = new(sharedRecipeId, sharedRecipe.ResourceName) };
        recipe.LoadBaseModel(restorationInfo, sharedRecipe);
        return recipe;
    }

    /// <summary>
    /// Loads nothing itself. RestoreAssets looks up the id held in the same SharedElementInfo, so
    /// call it afterwards for a changed id to take effect.
    /// </summary>
    public void UpdateAssets(AssetUpdateInfo updateInfo) => Origin.UpdateAssets(updateInfo);

    public void RestoreAssets(RestorationInfo restorationInfo) =>
        LoadBaseModel(
            restorationInfo, restorationInfo.AssetStorage.GetAsset<SharedRecipe, Pb.SharedRecipe>(Origin.SharedElementId));

    public SpecificRecipe CloneSpecificDeep()
    {
        // Copies every reference first; the three parts below are then cloned. A new mutable
        // property needs its own line here, or both recipes will share it.
        var copy = (SpecificRecipe)MemberwiseClone();
        copy.SharedElementInfo = SharedElementInfo?.CloneSpecificDeep();
        copy.TransferElementInfo = TransferElementInfo?.CloneSpecificDeep();
        copy.NameOverride = NameOverride?.Clone();
        return copy;
    }

    public Pb.Specifics.SpecificRecipe ToProtobuf() => new()
    {
        SharedElementInfo = SharedElementInfo.ToOptionalProtobuf(),
        TransferElementInfo = TransferElementInfo.ToOptionalProtobuf(),
        NameOverride = NameOverride.ToOptionalProtobuf(),
    };

    /// <summary>
    /// Each wrapper message goes through Required, but its content may be absent, which leaves the
    /// property null.
    /// </summary>
    public void FromProtobuf(Pb.Specifics.SpecificRecipe serialized)
    {
        SharedElementInfo = Required(serialized.SharedElementInfo, "SpecificRecipe.shared_element_info").ToOptionalObject();
        TransferElementInfo = Required(serialized.TransferElementInfo, "SpecificRecipe.transfer_element_info").ToOptionalObject();
        NameOverride = Required(serialized.NameOverride, "SpecificRecipe.name_override").Body;
    }

    /// <summary>
    /// Follows the ids from recipe to base model definition, and from there to the three assets.
    /// They are assigned one by one, so if a later lookup throws, the earlier ones have already
    /// been replaced.
    /// </summary>
    private void LoadBaseModel(RestorationInfo restorationInfo, SharedRecipe sharedRecipe)
    {
        var storage = restorationInfo.AssetStorage;
        var definition = storage.GetAsset<BaseModelDefinition, Pb.BaseModelDefinition>(sharedRecipe.BaseModelDefinitionId);
        BaseSkeleton = storage.GetAsset<SkeletonAsset, Pb.SkeletonAsset>(definition.SkeletonId).Skeleton;
        Avatar = storage.GetAsset<Avatar, Pb.Avatar>(definition.AvatarId);
        BoneTransformPoseSet = storage.GetAsset<BoneTransformPoseSet, Pb.BoneTransformPoseSet>(definition.BoneTransformPoseSetId);
    }
}
