/*
 * Runs a model updater on a test host and checks what its update passes announce, show and
 * release. Each test has a host and a starter character of its own: Show gives the updater, edits
 * go through the character or its context, and Settle or the host's step methods let the passes
 * run. Image reads go through a FlakyImages proxy, so a test can make them fail. Dispose asserts
 * that no errors were logged, so a test that provokes some has to clear the log before it ends.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using KelvoCore.Editing;
using Texture = KelvoCore.Common.AssetTypes.Texture;

namespace Kelvo.Tests;

public sealed class ModelUpdaterTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly StarterCharacter character;
    /// <summary>
    /// The storage proxy asks for this on image reads, so a change in mid-test counts from the next
    /// read on. A read that has just failed goes through at its next try, whatever the value.
    /// </summary>
    private bool imagesFail;

    public ModelUpdaterTests() =>
        character = new StarterCharacter(host, between: storage => FlakyImages.Before(storage, () => imagesFail));

    private Context Context => character.Context;

    public void Dispose()
    {
        // Taken before the host goes and asserted only after both disposals, so that a failing
        // check leaves neither undisposed.
        var errors = host.Errors;
        host.Dispose();
        character.Dispose();
        Assert.Empty(errors);
    }

    [Fact]
    public void Passes_announce_themselves_and_an_edit_made_during_one_is_shown_by_the_next()
    {
        var updater = character.Show();
        var heard = new List<string>();
        updater.OnModelUpdateStatusUpdate.AddListener(
            () => heard.Add(updater.IsUpdatingModel ? "begin" : $"end, stale: {Context.NeedsUpdate}"));
        var hipsAtFirst = 0f;
        updater.OnCreateModel.AddListener(() =>
        {
            // Editing here puts the change in the middle of the first pass, which therefore ends
            // stale and is followed by a second. The expected list has a single "created", so this
            // listener runs once and hipsAtFirst keeps the height from before the edit.
            heard.Add("created");
            hipsAtFirst = AnimatorOf(updater).Avatar!.HipsHeight;
            character.SetLegLength(1);
        });
        character.Settle();

        Assert.Equal(["begin", "created", "end, stale: True", "begin", "end, stale: False"], heard);
        Assert.InRange(AnimatorOf(updater).Avatar!.HipsHeight - hipsAtFirst, 0.01f, 0.3f);
        Assert.False(Context.NeedsUpdateAvatar || Context.UpdatePrioritized);
    }

    [Fact]
    public void A_standing_character_reports_its_bones_blinks_and_allocates_nothing()
    {
        var updater = character.Show();
        SkeletonUpdateEventArgs? seen = null;
        var reports = 0;
        updater.BoneIdsToObserve = ["J_Bip_C_Neck", "Nowhere"];
        updater.OnUpdateSkeleton.AddListener(skeleton => (seen, reports) = (skeleton, reports + 1));
        character.Settle();
        var face = updater.ModelOrigin!.FindChild("Face")!.GetComponent<SkinnedRenderer>()!;
        var blink = face.Mesh!.IndexOfBlendShape("Face.M_F00_000_00_Fcl_EYE_Close");

        // A collection that is still running in the background would disturb the count of bytes.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        host.Step();
        // The count covers this thread alone and must stay unchanged, so neither the loop below
        // nor the listener may allocate; the listener's tuple is a value type.
        var (deepestBlink, before) = (0f, GC.GetAllocatedBytesForCurrentThread());

        // The whole clip, since it has two blinks more than 200 frames apart.
        for (reports = 0; reports < 600;)
        {
            host.Step();
            deepestBlink = MathF.Max(deepestBlink, face.GetBlendShapeWeight(blink));
        }

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.InRange(deepestBlink, 90, 100);
        Assert.Equal(seen!.HumanoidSkeleton[HumanBone.Neck], Assert.Single(seen.Skeleton).Value);

        // Two steps with the animator off let pending reports pass before the count restarts. The
        // one report counted then comes from the change of the observed bones, and it is empty.
        AnimatorOf(updater).Enabled = false;
        host.Step(2);
        reports = 0;
        updater.BoneIdsToObserve = [];
        host.Step(5);
        Assert.Equal((1, 0), (reports, seen.Skeleton.Count));
    }

    [Fact]
    public void A_new_face_takes_the_place_of_the_old_one_without_a_dark_frame_between()
    {
        character.Show(animated: false).Rotation = MathUtil.Euler(0, 180, 0);
        host.Resize(120, 150);
        new SceneObject("Camera").AddComponent(new Camera { FieldOfView = 10, BackgroundColor = Color.White })
            .Transform.Position = new Vector3(0, 1.4f, -2);
        new SceneObject("Light").AddComponent<Light>().Transform.LookAt(new Vector3(0.3f, -0.4f, 1));
        character.Settle();
        var before = DarkShare();

        character.Wear("FaceSet/Cool");
        var darkest = 0.0;
        // Each DarkShare call draws a frame, and nothing else in the loop moves the host on. The
        // bound turns an update that never ends into a failed assertion instead of an endless
        // loop.
        for (var frame = 0; Context.NeedsUpdate && frame < 2000; frame++)
            darkest = Math.Max(darkest, DarkShare());

        Assert.False(Context.NeedsUpdate);
        Assert.InRange(darkest, 0, before + 0.02);

        double DarkShare() => host.Draw().Pixels.Average(pixel => pixel.R + pixel.G + pixel.B < 60 ? 1 : 0);
    }

    [Fact]
    public void A_picture_that_comes_only_at_the_second_try_is_shown_by_one_more_pass()
    {
        var updater = character.Show(animated: false);
        character.Settle();
        var passes = 0;
        updater.OnModelUpdateStatusUpdate.AddListener(() => passes += updater.IsUpdatingModel ? 1 : 0);

        // Set only after the first avatar is complete, so that just the reads for the new lips
        // fail. Each succeeds when repeated, which takes the second pass; the 30 steps after
        // settling would reveal a third.
        imagesFail = true;
        character.Wear("Lip/Full");
        host.StepUntil(() => passes == 2);
        character.Settle();
        host.Step(30);
        Assert.Equal(2, passes);
        host.ClearLog();
    }

    [Fact]
    public void The_first_avatar_comes_once_a_layer_whose_image_is_lost_has_been_taken_off()
    {
        var lips = Context.ActiveModel.Transferables.Values.Single(preset => preset.TypeId == "TransferableType.F00.Lip");
        var (imageId, image) = lips.Collection.Common.Images.First();
        var textureId = image.AssetImage.SharedElementInfo.SharedElementId;

        // Layers on a texture of the preset's own stay in the graph until they are swept.
        foreach (var texture in lips.Collection.Common.Textures.Values)
        {
            texture.MergeKey = null;
            texture.ImageIdOverride = imageId;
        }

        // The character was built with the proxy in between, so the storage of its context can be
        // cast to it. As LostId is set before Show, the image is already lost to the first pass.
        var storage = Context.RestorationInfo.AssetStorage;
        ((FlakyImages)storage).LostId = storage.GetAsset<Texture, KelvoCore.Protobuf.Texture>(textureId).GetImageId(30);
        var updater = character.Show();
        host.StepUntil(() => host.Errors.Count > 0 && !updater.IsUpdatingModel);
        Assert.Empty(updater.ModelOrigin!.Children);

        host.Await((done, fail) => Context.RemoveTransferablesWithType([lips.TypeId], done, fail));
        character.Settle();
        Assert.NotNull(updater.ModelOrigin.FindChild("Face"));
        host.ClearLog();
    }

    [Fact]
    public void Other_shoes_or_none_land_the_avatar_again()
    {
        var updater = character.Show(animated: false);
        Action[] changes =
        [
            () => character.Wear("Shoes/2"),
            () => host.Await((done, fail) => Context.RemoveTransferablesWithType(["TransferableType.F00.Shoes"], done, fail)),
            () => character.Wear("Shoes/3"),
        ];
        foreach (var change in changes)
        {
            change();
            character.Settle();
            // The lowest posed vertex of all parts has to lie at floor height, whether it belongs
            // to a shoe or, after the removal, to the body.
            var lowest =
                updater.ModelOrigin!.GetComponentsInTree<SkinnedRenderer>()
                    .SelectMany(part => part.PosedVertices()).Min(at => at.Y);
            Assert.Equal(0, lowest, 1e-5f);
        }
    }

    [Fact]
    public void Disabling_it_within_a_pass_gives_back_every_texture_and_enabling_it_starts_over()
    {
        var updater = character.Show();
        var textures = new List<GpuTexture>();
        var creations = 0;
        updater.OnCreateModel.AddListener(() =>
        {
            textures.AddRange(updater.ModelOrigin!.GetComponentsInTree<SkinnedRenderer>().SelectMany(part => part.Materials)
                .SelectMany(material => material!.Textures.Values).Select(slot => slot.Texture).OfType<GpuTexture>());
            // The first creation compares 1 > 1 and so disables the updater from within its own
            // event; the second gives true and leaves it on.
            updater.Enabled = ++creations > 1;
        });
        host.StepUntil(() => creations == 1);
        host.Step(2);
        Assert.Equal((false, 0), (updater.IsUpdatingModel, updater.ModelOrigin!.Children.Count));
        Assert.NotEmpty(textures);
        Assert.DoesNotContain(textures, texture => texture.IsAlive);

        updater.AnimatorTrigger("TriggerHome");
        Assert.Equal("Animation trigger 'TriggerHome' triggered. However model is not initialized", host.Entries[^1].Text);

        updater.Enabled = true;
        character.Settle();
        Assert.Equal((2, true), (creations, updater.ModelOrigin.FindChild("Face")!.IsActiveInHierarchy));
    }

    [Fact]
    public void A_pass_that_keeps_failing_is_logged_once_and_leaves_the_avatar_standing()
    {
        var updater = character.Show();
        character.Settle();
        var parts = updater.ModelOrigin!.Children.Count;

        // The null preset makes the passes fail. Ten steps must log one error only, leave the
        // context stale and keep the parts already shown.
        Context.ActiveModel.Transferables["Broken"] = null!;
        Context.MarkNeedsUpdate();
        host.Step(10);
        Assert.Single(host.Errors);
        Assert.Equal((true, parts), (Context.NeedsUpdate, updater.ModelOrigin.Children.Count));

        // Cleared before the preset is removed, so that Dispose still checks the pass that
        // follows.
        host.ClearLog();
        Context.ActiveModel.Transferables.Remove("Broken");
        character.Settle();
    }

    private static Animator AnimatorOf(KelvoCoreModelUpdater updater) => updater.ModelOrigin!.GetComponent<Animator>()!;
}
