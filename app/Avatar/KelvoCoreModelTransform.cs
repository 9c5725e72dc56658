/*
 * Gives pages one element for a character by wrapping a KelvoCoreModelUpdater node. Values go
 * down: each settable property is bound to the node's property of the same name, whose change
 * callback passes it to the component. News comes up through signals, and the handlers here copy
 * the node's state into read-only properties before they raise this element's own signals.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;
using KelvoCore.Common.ScriptableObjects;
using KelvoCore.Editing;
using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.View.KelvoCoreModelTransform>;

namespace Kelvo.View;

/// <summary>
/// The element that shows a character, while it is active and has both an editing context and a shader library.
/// </summary>
public sealed class KelvoCoreModelTransform : Element
{
    /// <summary>
    /// The keys stay private, so code outside can read the two properties but not set them.
    /// </summary>
    private static readonly BindablePropertyKey<SceneObject?> ModelOriginKey = DeclareReadOnly<SceneObject?>(nameof(ModelOrigin));
    private static readonly BindablePropertyKey<bool> IsUpdatingModelKey = DeclareReadOnly<bool>(nameof(IsUpdatingModel));

    /// <summary>
    /// Static initialisers run in textual order, so the keys must be declared above the properties
    /// taken from them.
    /// </summary>
    public static readonly BindableProperty<SceneObject?> ModelOriginProperty = ModelOriginKey.Property;
    public static readonly BindableProperty<bool> IsUpdatingModelProperty = IsUpdatingModelKey.Property;
    /// <summary>
    /// A new value makes the component start over: it disposes the avatar on show and makes another
    /// if it is active and has both context and library.
    /// </summary>
    public static readonly BindableProperty<Context?> KelvoCoreContextProperty =
        Declare<Context?>(nameof(KelvoCoreContext), null);
    public static readonly BindableProperty<ShaderLibrary?> KelvoCoreShaderLibraryProperty =
        Declare<ShaderLibrary?>(nameof(KelvoCoreShaderLibrary), null);
    public static readonly BindableProperty<AnimatorController?> ModelAnimatorControllerProperty =
        Declare<AnimatorController?>(nameof(ModelAnimatorController), null);
    public static readonly BindableProperty<string> ModelOriginTransformNameProperty =
        Declare(nameof(ModelOriginTransformName), "ModelOrigin");
    /// <summary>
    /// Position, rotation, scale and origin name reach the scene object in the component's next
    /// Update with an avatar, not at the moment they are set.
    /// </summary>
    public static readonly BindableProperty<Vector3> PositionProperty = Declare(nameof(Position), Vector3.Zero);
    public static readonly BindableProperty<Quaternion> RotationProperty = Declare(nameof(Rotation), Quaternion.Identity);
    public static readonly BindableProperty<Vector3> ScaleProperty = Declare(nameof(Scale), Vector3.One);
    /// <summary>
    /// Null counts as no extra bones. The node copies the collection into a set, so to observe
    /// another bone, assign a new collection rather than change the old one.
    /// </summary>
    public static readonly BindableProperty<IReadOnlyCollection<string>?> BoneIdsToObserveProperty =
        Declare<IReadOnlyCollection<string>?>(nameof(BoneIdsToObserve), []);

    private readonly KelvoCoreModelUpdater updater;

    /// <summary>
    /// In OnUpdateSkeleton the left side is the node's signal and the right one this element's,
    /// added as a listener, so that news passes straight through. The other two need handlers
    /// because state has to be copied first. Property initialisers run before this body, so the
    /// signals already exist.
    /// </summary>
    public KelvoCoreModelTransform() => Build(updater = new KelvoCoreModelUpdater
    {
        [KelvoCoreModelUpdater.KelvoCoreContextProperty] = Bind(this, page => page.KelvoCoreContext),
        [KelvoCoreModelUpdater.KelvoCoreShaderLibraryProperty] = Bind(this, page => page.KelvoCoreShaderLibrary),
        [KelvoCoreModelUpdater.ModelAnimatorControllerProperty] = Bind(this, page => page.ModelAnimatorController),
        [KelvoCoreModelUpdater.ModelOriginTransformNameProperty] = Bind(this, page => page.ModelOriginTransformName),
        [KelvoCoreModelUpdater.PositionProperty] = Bind(this, page => page.Position),
        [KelvoCoreModelUpdater.RotationProperty] = Bind(this, page => page.Rotation),
        [KelvoCoreModelUpdater.ScaleProperty] = Bind(this, page => page.Scale),
        [KelvoCoreModelUpdater.BoneIdsToObserveProperty] = Bind(this, page => page.BoneIdsToObserve),
        OnUpdateSkeleton = { OnUpdateSkeleton },
        OnCreateModel = { OnCreateModelHandler },
        OnModelUpdateStatusUpdate = { OnModelUpdateStatusUpdateHandler },
    });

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
    /// <summary>
    /// The node's own signal, handed out directly because no property here changes with a failure.
    /// </summary>
    public Signal<Exception> OnCreateModelFailed => updater.OnCreateModelFailed;
    public Signal OnModelUpdateStatusUpdate { get; } = new();

    /// <summary>The object below which the avatar stands; null until the first one has been built.</summary>
    public SceneObject? ModelOrigin => GetValue(ModelOriginProperty).OrNull();

    public bool IsUpdatingModel => GetValue(IsUpdatingModelProperty);

    /// <summary>
    /// Passed on at once and not remembered: without a component or an avatar the call only logs a
    /// warning.
    /// </summary>
    public void AnimatorTrigger(string triggerName) => updater.AnimatorTrigger(triggerName);

    public void AnimatorSetBool(string propertyName, bool value) => updater.AnimatorSetBool(propertyName, value);

    private void OnCreateModelHandler()
    {
        // Set before the signal is raised, so that a listener of OnCreateModel already finds the
        // origin.
        SetValue(ModelOriginKey, updater.ModelOrigin);
        OnCreateModel.Invoke();
    }

    private void OnModelUpdateStatusUpdateHandler()
    {
        // The component changes its flag before it raises the signal, so the value read here is
        // the new one: true when a pass begins, false when it ends or the avatar is taken down.
        SetValue(IsUpdatingModelKey, updater.IsUpdatingModel);
        OnModelUpdateStatusUpdate.Invoke();
    }
}
