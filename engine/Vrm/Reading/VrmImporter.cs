using Kelvo.Engine.Drawing;
using Kelvo.Engine.Gltf;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using SharpGLTF.Schema2;

namespace Kelvo.Engine.Vrm;

/// <summary>
/// Turns a VRM 0.x file into an avatar: a root at the origin with a humanoid animator, renderers, expressions, first person,
/// look-at and spring bones. Destroying the root frees all that was made for it. Whatever is wrong with a file is an
/// <see cref="InvalidDataException"/>, and leaves nothing in the scene.
/// </summary>
public sealed class VrmImporter
{
    private readonly ModelRoot file;
    private readonly VrmExtension extension;
    private readonly ModelLimits limits;

    private VrmImporter(byte[] glb, ModelLimits limits)
    {
        (file, extension) = VrmJson.Open(glb);
        this.limits = limits;
    }

    public VrmMeta Meta => extension.Meta;

    /// <summary>Reads the file's structure; its meshes and pictures wait for a load.</summary>
    /// <param name="limits">Those for the user's own files if left out.</param>
    public static VrmImporter Parse(byte[] glb, ModelLimits? limits = null) => new(glb, limits ?? ModelLimits.Own);

    /// <summary>A model is loaded unseen, so that its owner can place and pose it first.</summary>
    public static void ShowMeshes(SceneObject root)
    {
        foreach (var renderer in root.GetComponentsInTree<Renderer>(includeInactive: true))
            renderer.Enabled = true;
    }

    /// <summary>
    /// Sends a loaded model's textures to the GPU one by one, between frames; otherwise its first frame waits for them all.
    /// </summary>
    public static void UploadTextures(SceneObject root, Action onDone)
    {
        var waiting = new Queue<GpuTexture>(root.GetComponent<ModelResources>()!.Textures);
        UploadNext();

        void UploadNext()
        {
            if (!waiting.TryDequeue(out var texture))
            {
                onDone();
                return;
            }

            MainThread.Post(UploadNext);
            texture.Resident(Gpu.Api);
        }
    }

    /// <summary>Decodes on other threads and calls back in a later frame. An error without a callback is logged.</summary>
    public void LoadAsync(Action<SceneObject> onLoaded, Action<Exception>? onError = null)
    {
        onError ??= Log.Exception;
        Background.Run(Decode, content => Callback.Report(() => ModelBuilder.Build(content, limits), onLoaded, onError), onError);
    }

    /// <summary>Loads inside this call, which holds up the frame.</summary>
    public SceneObject Load() => ModelBuilder.Build(Decode(), limits);

    private VrmContent Decode() => VrmContent.Decode(GltfReader.Read(file, GltfSpace.FacingMinusZ), extension, limits);
}
