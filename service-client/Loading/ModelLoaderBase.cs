using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;

namespace KelvoSDK;

/// <summary>Imports a model, wherever its bytes came from.</summary>
public abstract class ModelLoaderBase : IModelLoader
{
    /// <summary>No model may have more bytes than this, packed or unpacked.</summary>
    public const int LargestModel = 256 << 20;

    public Action<float>? OnProgress { get; set; }

    public Action<Exception>? OnError { get; set; }

    public Action<SceneObject>? OnVrmModelLoaded { get; set; }

    public ModelLimits Limits { get; set; } = ModelLimits.Own;

    public abstract void Load();

    /// <param name="onImported">Gets the root while it is still unseen.</param>
    protected void LoadVRMFromBinary(byte[] bytes, Action<SceneObject> onImported, Action<Exception> onError) =>
        Background.Run(() => VrmImporter.Parse(bytes, Limits), importer => importer.LoadAsync(onImported, onError), onError);

    protected void Deliver(SceneObject root)
    {
        if (!root.IsAlive)
        {
            Fail(new OperationCanceledException("The model's scene was unloaded before the model could be handed over."));
            return;
        }

        VrmImporter.ShowMeshes(root);
        OnVrmModelLoaded?.Invoke(root);
    }

    protected void Fail(Exception error) => OnError?.Invoke(error);
}
