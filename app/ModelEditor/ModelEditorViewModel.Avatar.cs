using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using KelvoCore.Common.TransferableTypes;
using Transform = KelvoCore.Common.Types.Transform;

namespace Kelvo.Main.ModelEditor;

// The shown avatar: its skeleton, its animations, its thumbnails and its VRM file.
public sealed partial class ModelEditorViewModel
{
    private readonly Dictionary<string, Transform> skeleton = [];
    private readonly Dictionary<HumanBone, Transform> humanoidSkeleton = [];
    private bool isSkeletonSetup, isShapeChanged;
    private string? stackedAnimationTrigger;
    private byte[]? vrm;

    /// <summary>Grows with each <see cref="ClearVrm"/>, so that an export can tell whether it shows an older character.</summary>
    private int vrmGeneration;

    public IReadOnlyCollection<string> BoneIdsToObserve { get; } = [];

    /// <summary>Where the observed bones were last reported.</summary>
    public IReadOnlyDictionary<string, Transform> ReferenceSkeleton => skeleton;

    /// <summary>Where the human bones were last reported.</summary>
    public IReadOnlyDictionary<HumanBone, Transform> ReferenceHumanoidSkeleton => humanoidSkeleton;

    /// <summary>The first report also frames the whole character.</summary>
    public void UpdateSkeleton(SkeletonUpdateEventArgs args)
    {
        Copy(args.Skeleton, skeleton);
        Copy(args.HumanoidSkeleton, humanoidSkeleton);
        if (isSkeletonSetup)
        {
            KeepInView();
            return;
        }

        isSkeletonSetup = true;
        MoveCameraToShowWholeBody(immediately: true);
    }

    public void MoveCameraToShowWholeBody(bool immediately)
    {
        if (isSkeletonSetup)
            CameraSetupUtil.SetupCameraForHome(Main.Camera, skeleton, humanoidSkeleton, immediately);
    }

    public void TriggerInitialAnimation()
    {
        Main.SetRaiseHandAnimation(false);
        Main.CurrentModelTransform?.AnimatorTrigger(initialAnimationTrigger);
    }

    /// <summary>Has the character look at new clothes of that group type, once they are shown.</summary>
    public void TriggerPresetSelectionAnimation(string type)
    {
        if (!Context.IsEditing)
            return;

        stackedAnimationTrigger = TransferableGroupType.SlotOf(type) switch
        {
            "Level1.Tops" or "Level1.Onepiece" or "Level0.ClothingSet" => "TriggerTops",
            "Level1.Bottoms" => "TriggerBottoms",
            "Level1.Shoes" => "TriggerShoes",
            _ => stackedAnimationTrigger,
        };
    }

    /// <summary>
    /// The first export is kept, whatever is edited, until <see cref="ClearVrm"/>. One that a closing window stops has not
    /// failed, so neither callback runs.
    /// </summary>
    public void GetVrm(Action<byte[]> onSuccess, Action<Exception> onError)
    {
        if (vrm is not null)
        {
            onSuccess(vrm);
            return;
        }

        if (Main is not { VrmCreator: { } creator, User: { } user })
        {
            onError(new InvalidOperationException("A VRM file needs the root view and a user who is logged in."));
            return;
        }

        var generation = vrmGeneration;
        creator.CreateVRMAsync(model, Resources.KelvoCoreShaderLibrary, user.Name, user.OrvaneUserId ?? "", bytes =>
        {
            if (generation == vrmGeneration)
                vrm = bytes;

            onSuccess(bytes);
        }, error =>
        {
            if (!FrameLoop.IsEnding)
                onError(error);
        });
    }

    public void ClearVrm()
    {
        vrm = null;
        vrmGeneration++;
    }

    /// <summary>
    /// Adds four JPEG files of the shown avatar, by model or character id. What cannot be taken, as while the avatar is
    /// hidden, is left out, so that the stored picture stays; a failure is only logged.
    /// </summary>
    /// <param name="camera">One that sees nothing but the layer <see cref="ThumbnailModel.LayerName"/>.</param>
    public void TakeThumbnail(
        Camera camera, SceneObject? modelOrigin,
        IDictionary<string, byte[]> modelThumbnailDataToSave, IDictionary<string, byte[]> characterThumbnailDataToSave,
        IDictionary<string, byte[]> fullbodyThumbnailDataToSave, IDictionary<string, byte[]> portraitThumbnailDataToSave)
    {
        if (modelOrigin.OrNull() is not { IsActiveInHierarchy: true } origin
            || !humanoidSkeleton.TryGetValue(HumanBone.Hips, out var hips)
            || !humanoidSkeleton.TryGetValue(HumanBone.Head, out var head))
            return;

        Callback.Run(() =>
        {
            using var sitter = new ThumbnailModel(camera, hips.Position, head.Position);
            sitter.Setup(origin, Context.ModelType == "F00"
                ? Resources.KelvoCoreF00ThumbnailAnimatorController
                : Resources.KelvoCoreM00ThumbnailAnimatorController);
            modelThumbnailDataToSave[model.ModelId] = sitter.TakeLongShot(600, 800);
            if (model.CharacterId is { } characterId)
                characterThumbnailDataToSave[characterId] = sitter.TakeCloseUp(600, 600);

            fullbodyThumbnailDataToSave[model.ModelId] = sitter.TakeLongShot(1200, 1600);
            portraitThumbnailDataToSave[model.ModelId] = sitter.TakeCloseUp(1200, 1600);
        });
    }

    /// <summary>
    /// Frames what the screen shows again when the body has changed, once its slider has been let go: the open tab's part, or on
    /// Home the whole body. A camera that the user has moved stays where it is.
    /// </summary>
    private void KeepInView()
    {
        if (!isShapeChanged || Context.NeedsUpdate || Fingers.All.Count > 0)
            return;

        isShapeChanged = false;
        if (Main.Camera.IsMovedByHand)
            return;

        if (Main.ModeIsHome)
            MoveCameraToShowWholeBody(immediately: false);
        else
            SelectedCategory?.Parent?.FirstChild?.CameraSetupDelegate?.Invoke(
                Main.Camera, skeleton, humanoidSkeleton, immediately: false);
    }

    /// <summary>A report comes in every frame in which the character moves, so the maps are used again.</summary>
    private static void Copy<TKey>(IReadOnlyDictionary<TKey, Transform> from, Dictionary<TKey, Transform> to) where TKey : notnull
    {
        to.Clear();

        // Walking through the interface would allocate an enumerator.
        foreach (var (bone, placement) in from as Dictionary<TKey, Transform> ?? new(from))
            to[bone] = placement;
    }
}
