/*
 * Checks that a character survives export to a file and import from it, by comparing the two
 * models bone by bone and picture by picture. The test dresses and reshapes a starter character,
 * loads its export beside it, and takes both through a rest pose, the facial expressions and a
 * dance. `Play` and `Show` put the two models in the same state through the shared `both` field,
 * so one of them must run before `AssertBonesAgree` or `AssertLookAlike` can compare like with
 * like.
 */
using Kelvo.Engine;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;

namespace Kelvo.Content.Tests.Vrm;

/// <summary>Each kept picture shows the character on the left and, on the right, what came back from its file.</summary>
public class RoundTripTests : ExportTest
{
    private const int Width = 360;
    private const int Height = 480;

    /// <summary>
    /// The exported character's own model is at index 0 and the one read back at index 1. The
    /// helpers rely on this order, and it is empty until the test fills it.
    /// </summary>
    private SceneObject[] both = [];

    [Theory]
    [InlineData("F00", "princess", "garden-party", "f-dance-1")]
    [InlineData("M00", "lone-wolf", "home-game", "m-dance-2")]
    public void A_character_that_was_exported_and_read_again_stands_makes_faces_moves_and_springs_alike(
        string modelType, string hair, string clothes, string dance)
    {
        using var character = new StarterCharacter(Host, modelType);
        character.Wear($"HairSet/{hair}");
        character.Wear($"ClothingSet/{clothes}");
        character.Wear("NeckAccessory/1");
        character.SetLegLength(0.8f);
        character.SetChestSize(1);
        character.SetSkinColor(new Color(0.8f, 0.6f, 0.45f));
        character.Context.CommitAndEndEditing();
        var updater = character.Show();
        character.Settle();
        both = [updater.ModelOrigin!, VrmImporter.Parse(Export(character)).Load()];
        VrmImporter.ShowMeshes(both[1]);
        new SceneObject("Light").AddComponent<Light>().Transform.Rotation = MathUtil.Euler(30, 160, 0);

        // A clip without tracks stops other motion before the T-pose is transferred, so the first
        // comparisons are made at rest.
        Play("""{"length": 1, "tracks": {}}""");
        foreach (var model in both)
            BoneNormalizer.TransferTPose(model.GetComponent<Animator>()!.Avatar!, model);

        AssertBonesAgree(0.0005f);
        AssertLookAlike($"{modelType}-front", new Vector3(0, 0.9f, 6));
        AssertLookAlike($"{modelType}-back", new Vector3(2, 0.9f, -5.5f));

        var eyes = both[1].GetComponent<FirstPerson>()!.EyePoint;
        // The names come from the original, so an expression lost on the way leaves the copy's
        // face neutral and shows up as a difference.
        foreach (var expression in both[0].GetComponent<ExpressionSet>()!.Expressions)
        {
            Show(expression.Name);
            AssertLookAlike($"{modelType}-face-{expression.Name}", eyes + Vector3.UnitZ);
        }

        Play($"\"{dance}\"");
        var swinging = both[1].GetComponents<SpringBone>().SelectMany(spring => spring.RootBones).ToList();
        for (var moment = 0; moment < 2; moment++)
        {
            Host.Step(50);
            // Without a spring that has visibly turned, the comparisons below could pass with hair
            // and cloth that hang still in both models.
            Assert.Contains(swinging, bone => MathUtil.Angle(bone!.Transform.LocalRotation, Quaternion.Identity) > 3);
            AssertBonesAgree(0.002f);
            AssertLookAlike($"{modelType}-dance-{moment}", new Vector3(1.5f, 0.9f, 6));
        }

        updater.Owner.DestroyNow();
    }

    /// <summary>
    /// `clip` is pasted into the controller as raw JSON, so it is either an object or a name that
    /// brings its own quotes. `Update(0)` poses the model before the springs are set up from it.
    /// </summary>
    private void Play(string clip)
    {
        var controller = AnimatorController.Parse(
            "Test", $$"""{"layers": [{"states": [{"name": "Only", "clip": {{clip}} }]}]}""");
        foreach (var model in both)
        {
            model.GetComponent<Animator>()!.Controller = controller;
            model.GetComponent<Animator>()!.Update(0);
            model.GetComponents<SpringBone>().ForEach(spring => spring.Setup());
        }

        Show("");
    }

    private void Show(string shown)
    {
        foreach (var face in both.Select(model => model.GetComponent<ExpressionSet>()!))
        {
            Array.ForEach(face.Expressions, expression => face.SetWeight(expression.Name, expression.Name == shown ? 1 : 0));
            face.Apply();
        }
    }

    private void AssertBonesAgree(float metres)
    {
        var bones = both[1].FindChild("Root")!.SelfAndDescendants();
        // Guards against a near-empty skeleton, for which the loop would pass with little to
        // compare.
        Assert.True(bones.Count > HumanBones.Count);
        Assert.All(bones, bone =>
            AssertNear(both[0].FindDescendant(bone.Name)!.Transform.Position, bone.Transform.Position, metres));
    }

    private void AssertLookAlike(string name, Vector3 from)
    {
        var camera = new SceneObject("Camera").AddComponent(
            new Camera { Enabled = false, FieldOfView = 19, BackgroundColor = new(0.6f, 0.7f, 0.8f) });
        camera.Transform.Position = from;
        camera.Transform.LookAt(new Vector3(0, from.Y, 0));
        var (original, copy) = (Snapshot.Take(both[0], camera, Width, Height), Snapshot.Take(both[1], camera, Width, Height));
        var pair = new Picture(2 * Width, Height);
        for (var y = 0; y < Height; y++)
        {
            original.Row(y).CopyTo(pair.Row(y));
            copy.Row(y).CopyTo(pair.Row(y)[Width..]);
        }

        Gallery.Keep(pair, $"vrm/{name}");
        // The picture is already kept, so a failure can be looked at. Of 360 × 480 = 172,800
        // pixels, at most 172 may differ.
        var share = Gallery.Difference(original, copy);
        Assert.True(share < 0.001f, $"{name}: {share:P2} of the pixels differ.");
    }
}
