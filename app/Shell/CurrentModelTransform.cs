/*
 * Puts a model node and a soft shadow on one page and binds the node to the editor, the shader
 * library and the origin held by the view model. Once a MainViewModel becomes the binding context,
 * the page hands itself over to it, which is how the animator calls can be reached from there.
 * Events of the node flow the other way: skeleton and loading updates go to the editor if there is
 * one, and a created or failed model changes the shadow and the notice.
 */
using Kelvo.Engine.Drawing;

namespace Kelvo.Main.View;

/// <summary>Shows the editor's character in the scene behind the pages, and plays its animations.</summary>
public sealed class CurrentModelTransform : Page<MainViewModel>
{
    private static readonly Color ShadowTint = new(0.68f, 0.7f, 0.84f);

    private readonly KelvoCoreModelTransform modelTransform;
    private readonly ComponentNode<SoftShadow> shadow = new();

    public CurrentModelTransform() => Build(shadow, modelTransform = new KelvoCoreModelTransform
    {
        ModelOriginTransformName = "CurrentModelOrigin",
        Rotation = ModelRotation,
        [KelvoCoreModelTransform.KelvoCoreContextProperty] = Bind(main => main.ModelEditor!.Context),
        [KelvoCoreModelTransform.KelvoCoreShaderLibraryProperty] = Bind(main => main.Resources.KelvoCoreShaderLibrary),
        [KelvoCoreModelTransform.ModelAnimatorControllerProperty] = Bind(main => main.ModelEditor!.ModelAnimatorController),
        [KelvoCoreModelTransform.BoneIdsToObserveProperty] = Bind(main => main.ModelEditor!.BoneIdsToObserve),
        [KelvoCoreModelTransform.ModelOriginProperty] = Bind(main => main.ModelOrigin),
        OnUpdateSkeleton = { skeleton => Model.ModelEditor?.UpdateSkeleton(skeleton) },
        OnCreateModel = { OnCreateModel },
        OnCreateModelFailed = { TellOfFailure },
        OnModelUpdateStatusUpdate = { () => Model.ModelEditor?.UpdateIsLoading() },
    });

    /// <summary>Turns the character's face to the camera.</summary>
    public static Quaternion ModelRotation => MathUtil.Euler(0, 180, 0);

    public bool IsUpdatingModel => modelTransform.IsUpdatingModel;

    public void AnimatorTrigger(string triggerName) => modelTransform.AnimatorTrigger(triggerName);

    public void AnimatorSetBool(string propertyName, bool value) => modelTransform.AnimatorSetBool(propertyName, value);

    protected override void OnBindingContextChanged()
    {
        // A context of another type, or none, makes the cast null, and the assignment is then
        // skipped.
        base.OnBindingContextChanged();
        (BindingContext as MainViewModel)?.CurrentModelTransform = this;
    }

    private void OnCreateModel()
    {
        // The shadow gets its subject here rather than in the constructor, because this handler
        // runs once a model has been created.
        shadow.Body!.Subject = modelTransform.ModelOrigin;
        shadow.Body.Tint = ShadowTint;
        Model.ModelEditor?.TriggerInitialAnimation();
        // The notice is withdrawn by the same title under which TellOfFailure shows it, so both
        // must keep using one text.
        Model.Notice.Withdraw(Model.Messages.Main.Notice.AvatarFailed.Title);
    }

    private void TellOfFailure(Exception error)
    {
        var texts = Model.Messages.Main.Notice.AvatarFailed;
        Model.Notice.Show(texts.Title, texts.Description, error.Message);
    }
}
