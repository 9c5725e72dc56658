using Kelvo.Engine.Animation;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Vrm;

/// <summary>
/// A character that is part of a scene or a template. It is kept as a VRM file, decoded off the main thread when its
/// object wakes, and shown below that object, on its layer.
/// </summary>
public sealed class VrmFigure : Component
{
    [Setting]
    public TextAsset? File { get; set; }

    [Setting]
    public AnimatorController? Controller { get; set; }

    /// <summary>True until the model stands, or its failure has been logged.</summary>
    public bool IsLoading { get; private set; }

    public SceneObject? Model { get => field.OrNull(); private set; }

    protected override void OnCreated()
    {
        if (File is not { } file)
            return;

        IsLoading = true;
        Background.Run(() => VrmImporter.Parse(file.Bytes), importer => importer.LoadAsync(Upload, Fail), Fail);
    }

    private void Upload(SceneObject model) => VrmImporter.UploadTextures(model, () => Show(model));

    private void Show(SceneObject model)
    {
        IsLoading = false;
        if (!IsAlive || !model.IsAlive)
        {
            model.DestroyNow();
            return;
        }

        Model = model;
        model.SetParent(Owner);
        model.SetLayerRecursively(Owner.Layer);
        var animator = model.GetComponent<Animator>()!;
        animator.Controller = Controller;
        animator.Update(0);
        foreach (var spring in model.GetComponentsInTree<SpringBone>())
            spring.Setup(force: true);

        VrmImporter.ShowMeshes(model);
    }

    private void Fail(Exception error)
    {
        IsLoading = false;
        Log.Error($"{this} cannot be shown: {error.Message}");
    }
}
