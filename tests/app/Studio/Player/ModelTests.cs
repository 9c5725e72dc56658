/*
 * Checks how character models are loaded, replaced, refused and freed. Tests hand the bytes of a
 * file to the Player, often after changing them through RawGlb, and follow the outcome through the
 * list that Record fills from the player's events. Loading ends some frames after the call, so
 * tests that call the Player directly step the host until an event or object appears. Roots of the
 * scene and liveness of objects show whether anything was left behind.
 */
using System.Text.Json.Nodes;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio;
using Kelvo.Studio.Player;

namespace Kelvo.Tests;

public sealed class ModelTests : PlayerTest
{
    [Fact]
    public void A_replacement_tells_its_events_in_order_flashes_the_new_model_moves_it_and_frees_the_old()
    {
        var events = Record(Player);
        var mesh = Wear(name: "Mio").GetComponentInTree<SkinnedRenderer>()!.Mesh!;
        var model = Wear(Girl, name: " ");
        // The old model is destroyed before the new one is announced, and a name of blanks only
        // becomes "No Name".
        Assert.Equal(
            [
                "initialized Mio", "replaced Mio", "completed Mio",
                "destroyed Mio", "initialized No Name", "replaced No Name", "completed No Name",
            ],
            events);
        Assert.False(mesh.IsAlive);
        Assert.All(model.SelfAndDescendants(), part => Assert.Equal(StageLayers.Player, Layers.NameOf(part.Layer)));
        // The capsule must have been fitted to the new model's height.
        Assert.InRange(Player.Owner.GetComponent<CapsuleCollider>()!.Height, 1.55f, 1.7f);

        var head = Bone(HumanBone.Head);
        Run(0.2f);
        Assert.Equal(new Color(0, 1, 1), model.GetComponent<Highlighter>()!.Color);
        Emotes.PlayEmote("pose-kneel", AnimationLayers.Emote, 0.25f);
        Run(0.5f);
        Assert.True(Bone(HumanBone.Head).Y < head.Y - 0.2f);
        // The flash is cyan 0.2 seconds after the replacement and has become fully transparent
        // half a second later. The kneeling in between shows that the emotes drive the bones of
        // the new model.
        Assert.Equal(0, model.GetComponent<Highlighter>()!.Color.A);
    }

    [Theory]
    [InlineData("empty")]
    [InlineData("cut")]
    [InlineData("headless")]
    [InlineData("too many vertices")]
    [InlineData("as high as a mountain")]
    public void A_bad_file_is_reported_after_the_call_and_the_model_stays(string fault)
    {
        var model = Wear();
        var file = RawGlb.Parse(FileOf(Doll));
        if (fault == "headless")
            file.Vrm["humanoid"]!["humanBones"]!.AsArray().RemoveAll(bone => (string?)bone!["bone"] == "head");
        if (fault == "too many vertices")
            file["accessors/0/count"] = int.MaxValue;
        if (fault == "as high as a mountain")
            Scale(file, 1000);

        // The cut file keeps its first 2000 bytes, so its beginning is still intact.
        var bytes = fault switch { "empty" => [], "cut" => file.ToBytes()[..2000], _ => file.ToBytes() };
        // Counted before loading, so a half-built model left in the scene would show in the
        // comparison at the end.
        var roots = Scene.Main.Roots.Count;
        var character = new InDeviceCharacterModel("Bad", CharacterType.Male);
        Player.ReplaceByModelBytes(bytes, character);
        Player.PlaceModelByBytes(bytes, character);
        // Recording starts only after both calls have returned. That two events still arrive
        // proves that errors are reported later and not within the call.
        var events = Record(Player);
        Host.StepUntil(() => events.Count == 2);

        Assert.All(events, text => Assert.Equal("Failed to load player character", text));
        Assert.Equal(model, Player.VRMObject);
        Assert.Equal(roots, Scene.Main.Roots.Count);
    }

    /// <summary>
    /// Speed and floor height must not depend on the model: at each scale one second of walking
    /// covers 4.5 to 5 units and ends at height 0.
    /// </summary>
    [Theory]
    [InlineData(0.001f, true)]
    [InlineData(10, true)]
    [InlineData(1, false)]
    public void A_model_that_is_tiny_huge_or_without_meshes_still_walks_on_the_floor(float scale, bool hasMeshes)
    {
        var file = RawGlb.Parse(FileOf(Doll));
        Scale(file, scale);
        // The filter takes all nodes or none. Without its mesh and skin a node still serves as a
        // bone.
        foreach (var node in file["nodes"].AsArray().Where(_ => !hasMeshes))
        {
            node!.AsObject().Remove("mesh");
            node.AsObject().Remove("skin");
        }

        Wear(file.ToBytes());
        Controller.MoveDirection = Vector3.UnitZ;
        Run(1);

        Assert.InRange(Position.Z, 4.5f, 5);
        Assert.Equal(0, Position.Y, 0.01f);
        Assert.True(MathUtil.IsFinite(Bone(HumanBone.Head)));
    }

    [Fact]
    public void Hair_comes_along_with_a_model_that_is_put_elsewhere_as_soon_as_it_has_come()
    {
        var model = new SceneObject("Model");
        var strand = new SceneObject("Strand", model);
        var tip = new SceneObject("Tip", strand);
        tip.Transform.LocalPosition = new Vector3(0, -0.1f, 0);
        model.AddComponent(new SpringBone { RootBones = [strand] });
        Host.Step();

        // Called before the move, so that the strand follows at once. The tip must hang 0.1 below
        // the new place after a single frame instead of trailing behind.
        PlayerUtil.AdjustVRMSpringBone(model);
        model.Transform.Position = new Vector3(5, 0, 0);
        Host.Step();
        AssertNear(new Vector3(5, -0.1f, 0), tip.Transform.Position);
    }

    [Fact]
    public void A_model_that_arrives_after_its_player_has_gone_is_destroyed_unannounced()
    {
        var events = Record(Player);
        // Copied to a list, because the live collection would come to include the late model and
        // Except would never find it.
        var roots = Scene.Main.Roots.ToList();
        Player.ReplaceByModelBytes(FileOf(Girl), new InDeviceCharacterModel("Late", CharacterType.Female));
        Player.Owner.DestroyNow();
        SceneObject? model = null;
        // Holds on to the first new root and waits until that same object is dead, which proves
        // that the model did arrive and was then destroyed.
        Host.StepUntil(() => (model ??= Scene.Main.Roots.Except(roots).FirstOrDefault()) is { IsAlive: false });

        Assert.Empty(events);
    }

    [Fact]
    public void A_device_model_hands_out_thumbnails_that_outlive_its_own()
    {
        var own = new Texture2D(new Picture(1, 1, [new Color32(255, 0, 0, 255)]));
        var info = new SceneObject("Model").AddComponent<ModelInfo>();
        info.SetUp(new InDeviceCharacterModel("Mio", CharacterType.Female, own));
        // Destroyed before a thumbnail is asked for, so the one handed out below cannot be this
        // texture and must still hold its red pixel.
        own.DestroyNow();
        Texture2D? given = null;
        info.LoadThumbnailImage(texture => given = texture);

        Assert.Equal(255, given!.ReadBack()[0, 0].R);
        Assert.Null(info.KelvoHubID);
    }

    /// <summary>
    /// Sets the scale on the root nodes of the scene only, replacing one that is there; the nodes
    /// below inherit it. Each root is an index, so root 3 leads to "nodes/3/scale".
    /// </summary>
    private static void Scale(RawGlb file, float scale)
    {
        foreach (var root in file["scenes/0/nodes"].AsArray())
            file[$"nodes/{root}/scale"] = new JsonArray(scale, scale, scale);
    }
}
