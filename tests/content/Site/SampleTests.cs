/*
 * Loads each built sample, photographs its head from the front and compares the hair colours at
 * the crown. The light and camera are set up once, while each figure is destroyed before the next
 * is loaded.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;

namespace Kelvo.Content.Tests.Site;

public sealed class SampleTests : BuiltContent
{
    [Fact]
    public void Every_samples_file_loads_and_has_a_hair_colour_of_its_own()
    {
        new SceneObject("Light").AddComponent<Light>().Transform.LocalEulerAngles = new Vector3(20, 170, 0);
        var camera = new SceneObject("Camera").AddComponent(new Camera { FieldOfView = 30 });
        camera.Transform.LocalEulerAngles = new Vector3(0, 180, 0);
        var crowns = new List<Engine.Color32>();
        foreach (var path in Directory.GetFiles(Path.Combine(Folder, "samples"), "*.vrm"))
        {
            var figure = new SceneObject("Sample").AddComponent(new VrmFigure { File = new TextAsset(File.ReadAllBytes(path)) });
            Host.StepUntil(() => !figure.IsLoading);
            var head = figure.Model!.GetComponent<Animator>()!.GetBone(HumanBone.Head)!.Transform.Position;
            camera.Transform.Position = head + new Vector3(0, 0.05f, 1);
            var picture = Snapshot.Take(figure.Owner, camera, 300, 300);
            Gallery.Keep(picture, $"content/sample-{Path.GetFileNameWithoutExtension(path)}");
            // Row 0 is the lowest, so this is the middle column, three quarters of the way up:
            // about 0.18 above the head bone.
            crowns.Add(picture[150, 225]);
            figure.Owner.DestroyNow();
        }

        Assert.Equal(6, crowns.Count);
        // Each crown is alike to itself, so a single match means that no other sample shares its
        // colour.
        Assert.All(crowns, crown => Assert.Single(crowns, other => Gallery.AreAlike(crown, other, tolerance: 8)));
    }
}
