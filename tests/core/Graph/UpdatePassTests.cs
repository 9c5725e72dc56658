/*
 * Tests update passes as a whole: an incremental pass must end where a fresh graph ends, an idle
 * pass must do no work, and textures must be freed when their last holder lets go. The inherited
 * Character is edited, Update brings the live graph in line, and the outcome is compared by
 * description, node counts, a fingerprint of instances and revisions, or the IsAlive flag of the
 * GPU textures. Checks of IsAlive come after Host.Step.
 */
using Kelvo.Engine.Drawing;
using KelvoCore.ModelGraph;
using KelvoCore.ModelGraph.Utils;
using KelvoCore.ModelIR.Builder;
using KelvoCore.ModelIR.Context;
using KelvoCore.ModelIR.Context.State;
using Color = Kelvo.Engine.Color;

namespace KelvoCore.Tests.Graphs;

public sealed class UpdatePassTests : GraphFixture
{
    private static readonly Color Yellow = new(1, 1, 0);

    /// <summary>
    /// Ordered by part, material and slot, which the list of flags in one test relies on. OfType
    /// drops empty slots, and a texture used by two slots appears twice.
    /// </summary>
    private GpuTexture[] Textures =>
    [
        .. Parts.SelectMany(part => part.GetMaterialStates()).SelectMany(material => material.GetTextureParameters().Values)
            .Select(slot => slot.GetTexture()).OfType<GpuTexture>(),
    ];

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_every_edit_the_graph_gives_what_a_fresh_one_gives_and_holds_nothing_more(bool loadsTakeTime)
    {
        Character.Storage.AnswersLater = loadsTakeTime;
        // The edits build on each other: the recolouring needs the Tint put on earlier, and the
        // last one returns to the bare model.
        Action[] edits =
        [
            () => { },
            () => Character.WearShoes(),
            () => Character.WearTint("Tint", Yellow, image: "white"),
            () => Character.Wear("Shape", preset => preset.SetPose("legs", 0.7f)),
            () => Character.WearHair(),
            () => Character.WearTint("Blush", new(1, 0.5f, 0.5f), priority: -1, image: "red"),
            () => Character.Model.Transferables["Tint"].Collection.Common.Colors.Values.Single().Value = new(0.5f, 0, 1),
            () => Character.TakeOff("Blush"),
            () => Character.Wear("Tan", preset => preset.AddPartGroup("Tan")),
            () => Character.Wear("Shape", preset => preset.SetBlendShape("Body", "Body", "slim", 1)),
            () => Character.WearHair(),
            () => Character.TakeOff("Tan"),
            () => Character.TakeOff("Shoes"),
            () => Character.Model.Transferables.Clear(),
        ];
        foreach (var edit in edits)
        {
            edit();
            using var fresh = new LiveGraph(Host, Character.Info);
            var updated = loadsTakeTime ? Live.UpdateTwice(Character.Model) : Update();

            Assert.Equal(fresh.Update(Character.Model).Describe(), updated.Describe());
            // Equal output would not show nodes left over from earlier edits; the counts do.
            Assert.Equal(NodeCounts(fresh.Graph), NodeCounts(Live.Graph));
        }

        Assert.Empty(Host.Errors);
    }

    [Fact]
    public void A_pass_over_an_unchanged_document_loads_makes_and_computes_nothing()
    {
        Character.WearShoes();
        Character.WearHair();
        Character.WearTint("Tint", Yellow);
        Update();
        Update();
        var before = Fingerprint();

        Update();

        Assert.Equal(before, Fingerprint());

        // Reads show loading, the instances show making, and the revisions show computing.
        object?[] Fingerprint() =>
        [
            Character.Storage.Reads.Count, Live.Graph.PosedSkeleton, Body.Revision,
            .. Live.Graph.PluginInstanceCollection, .. Textures,
            .. Parts.Select(part => (part.CacheId, part.GetMeshState().CacheId, part.GetMeshState().Revision)),
            .. Parts.SelectMany(part => part.GetMaterialStates()).Select(material => (material.CacheId, material.Revision)),
        ];
    }

    [Fact]
    public void Textures_live_until_the_graph_and_every_state_and_clone_have_let_go()
    {
        Character.WearShoes();
        Character.WearTint("Tint", Yellow);
        Update();
        var (textures, clone) = (Textures, Body.CloneDeep());
        var context = new AvatarContext(new IdleBuilder()) { State = ProjectRenderingUtil.Render(Live.Graph, null) };

        Live.Dispose();
        context.Dispose();
        // A second Dispose must not release again, or it would take away references that the clone
        // still relies on.
        context.Dispose();
        Host.Step();
        // The third texture was held by graph and state alone; the clone keeps the other three
        // until it is disposed.
        Assert.Equal([true, true, false, true], textures.Select(texture => texture.IsAlive));

        clone.Dispose();
        Host.Step();
        Assert.DoesNotContain(textures, texture => texture.IsAlive);
    }

    [Fact]
    public void A_render_that_fails_gives_back_the_references_that_it_took()
    {
        Update();
        var textures = Textures;
        Character.WearShoes();
        Character.Storage.Failures["png:red"] = new IOException();

        // References left behind by this failed pass would keep the textures alive after Live is
        // disposed.
        Assert.ThrowsAny<Exception>(Update);
        Live.Dispose();
        Host.Step();

        Assert.DoesNotContain(textures, texture => texture.IsAlive);
    }

    private static int[] NodeCounts(Graph graph) =>
    [
        graph.PartInstanceCollection.Count, graph.MaterialCollection.Count, graph.ObjectSetCollection.Count,
        graph.PluginInstanceCollection.Count, graph.ConcreteMeshCollection.Count, graph.ProceduralMeshCollection.Count,
        graph.ConcreteSkeletonCollection.Count, graph.ConcreteTextureCollection.Count, graph.ProceduralTextureCollection.Count,
    ];

    /// <summary>
    /// Does nothing, so the context's only part in the test is to own the state.
    /// </summary>
    private sealed class IdleBuilder : IAvatarBuilder
    {
        public void Build(AvatarState avatarState, BlendShapeState? blendShapeState, bool needsUpdateAvatar)
        {
        }

        public void Dispose()
        {
        }
    }
}
