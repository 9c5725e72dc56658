using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;

namespace Kelvo.Main.Welcome;

/// <summary>
/// Draws the showcase into a texture for the welcome page. Set, camera and texture exist only while that is the screen.
/// </summary>
public sealed class WelcomeViewModel(Resources resources, WelcomeModel model) : ViewModel(resources)
{
    public const string SetName = "Kelvo/Welcome/WelcomeSet";

    private const int TextureSide = 1024;
    private const float CameraDistance = 5;

    private AssetBundle? bundle;
    private CameraViewModel? camera;
    private float screenHeight, modelAreaHeight;

    /// <summary>A square picture that is transparent around the set; null outside the welcome screen.</summary>
    public RenderTexture? RenderTexture { get; private set => Set(ref field, value); }

    /// <summary>Where the content builder leaves the set.</summary>
    public static string SetFile(string contentFolder) => Path.Combine(contentFolder, "built-in", $"{SetName}.bundle");

    public void UpdateResource(Mode mode)
    {
        if (mode == Mode.Welcome)
            Show();
        else
            Release();
    }

    public void SetScreenHeight(float height)
    {
        screenHeight = height;
        UpdateCameraPosition();
    }

    public void SetModelAreaHeight(float height)
    {
        modelAreaHeight = height;
        UpdateCameraPosition();
    }

    internal static int SamplesFor(long megabytesOfMemory) => megabytesOfMemory switch { > 3000 => 4, > 1500 => 2, _ => 1 };

    private void Show()
    {
        if (RenderTexture is null)
        {
            var samples = SamplesFor(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
            var texture = new RenderTexture(TextureSide, TextureSide) { Name = "Welcome", Samples = samples };
            texture.Create();
            RenderTexture = texture;
        }

        if (bundle is null && LoadSet() is { } template)
        {
            model.welcomeShowcaseManager.ChangeModelTemplate(template);
            var controller = model.welcomeShowcaseManager.PreviewCameraController!;
            controller.Camera!.Target = RenderTexture;
            camera = new CameraViewModel(Resources, controller, scissor: null);
        }

        UpdateCameraPosition();
    }

    /// <summary>A set that cannot be read is logged and left out: it must not keep anybody from signing in.</summary>
    private SceneObject? LoadSet()
    {
        if (model.contentFolder is null)
            return null;

        try
        {
            bundle = AssetBundle.FromBytes(SetName, File.ReadAllBytes(SetFile(model.contentFolder)));
            return bundle.Load(SetName) as SceneObject;
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Warning($"The showcase \"{SetName}\" cannot be shown: {error.Message}");
            return null;
        }
    }

    private void Release()
    {
        if (bundle is not null)
        {
            camera = null;
            model.welcomeShowcaseManager.PreviewCameraController?.Camera?.Target = null;
            model.welcomeShowcaseManager.ChangeModelTemplate(null);
            bundle.Unload(destroyLoadedObjects: true);
            bundle = null;
        }

        if (RenderTexture is not { } texture)
            return;

        texture.DestroyNow();
        RenderTexture = null;
    }

    private void UpdateCameraPosition()
    {
        if (camera is null || !(screenHeight > float.Epsilon && modelAreaHeight > float.Epsilon))
            return;

        camera.SetScreenHeight(screenHeight);
        camera.SetModelAreaHeight(modelAreaHeight);
        var lookAt = new Vector3(0, (screenHeight / modelAreaHeight - 1) * 1.5f + 1, 0);
        camera.MoveImmediatelyTo(lookAt, CameraDistance, altitude: 0, azimuth: 0);
    }
}
