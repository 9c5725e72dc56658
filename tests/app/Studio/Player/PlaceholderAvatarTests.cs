/*
 * Clones the placeholder doll, photographs it at rest and again in the middle of a clip, and
 * compares the two pictures. The posed vertices show that its feet are on the floor and its height
 * is plausible.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Tests;

public sealed class PlaceholderAvatarTests
{
    [Fact]
    public void A_copy_of_the_doll_stands_on_the_floor_and_plays_a_clip()
    {
        using var host = new TestHost();
        var doll = PlaceholderAvatar.Create(new SceneObject("Shelf", active: false)).Clone();
        new SceneObject("Sun").AddComponent<Light>().Transform.LocalEulerAngles = new Vector3(35, 150, 0);
        var camera = new SceneObject("Camera").AddComponent(new Camera { FieldOfView = 30, BackgroundColor = Color.White });
        camera.Transform.LocalPosition = new Vector3(0, 0.82f, 3.5f);
        camera.Transform.LocalEulerAngles = new Vector3(0, 180, 0);
        // Has to be taken before the animator gets a controller, as it is the picture that the
        // waving one is measured against.
        var atRest = Snapshot.Take(doll, camera, 480, 600);

        doll.GetComponent<Animator>()!.Controller = AnimatorController.Parse(
            "Waving", """{ "layers": [{ "states": [{ "name": "Wave", "clip": "f-wave" }] }] }""");
        // The host is never stepped here, so the test itself moves the animator 1.1 seconds into
        // the clip.
        doll.GetComponent<Animator>()!.Update(1.1f);

        var waving = Gallery.Keep(Snapshot.Take(doll, camera, 480, 600), "stage/placeholder");
        var heights = doll.GetComponentInTree<SkinnedRenderer>()!.PosedVertices().Select(vertex => vertex.Y).ToList();
        Assert.InRange(heights.Min(), -0.02f, 0.01f);
        Assert.InRange(heights.Max(), 1.5f, 1.65f);
        Assert.True(Gallery.Difference(atRest, waving) > 0.02f);
        Assert.Empty(host.Errors);
    }
}
