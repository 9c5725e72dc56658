using System.IO.Hashing;
using System.Reflection;
using System.Runtime.InteropServices;
using Kelvo.Engine;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using KelvoCore.AssetStorage;
using KelvoCore.Editing;

namespace Kelvo.Tests.Avatar;

public sealed class ModelUpdaterTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly StarterCharacter character;

    public ModelUpdaterTests() => character = new StarterCharacter(host, between: LateImages.Before);

    private Context Context => character.Context;

    public void Dispose()
    {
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
        var (deepestBlink, before) = (0f, GC.GetAllocatedBytesForCurrentThread());
        for (reports = 0; reports < 200;)
        {
            host.Step();
            deepestBlink = MathF.Max(deepestBlink, face.GetBlendShapeWeight(blink));
        }

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.InRange(deepestBlink, 90, 100);
        Assert.Equal(seen!.HumanoidSkeleton[HumanBone.Neck], Assert.Single(seen.Skeleton).Value);

        AnimatorOf(updater).Enabled = false;
        host.Step(2);
        (reports, updater.BoneIdsToObserve) = (0, []);
        host.Step(5);
        Assert.Equal((1, 0), (reports, seen.Skeleton.Count));
    }

    [Fact]
    public void After_any_edits_undos_and_redos_the_avatar_equals_one_built_afresh()
    {
        var random = new Random(7);
        string[] presets =
        [
            "Shoes/1", "Shoes/2", "Shoes/3", "Tops/2", "Tops/4", "Bottoms/3", "Onepiece/1", "Socks/2", "HairFront/003",
            "HairSet/princess", "FaceSet/Cool", "Lip/Full", "Eyebrow/Bold", "ClothingSet/autumn-walk",
        ];
        var updater = character.Show(animated: false);
        for (var round = 0; round < 3; round++)
        {
            for (var edit = 0; edit < 12; edit++)
            {
                EditAtRandom();

                // Often too short for the pass, and now and then it is broken off.
                host.Step(random.Next(4));
                if (random.Next(5) == 0)
                    updater.StopAvatarUpdateCoroutine();
            }

            character.Settle();
            var copy = new Context(Context.RestorationInfo, Context.UpdateInfo, Context.ActiveModel.CloneSpecificDeep(), "F00");
            var fresh = character.Show(animated: false, copy);
            host.StepUntil(() => !copy.NeedsUpdate);
            character.Settle();
            Assert.Equal(Describe(fresh), Describe(updater));
            fresh.Owner.DestroyNow();
        }

        void EditAtRandom()
        {
            var color = new Color(random.NextSingle(), random.NextSingle(), random.NextSingle());
            switch (random.Next(9))
            {
                case 0: character.SetLegLength(color.R); break;
                case 1: character.SetSkinColor(color); break;
                case 2: Context.SetHairSetColor(color, color, color); break;
                case 3 or 4 when Context.CanUndo: character.Await(Context.UndoAsync); break;
                case 5 or 6 when Context.CanRedo: character.Await(Context.RedoAsync); break;
                default: character.Wear(presets[random.Next(presets.Length)]); break;
            }
        }
    }

    [Fact]
    public void A_picture_that_arrives_after_its_pass_is_shown_by_one_more()
    {
        var updater = character.Show(animated: false);
        character.Settle();
        var passes = 0;
        updater.OnModelUpdateStatusUpdate.AddListener(() => passes += updater.IsUpdatingModel ? 1 : 0);

        character.Wear("Lip/Full");
        host.StepUntil(() => passes == 2, timeoutSeconds: 10);
        character.Settle();
        host.Step(30);
        Assert.Equal(2, passes);
    }

    [Fact]
    public void Other_shoes_or_none_land_the_avatar_again()
    {
        var updater = character.Show(animated: false);
        Action[] changes =
        [
            () => character.Wear("Shoes/2"),
            () => character.Await((done, fail) => Context.RemoveTransferablesWithType(["TransferableType.F00.Shoes"], done, fail)),
            () => character.Wear("Shoes/3"),
        ];
        foreach (var change in changes)
        {
            change();
            character.Settle();
            var lowest =
                updater.ModelOrigin!.GetComponentsInTree<SkinnedRenderer>().SelectMany(part => part.PosedVertices()).Min(at => at.Y);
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

        Context.ActiveModel.Transferables["Broken"] = null!;
        Context.MarkNeedsUpdate();
        host.Step(10);
        Assert.Single(host.Errors);
        Assert.Equal((true, parts), (Context.NeedsUpdate, updater.ModelOrigin.Children.Count));

        host.ClearLog();
        Context.ActiveModel.Transferables.Remove("Broken");
        character.Settle();
    }

    private static Animator AnimatorOf(KelvoCoreModelUpdater updater) => updater.ModelOrigin!.GetComponent<Animator>()!;

    /// <summary>Bones at rest, springs, and each renderer with its vertices, values and pixels; not the ids, nor the order.</summary>
    private static List<string> Describe(KelvoCoreModelUpdater updater)
    {
        var origin = updater.ModelOrigin!;
        var springs = origin.GetComponents<SpringBone>();
        springs.ForEach(spring => spring.Setup());
        var pixels = new Dictionary<GpuTexture, ulong>();
        IEnumerable<string> lines =
        [
            .. origin.FindChild("Root")!.SelfAndDescendants().Select(bone => $"{bone.PathFrom(origin)} {bone.Transform.LocalToWorld}"),
            .. springs.Select(spring => $"{Names(spring.RootBones)} {spring.Stiffness} {spring.ColliderGroups.Length}"),
            .. origin.GetComponentsInTree<SkinnedRenderer>().Select(part =>
                $"{Hash(part.Mesh!.Vertices)} {Names(part.Bones)} {string.Join(' ', part.Materials.Select(Values))}"),
        ];
        return [.. lines.Order()];

        string Values(RenderMaterial? material) => string.Join(' ', ((string[])
        [
            .. material!.Floats.Select(value => $"{value}"),
            .. material.Vectors.Select(value => $"{value}"),
            .. material.Textures.Select(slot => $"{slot.Key} {Pixels(slot.Value.Texture)}"),
        ]).Order());

        ulong Pixels(GpuTexture? texture) =>
            texture is null ? 0 : pixels.TryGetValue(texture, out var hash) ? hash : pixels[texture] = Hash(texture.ReadBack().Pixels);

        static string Names(SceneObject?[] bones) => string.Join(',', bones.Select(bone => bone.OrNull()?.Name));

        static ulong Hash<T>(T[] values) where T : struct => XxHash3.HashToUInt64(MemoryMarshal.AsBytes(values.AsSpan()));
    }

    /// <summary>A storage whose images, when they are asked for in the background, take a frame.</summary>
    public class LateImages : DispatchProxy
    {
        private IAssetStorage storage = null!;

        public static IAssetStorage Before(IAssetStorage storage)
        {
            var late = Create<IAssetStorage, LateImages>();
            ((LateImages)late).storage = storage;
            return late;
        }

        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
        {
            if (targetMethod!.Name != nameof(IAssetStorage.GetAssetBytesAsync))
                return targetMethod.Invoke(storage, args);

            MainThread.Post(() => targetMethod.Invoke(storage, args));
            return null;
        }
    }
}
