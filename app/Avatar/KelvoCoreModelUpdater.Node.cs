/*
 * Carries bindable values to the scene component and the component's signals back. A property's
 * change callback pushes it to Body and does nothing while there is no body; Initialize then
 * pushes all the values, so they may be set in any order beforehand. The signal objects belong to
 * the node and are lent to the component, so listeners can be added before it exists.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;
using KelvoCore.Common.ScriptableObjects;
using KelvoCore.Editing;
using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.View.KelvoCoreModelUpdater>;

namespace Kelvo.View;

/// <summary>Puts a <see cref="Kelvo.KelvoCoreModelUpdater"/> on an element and feeds it from bindable properties.</summary>
public sealed class KelvoCoreModelUpdater : ComponentNode<Kelvo.KelvoCoreModelUpdater>
{
    /// <summary>
    /// A change here or in the shader library runs Setup with both current values, which discards
    /// the avatar on show. If the context is set first and the library second, the first call shows
    /// nothing and the second one starts the character.
    /// </summary>
    public static readonly BindableProperty<Context?> KelvoCoreContextProperty =
        Declare<Context?>(nameof(KelvoCoreContext), null, node => node.SetupUpdater());
    public static readonly BindableProperty<ShaderLibrary?> KelvoCoreShaderLibraryProperty =
        Declare<ShaderLibrary?>(nameof(KelvoCoreShaderLibrary), null, node => node.SetupUpdater());
    /// <summary>
    /// A change neither restarts the character nor asks for a pass; the component stores the
    /// controller, and a pass fetches it through a callback.
    /// </summary>
    public static readonly BindableProperty<AnimatorController?> ModelAnimatorControllerProperty =
        Declare<AnimatorController?>(nameof(ModelAnimatorController), null, node => node.SetAnimatorController());
    public static readonly BindableProperty<string> ModelOriginTransformNameProperty =
        Declare(nameof(ModelOriginTransformName), "ModelOrigin", node => node.SetModelOriginTransformProperty());
    public static readonly BindableProperty<Vector3> PositionProperty =
        Declare(nameof(Position), Vector3.Zero, node => node.SetModelOriginTransformProperty());
    public static readonly BindableProperty<Quaternion> RotationProperty =
        Declare(nameof(Rotation), Quaternion.Identity, node => node.SetModelOriginTransformProperty());
    public static readonly BindableProperty<Vector3> ScaleProperty =
        Declare(nameof(Scale), Vector3.One, node => node.SetModelOriginTransformProperty());
    public static readonly BindableProperty<IReadOnlyCollection<string>?> BoneIdsToObserveProperty =
        Declare<IReadOnlyCollection<string>?>(nameof(BoneIdsToObserve), [], node => node.SetBoneIdsToObserve());

    public Context? KelvoCoreContext
    {
        get => GetValue(KelvoCoreContextProperty);
        set => SetValue(KelvoCoreContextProperty, value);
    }

    public ShaderLibrary? KelvoCoreShaderLibrary
    {
        get => GetValue(KelvoCoreShaderLibraryProperty);
        set => SetValue(KelvoCoreShaderLibraryProperty, value);
    }

    public AnimatorController? ModelAnimatorController
    {
        get => GetValue(ModelAnimatorControllerProperty);
        set => SetValue(ModelAnimatorControllerProperty, value);
    }

    public string ModelOriginTransformName
    {
        get => GetValue(ModelOriginTransformNameProperty);
        set => SetValue(ModelOriginTransformNameProperty, value);
    }

    public Vector3 Position { get => GetValue(PositionProperty); set => SetValue(PositionProperty, value); }
    public Quaternion Rotation { get => GetValue(RotationProperty); set => SetValue(RotationProperty, value); }
    public Vector3 Scale { get => GetValue(ScaleProperty); set => SetValue(ScaleProperty, value); }

    public IReadOnlyCollection<string>? BoneIdsToObserve
    {
        get => GetValue(BoneIdsToObserveProperty);
        set => SetValue(BoneIdsToObserveProperty, value);
    }

    public Signal<SkeletonUpdateEventArgs> OnUpdateSkeleton { get; } = new();
    public Signal OnCreateModel { get; } = new();
    public Signal<Exception> OnCreateModelFailed { get; } = new();
    public Signal OnModelUpdateStatusUpdate { get; } = new();

    public SceneObject? ModelOrigin => Body?.ModelOrigin;

    /// <summary>
    /// False without a body, since the pattern does not match null.
    /// </summary>
    public bool IsUpdatingModel => Body is { IsUpdatingModel: true };

    public void AnimatorTrigger(string triggerName)
    {
        // Covers only a missing body; a component without an avatar logs its own warning. The
        // trigger is lost either way, not queued until the model stands.
        if (Body is null)
            Log.Warning($"Animation trigger '{triggerName}' triggered. However KelvoCoreModelUpdater is not initialized");

        Body?.AnimatorTrigger(triggerName);
    }

    public void AnimatorSetBool(string propertyName, bool value)
    {
        // The value is not kept, so one set too early has to be set again after OnCreateModel.
        if (Body is null)
            Log.Warning($"Animation property '{propertyName}' set. However KelvoCoreModelUpdater is not initialized");

        Body?.AnimatorSetBool(propertyName, value);
    }

    protected override void Initialize()
    {
        base.Initialize();
        SetupUpdater();
        SetAnimatorController();
        SetModelOriginTransformProperty();
        var body = Body!;
        // Replacing the signals after Setup loses no news, as Setup only marks the context for an
        // update, and the first pass starts in a later Update of the component.
        body.OnUpdateSkeleton = OnUpdateSkeleton;
        body.OnCreateModel = OnCreateModel;
        body.OnCreateModelFailed = OnCreateModelFailed;
        body.OnModelUpdateStatusUpdate = OnModelUpdateStatusUpdate;
    }

    private void SetupUpdater() => Body?.Setup(KelvoCoreContext, KelvoCoreShaderLibrary);

    private void SetAnimatorController() => Body?.SetAnimatorController(ModelAnimatorController);

    private void SetModelOriginTransformProperty()
    {
        if (Body is not { } body)
            return;

        body.Position = Position;
        body.Rotation = Rotation;
        body.Scale = Scale;
        body.ModelOriginTransformName = ModelOriginTransformName;
        // Initialize relies on this call to hand over the bones, as it does not do so itself. It
        // also means that a mere change of position copies the bone ids again.
        SetBoneIdsToObserve();
    }

    /// <summary>
    /// A fresh set each time, so the component does not share a collection with the caller; null
    /// becomes an empty set.
    /// </summary>
    private void SetBoneIdsToObserve() => Body?.BoneIdsToObserve = [.. BoneIdsToObserve ?? []];
}
