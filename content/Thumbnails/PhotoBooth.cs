using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using KelvoCore.AssetStorage;
using KelvoCore.Common.ScriptableObjects;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Editing;
using KelvoCore.ModelGraph;
using KelvoCore.ModelGraph.Utils;
using KelvoCore.ModelIR.Builder.Scene;
using KelvoCore.ModelIR.Context;
using KelvoCore.Restorable;
using Color = Kelvo.Engine.Color;

namespace Kelvo.Content.Thumbnails;

/// <summary>Builds characters as the program does, only all at once, and photographs them.</summary>
public sealed class PhotoBooth : IDisposable
{
    private const int TextureQuality = 30;
    private const float SettlingSeconds = 1.5f;

    /// <summary>
    /// The camera stands where one of 30 degrees would, like the editor's, but zooms rather than come nearer than a metre.
    /// </summary>
    private const float DistancePerHeight = 1.87f, Nearest = 1;

    /// <summary>The key light stands above the camera's right shoulder.</summary>
    private static readonly Vector3 TowardsLight = new(-0.34f, 0.52f, 0.78f);

    private readonly TestHost host;
    private readonly RestorationInfo restoration;
    private readonly ShaderLibrary shaders = KelvoCoreShaderLibrary.Create();
    private readonly Camera camera = new SceneObject("Camera").AddComponent(new Camera
    {
        Far = 20, BackgroundColor = new Color(0.9f, 0.915f, 0.96f),
    });
    private readonly Light light = new SceneObject("Light").AddComponent<Light>();
    private string? recipeId;
    private Graph graph = null!;
    private GraphBuilder graphBuilder = null!;
    private AvatarContext avatar = null!;

    public PhotoBooth(TestHost host, IAssetStorage storage)
    {
        this.host = host;
        restoration = new RestorationInfo(storage, new AsyncResourceRequestOption(null));
    }

    /// <summary>The root of the avatar, which faces +Z.</summary>
    public SceneObject Sitter { get; } = new("Sitter");

    public Color Backdrop
    {
        get => camera.BackgroundColor;
        set => camera.BackgroundColor = value;
    }

    private Animator Animator => Sitter.GetComponent<Animator>()!;

    /// <summary>Shows a document in a moment of a clip, with its hair and clothes come to rest.</summary>
    public void Show(Model model, string clip, float seconds = 0)
    {
        Prepare(model.Recipe.SharedElementInfo!.SharedElementId);
        for (var steps = graphBuilder.Build(graph, model); steps.MoveNext();)
        {
        }

        graph.UpdateAllPluginsSync();
        var controller = AnimatorController.Parse(
            clip, $$"""{ "layers": [{ "states": [{ "name": "Pose", "clip": "{{clip}}" }] }] }""");
        using (avatar.State)
        {
            avatar.State = ProjectRenderingUtil.Render(graph, controller);
            avatar.Build(needsUpdateAvatar: true);
        }

        graphBuilder.CleanupCache(graph);

        // What the last document left behind goes at the end of a frame.
        host.Step(seconds: 0);
        Animator.Update(seconds);
        foreach (var spring in Sitter.GetComponentsInTree<SpringBone>())
        {
            spring.Setup();
            for (var time = 0f; time < SettlingSeconds; time += 0.05f)
                spring.Step(0.05f);
        }
    }

    /// <summary>Lets the clip run on, with hair and clothes swinging.</summary>
    public void Play(float seconds)
    {
        Animator.Update(seconds);
        foreach (var spring in Sitter.GetComponentsInTree<SpringBone>())
            spring.Step(seconds);
    }

    public Picture Take(Framing framing, int width, int height)
    {
        var target = Animator.GetBone(framing.Bone)!.Transform.Position + framing.Offset;
        var towardsCamera = Vector3.Transform(Vector3.UnitZ, MathUtil.Euler(-framing.Altitude, -framing.Azimuth, 0));
        var distance = MathF.Max(Nearest, framing.Height * DistancePerHeight);
        camera.FieldOfView = 2 * MathF.Atan(framing.Height / 2 / distance) * MathUtil.RadiansToDegrees;
        camera.Transform.Position = target + towardsCamera * distance;
        camera.Transform.Rotation = MathUtil.LookRotation(-towardsCamera, Vector3.UnitY);
        light.Transform.Rotation =
            MathUtil.Euler(0, -framing.Azimuth * 0.75f, 0) * MathUtil.LookRotation(-TowardsLight, Vector3.UnitY);
        return Snapshot.Take(Sitter, camera, width, height);
    }

    public void Dispose()
    {
        Clear();
        Sitter.DestroyNow();
        camera.Owner.DestroyNow();
        light.Owner.DestroyNow();
    }

    /// <summary>A graph keeps the skeleton of its first document, so a document of another recipe needs a new one.</summary>
    private void Prepare(string recipeId)
    {
        if (recipeId == this.recipeId)
            return;

        Clear();
        this.recipeId = recipeId;
        graph = new Graph();
        graphBuilder = new GraphBuilder(restoration, null, TextureQuality);
        avatar = new AvatarContext(new SceneAvatarBuilder(shaders, Sitter));
    }

    private void Clear()
    {
        if (recipeId is null)
            return;

        avatar.Dispose();
        graph.Dispose();
    }
}
