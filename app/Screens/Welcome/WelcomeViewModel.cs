using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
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
        if (RenderTexture is not null)
            return;

        var samples = SamplesFor(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
        var texture = new RenderTexture(TextureSide, TextureSide) { Name = "Welcome", Samples = samples };
        texture.Create();
        RenderTexture = texture;
        if (model.contentFolder is { } folder)
            Background.Run(() => File.ReadAllBytes(SetFile(folder)), file => Unpack(file, texture), LeaveOutSet);
    }

    /// <summary>The set is read off the main thread, so that the page can be used at once.</summary>
    /// <param name="texture">That of the visit which asked for the set; it is gone if the user has left meanwhile.</param>
    private void Unpack(byte[] file, RenderTexture texture) => Callback.Report(
        () => AssetBundle.FromBytes(SetName, file),
        opened => opened.LoadAsync(SetName, set =>
        {
            if (texture.IsAlive && set is SceneObject template)
                Place(opened, template);
            else
                opened.Unload(destroyLoadedObjects: true);
        }),
        LeaveOutSet);

    /// <summary>A set that cannot be read must not keep anybody from signing in.</summary>
    private static void LeaveOutSet(Exception error) =>
        Log.Warning($"The showcase \"{SetName}\" cannot be shown: {error.Message}");

    private void Place(AssetBundle opened, SceneObject template)
    {
        bundle = opened;
        model.welcomeShowcaseManager.ChangeModelTemplate(template);
        var controller = model.welcomeShowcaseManager.PreviewCameraController!;
        controller.Camera!.Target = RenderTexture;
        camera = new CameraViewModel(Resources, controller, scissor: null);
        UpdateCameraPosition();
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
