/*
 * Checks that values set on a model view reach the avatar it shows, both before and after it is
 * placed on a UI canvas. The first test wires the view to a starter character's context, records
 * its events in a list and lets the host run until the avatar is complete, then changes the scale,
 * the animation and finally the context. The second uses a view that is never placed.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;

namespace Kelvo.Tests;

public sealed class ModelViewTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly Resources resources = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void Values_set_before_the_page_is_placed_show_one_character_and_later_ones_follow()
    {
        using var character = new StarterCharacter(host);
        var heard = new List<string>();
        SkeletonUpdateEventArgs? skeleton = null;
        var view = new KelvoCoreModelTransform
        {
            KelvoCoreContext = character.Context,
            KelvoCoreShaderLibrary = resources.KelvoCoreShaderLibrary,
            ModelAnimatorController = resources.KelvoCoreF00AnimatorController,
            ModelOriginTransformName = "Hero",
            Position = Vector3.UnitX,
            BoneIdsToObserve = ["J_Bip_C_Neck"],
            OnUpdateSkeleton = { seen => skeleton = seen },
        };
        view.OnCreateModel.AddListener(() => heard.Add($"created {view.ModelOrigin?.Name}"));
        view.OnModelUpdateStatusUpdate.AddListener(() => heard.Add($"updating {view.IsUpdatingModel}"));
        view.Place(UICanvas.Create().Owner);
        character.Settle();

        var animator = view.ModelOrigin!.GetComponentInTree<Animator>()!;
        Assert.Equal(["updating True", "created Hero", "updating False"], heard);
        Assert.Equal(
            (Vector3.UnitX, resources.KelvoCoreF00AnimatorController),
            (view.ModelOrigin.Transform.Position, animator.Controller));
        Assert.Equal(["J_Bip_C_Neck"], skeleton!.Skeleton.Keys);

        view.Scale = new Vector3(2);
        view.AnimatorTrigger("TriggerTops");
        host.Step(10);
        // The 3 events are those of the first pass: neither the new scale nor the trigger may
        // start another one.
        Assert.Equal((new Vector3(2), "Tops", 3), (view.ModelOrigin.Transform.LocalScale, animator.GetState().Name, heard.Count));

        // Without a context the avatar's parts go but the origin stays, so it can still be asked
        // for its children.
        view.KelvoCoreContext = null;
        host.Step();
        Assert.Empty(view.ModelOrigin.Children);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void A_trigger_before_the_page_is_placed_is_only_logged()
    {
        new KelvoCoreModelTransform().AnimatorTrigger("Wave");

        var warning = new LogEntry(
            LogLevel.Warning, "Animation trigger 'Wave' triggered. However KelvoCoreModelUpdater is not initialized");
        Assert.Equal([warning], host.Entries);
    }
}
