/*
 * Drives the welcome screen's view model through entering and leaving, and checks what the
 * showcase manager holds in the scene meanwhile. `UpdateResource` starts or ends a visit, while
 * loading goes on over later host steps, so the tests step the host until the camera controller or
 * the figure is there. They cover repeated entry, leaving during a load, a missing set and the
 * drawn picture.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;
using Kelvo.Main;
using Kelvo.Main.Welcome;
using Kelvo.Welcome;

namespace Kelvo.Content.Tests;

public sealed class WelcomeTests : BuiltContent
{
    private readonly WelcomeShowcaseManager manager = new SceneObject("Showcase").AddComponent<WelcomeShowcaseManager>();
    private readonly WelcomeModel model;
    private readonly WelcomeViewModel welcome;

    public WelcomeTests()
    {
        model = new WelcomeModel { welcomeShowcaseManager = manager, contentFolder = Folder };
        welcome = new WelcomeViewModel(new Resources(), model);
    }

    [Fact]
    public void Entering_twice_makes_one_set_and_leaving_frees_it_even_while_the_figure_loads()
    {
        var textures = new List<RenderTexture?>();
        welcome.PropertyChanged += (_, _) => textures.Add(welcome.RenderTexture);
        welcome.SetScreenHeight(340);
        welcome.SetModelAreaHeight(170);
        // The heights are set before entry; 340 / 170 gives the distance scale of 2 expected
        // below.
        welcome.UpdateResource(Mode.Welcome);
        welcome.UpdateResource(Mode.Welcome);
        Host.StepUntil(() => manager.PreviewCameraController is not null);
        var set = Assert.Single(manager.Owner.Children);
        // Figure and mesh are fetched now, since they can't be found through the set once leaving
        // has removed it.
        var figure = set.GetComponentInTree<VrmFigure>()!;
        var mesh = set.GetComponentInTree<MeshRenderer>()!.Mesh!;
        Assert.Equal(2.5f, manager.PreviewCameraController!.CurrentLookAt.Y);
        Assert.Equal(2, manager.PreviewCameraController.CurrentDistanceScale);

        welcome.UpdateResource(Mode.Home);
        // Waiting for the load to end gives a late figure its chance to leave something behind
        // before the scene is searched.
        Host.StepUntil(() => !figure.IsLoading);
        // Exactly two changes were announced: one texture for both entries, dead by now, and null
        // on leaving.
        Assert.True(textures is [{ IsAlive: false }, null]);
        Assert.False(mesh.IsAlive);
        Assert.All(Scene.Main.Roots, root => Assert.Empty(root.Children));
    }

    [Fact]
    public void A_set_that_arrives_after_its_visit_has_ended_is_not_shown_on_the_next()
    {
        // No step runs between these calls, so the first visit is over before its set can arrive.
        welcome.UpdateResource(Mode.Welcome);
        welcome.UpdateResource(Mode.Home);
        welcome.UpdateResource(Mode.Welcome);
        Host.StepUntil(() => manager.PreviewCameraController is not null);
        var set = manager.Owner.Children.Single();
        var mesh = set.GetComponentInTree<MeshRenderer>()!.Mesh!;

        Host.StepUntil(() => !set.GetComponentInTree<VrmFigure>()!.IsLoading);
        Assert.Same(set, manager.Owner.Children.Single());
        welcome.UpdateResource(Mode.Home);
        Host.Step();
        Assert.False(mesh.IsAlive);
    }

    [Fact]
    public void A_set_that_is_missing_is_named_in_the_log_and_stops_nothing()
    {
        // The view model holds this same object, so the folder can still be changed after
        // construction.
        model.contentFolder = Path.Combine(Folder, "nowhere");
        welcome.UpdateResource(Mode.Welcome);
        Host.StepUntil(() => Host.Entries.Count > 0);
        welcome.UpdateResource(Mode.Home);
        Assert.Contains(WelcomeViewModel.SetName, Assert.Single(Host.Entries).Text);
        Host.ClearLog();
    }

    [Fact]
    public void The_figure_stands_in_the_middle_of_a_picture_without_edges()
    {
        welcome.UpdateResource(Mode.Welcome);
        welcome.SetScreenHeight(340);
        welcome.SetModelAreaHeight(340);
        // Scaled time stands still while the model loads, so the moments below count from its
        // arrival, however many steps that took.
        Time.Scale = 0;
        Host.StepUntil(() => manager.Owner.GetComponentInTree<VrmFigure>()?.Model is not null);
        Time.Scale = 1;
        foreach (var moment in new[] { "greeting", "later", "latest" })
        {
            Host.Step(moment == "greeting" ? 100 : 420);
            Host.StepAndDraw();
            var picture = Gallery.Keep(welcome.RenderTexture!.ReadBack(), $"content/welcome-{moment}");
            Assert.Equal(255, picture[512, 560].A);
            // Alpha can't be negative, so a sum of zero means that all three edge pixels are
            // clear.
            Assert.All(Enumerable.Range(0, 1024), i => Assert.Equal(0, picture[0, i].A + picture[i, 0].A + picture[1023, i].A));
        }
    }
}
