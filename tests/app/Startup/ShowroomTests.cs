/*
 * Runs the showroom alone in a TestHost, with built content and with a folder that has none. Open
 * adds the component to a scene and waits until loading ends, after which a test reads the scene,
 * moves the camera or clicks. The host gathers errors, and each test checks their number itself.
 */
using Kelvo.Desktop;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Showroom;

namespace Kelvo.Tests;

public sealed class ShowroomTests : IDisposable
{
    private readonly ScratchFolders folders = new();
    private readonly TestHost host = new();

    /// <summary>
    /// The tests look for English texts such as "Retry", so the language must not depend on what
    /// ran before.
    /// </summary>
    public ShowroomTests() => Texts.CurrentCrowdinLanguageCode = "en";

    public void Dispose()
    {
        // The host goes first, so that nothing still runs on the folders when they are removed.
        host.Dispose();
        folders.Dispose();
    }

    [Fact]
    public void The_default_character_stands_whole_in_the_window_and_the_mouse_moves_the_camera()
    {
        var showroom = Open(LocalServicesConnection.BuiltContentFolder);
        host.Step(30);
        var picture = host.Draw();
        Gallery.Keep(picture, "app/showroom");

        var camera = Scene.FindComponent<Camera>()!;
        var seen = Scene.Find("ModelOrigin")!.GetComponentsInTree<SkinnedRenderer>()
            .SelectMany(renderer => renderer.PosedVertices()).Select(point => camera.WorldToViewport(point).Y).ToList();
        // The lowest and highest vertex, as parts of the window height, must leave a narrow margin
        // at both ends.
        Assert.InRange(seen.Min(), 0.02f, 0.15f);
        Assert.InRange(seen.Max(), 0.85f, 0.98f);
        Assert.NotEqual(picture[0, 0], picture[picture.Width / 2, picture.Height / 2]);

        var orbit = camera.Owner.GetComponent<PreviewCameraController>()!;
        host.Drag(new Vector2(100, 300), new Vector2(200, 300));
        Assert.InRange(orbit.CurrentAzimuth, 205, 211);

        showroom.Zoom(-0.9f);
        host.Step();
        Gallery.Keep(host.Draw(), "app/showroom-near");
        // Zooming in must aim at the head, not at the middle of the body, so it ends up near
        // mid-height.
        Assert.InRange(camera.WorldToViewport(Scene.Find("J_Bip_C_Head")!.Transform.Position).Y, 0.3f, 0.6f);
        Assert.False(showroom.HasFailed);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Missing_content_is_explained_and_can_be_tried_again()
    {
        var showroom = Open(Path.Combine(folders.Root, "nothing"));
        host.Step(30);
        Gallery.Keep(host.Draw(), "app/showroom-failed");
        var texts = UICanvas.All[0].Owner.GetComponentsInTree<TextGraphic>();
        Assert.Contains(texts, text => text.Text.Contains("no built content"));

        host.Click(texts.Single(text => text.Text == "Retry").Rect);

        Assert.True(showroom.HasFailed);
        // One error from the first load and one from the retry, which shows that the button really
        // loaded again.
        Assert.Equal(2, host.Errors.Count);
    }

    private ShowroomViewModel Open(string contentFolder)
    {
        var showroom = new SceneObject("Showroom").AddComponent(new Showroom(contentFolder)).ViewModel;
        // Ends on success and on failure alike, so callers must look at HasFailed.
        host.StepUntil(() => !showroom.IsLoading);
        return showroom;
    }
}
