/*
 * Tests the export of a character to VRM through a node on a page: the queue of requests, and
 * stopping halfway. Request sends files and errors alike to the answers list, and the tests step
 * the host until enough has come. Roots whose names start with "vrm-" show how far an export has
 * got. Afterwards the scene must hold none of them.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;
using KelvoCore.Common.ScriptableObjects;

namespace Kelvo.Tests;

public sealed class VrmCreatorTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly StarterCharacter character;
    private readonly VrmCreatorNode creator = new();
    private readonly Element page;
    /// <summary>
    /// Holds a byte array for a success and an exception for a failure, in the order of arrival,
    /// which lets a test match answers to requests by index.
    /// </summary>
    private readonly List<object> answers = [];

    public VrmCreatorTests()
    {
        // The language is shared by all tests in the process, so Dispose sets it back to "en".
        Messages.Messages.CurrentCrowdinLanguageCode = "ja";
        KelvoSDK.EnvironmentConfig.Use(() => "https://hub.kelvo.example");
        character = new StarterCharacter(host);
        page = new Element { Children = { creator } };
    }

    /// <summary>
    /// The query runs anew at each use, so it shows the scene as it is at that moment.
    /// </summary>
    private static IEnumerable<SceneObject> ExportRoots => Scene.Active.Roots.Where(root => root.Name.StartsWith("vrm-"));

    public void Dispose()
    {
        character.Dispose();
        host.Dispose();
        Messages.Messages.CurrentCrowdinLanguageCode = "en";
    }

    [Fact]
    public void Early_requests_run_one_after_another_unseen_whatever_becomes_of_those_before()
    {
        // The first request fails for want of shaders, the second throws in its own callback, and
        // the third is a plain one that must still succeed.
        Request(new ShaderLibrary());
        Request(then: () => throw new FormatException());
        Request();
        host.Step(3);
        Assert.Empty(ExportRoots);

        // Nothing may start before the node's page is placed, which the check above has shown.
        page.Place(null);
        var made = new HashSet<EngineObject?>();
        host.StepUntil(() =>
        {
            // One export may have several roots of the same name, so names are counted and not
            // roots.
            Assert.InRange(ExportRoots.DistinctBy(root => root.Name).Count(), 0, 1);
            foreach (var renderer in ExportRoots.SelectMany(root => root.GetComponentsInTree<Renderer>(includeInactive: true)))
            {
                Assert.False(renderer.Enabled && renderer.Owner.IsActiveInHierarchy);
                // What the export makes is gathered while it lives, to check at the end that it
                // has been destroyed.
                made.UnionWith([renderer.Mesh, renderer.Material, renderer.Material?.GetTexture("_MainTex")]);
            }

            return answers.Count == 3;
        });
        host.Step();

        Assert.Contains("could not be built", Assert.IsType<InvalidOperationException>(answers[0]).Message);
        Assert.All(answers[1..], file =>
            Assert.EndsWith(".example/users/42", VrmImporter.Parse((byte[])file).Meta.ContactInformation));
        // The exception from the callback goes to the log and does not become another answer.
        Assert.Single(host.Errors, error => error.Exception is FormatException);
        Assert.Equal([page.Body!.Owner], Scene.Active.Roots);
        Assert.NotEmpty(made);
        Assert.DoesNotContain(made, resource => resource.Exists());
    }

    [Theory]
    [InlineData("built", 1)]
    [InlineData("being read", 2)]
    [InlineData("being written", 0)]
    public void An_export_that_is_stopped_says_so_and_leaves_nothing(string avatar, int roots)
    {
        page.Place(null);
        Request();
        // Waiting for children as well keeps the stop from coming while a root is still bare.
        host.StepUntil(() => ExportRoots.Count() == roots && ExportRoots.All(root => root.Children.Count > 0));

        page.Body!.Owner.DestroyNow();
        host.Step(5);

        Assert.True(answers is [OperationCanceledException], $"Stopped with the avatar {avatar}.");
        Assert.Empty(Scene.Active.Roots);
        Assert.Empty(host.Errors);
    }

    private void Request(ShaderLibrary? shaders = null, Action? then = null) => creator.CreateVRMAsync(
        character.Session("Akari"), shaders ?? KelvoCoreShaderLibrary.Create(), "Mio", "42",
        file =>
        {
            // The answer is stored before the callback may throw, so it still counts.
            answers.Add(file);
            then?.Invoke();
        },
        answers.Add);
}
