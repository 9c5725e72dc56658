/*
 * Exercises the plug-in graph: change counting, update order, background loading, failed loads,
 * lookups and cache sweeping. Tests build links with AddLink and textures with AddTexture, connect
 * them by id, and run passes while stepping the host so that delayed storage answers can arrive. A
 * link adds its name to computed only when it really computes, so that list shows both the order
 * and the skipped work.
 */
using Kelvo.Engine;
using Kelvo.Engine.Hosting;
using KelvoCore.Editing;
using KelvoCore.ModelGraph;
using KelvoCore.Restorable;

namespace KelvoCore.Tests.Graphs;

public sealed class GraphTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly SmallCharacter character = new();
    private readonly Graph graph = new();
    private readonly List<string> computed = [];

    public void Dispose()
    {
        graph.Dispose();
        host.Dispose();
    }

    /// <summary>
    /// A float one step away counts as different, while colours have a tolerance between 0.000005
    /// and 0.00002. Setting a key for the first time counts even when the value is zero or null,
    /// and ids with the same text but of different kinds differ.
    /// </summary>
    [Fact]
    public void Only_a_value_that_differs_is_a_change_and_a_texture_raises_no_flag()
    {
        (Action<ObjectSet> Set, long Growth, bool Flag)[] cases =
        [
            (set => set.Set(new ObjectSetFloatKey("a"), 1), 0, false),
            (set => set.Set(new ObjectSetFloatKey("a"), 1.0000001f), 1, true),
            (set => set.Set(new ObjectSetColorKey("a"), new Color(0.000005f, 0, 0)), 0, false),
            (set => set.Set(new ObjectSetColorKey("a"), new Color(0.00002f, 0, 0)), 1, true),
            (set => set.Set(new ObjectSetVectorKey("a"), Vector4.Zero), 1, true),
            (set => set.Set(new ObjectSetMatrixKey("a"), Matrix4x4.CreateTranslation(0, 0, 1)), 1, true),
            (set => set.Set(new ObjectSetTextureKey("a"), new ConcreteTextureId("t")), 0, false),
            (set => set.Set(new ObjectSetTextureKey("a"), new ProceduralTextureId("t")), 1, false),
            (set => set.Set(new ObjectSetTextureKey("b"), null), 1, false),
        ];
        // A new set starts at revision 1 and the four values below bring it to 5, the base that
        // each case adds to.
        Assert.All(cases, change =>
        {
            var set = new ObjectSet(new ObjectSetId("set"));
            set.Set(new ObjectSetFloatKey("a"), 1);
            set.Set(new ObjectSetColorKey("a"), Color.Black);
            set.Set(new ObjectSetMatrixKey("a"), Matrix4x4.Identity);
            set.Set(new ObjectSetTextureKey("a"), new ConcreteTextureId("t"));
            // The setup raised the flag; clearing it leaves the revision alone, so only the case
            // under test can raise it again.
            set.ClearNeedsUpdateDependents();

            change.Set(set);

            Assert.Equal((5 + change.Growth, change.Flag), (set.Revision, set.NeedsUpdateDependents));
        });
    }

    [Fact]
    public void A_texture_that_arrives_late_runs_its_chain_in_order_and_counts_once_for_a_material()
    {
        character.Storage.AnswersLater = true;
        // Created in reverse, so the order of computation must come from the connections.
        var (last, middle, first) = (AddLink("last"), AddLink("middle"), AddLink("first"));
        last.Connect(Link.Input, new ProceduralTextureId("middle"));
        middle.Connect(Link.Input, new ProceduralTextureId("first"));
        first.Connect(Link.Input, AddTexture("red").ConcreteTextureId);
        var set = new ObjectSet(new ObjectSetId("set"));
        set.Set(new ObjectSetTextureKey("a"), new ProceduralTextureId("last"));
        set.Set(new ObjectSetTextureKey("b"), new ProceduralTextureId("middle"));
        graph.ObjectSetCollection.Add(set);

        // The red texture is not there yet, so first gives up and stays due, while middle and last
        // compute from the outputs they have. Both textures of the set change, yet the revision
        // goes from 3 to 4, one step for the pass.
        Assert.False(graph.UpdateAllPlugins());
        Assert.Equal((true, 4, false), (first.NeedsUpdate, set.Revision, graph.CanResumePlugins));
        host.StepUntil(() => graph.CanResumePlugins);
        Assert.True(graph.UpdateAllPlugins());
        // A third pass finds nothing changed: no link computes and the revision stays at 5.
        Assert.True(graph.UpdateAllPlugins());

        Assert.Equal(["middle", "last", "first", "middle", "last"], computed);
        Assert.Equal((false, 5, false), (first.NeedsUpdate, set.Revision, graph.CanResumePlugins));
    }

    [Fact]
    public void Plug_ins_that_feed_each_other_are_refused()
    {
        AddLink("a").Connect(Link.Input, new ProceduralTextureId("b"));
        AddLink("b").Connect(Link.Input, new ProceduralTextureId("a"));

        // The order is settled before any link runs, so nothing was computed.
        Assert.Equal("Not a DAG", Assert.Throws<InvalidOperationException>(graph.UpdateAllPluginsSync).Message);
        Assert.Empty(computed);
    }

    [Theory]
    [InlineData("red")]
    [InlineData("png:red")]
    public void A_background_load_that_fails_is_tried_again_by_the_next_pass(string failing)
    {
        character.Storage.AnswersLater = true;
        character.Storage.Failures[failing] = new IOException();
        AddLink("link").Connect(Link.Input, AddTexture("red").ConcreteTextureId);

        graph.UpdateAllPlugins();
        host.StepUntil(() => host.Errors.Count > 0);
        // A failed load gives no reason to resume; the next pass has to start it again.
        Assert.False(graph.CanResumePlugins);

        character.Storage.Failures.Clear();
        graph.UpdateAllPlugins();
        host.StepUntil(() => graph.CanResumePlugins);
    }

    [Fact]
    public void Late_bytes_change_neither_a_removed_texture_nor_one_that_was_loaded_meanwhile()
    {
        character.Storage.AnswersLater = true;
        var (removed, overtaken) = (AddTexture("red"), AddTexture("white"));
        removed.RestoreResourcesAsync(character.Info);
        overtaken.RestoreResourcesAsync(character.Info);
        // One step leaves both loads under way; one texture is then removed and the other loaded
        // synchronously before the late answers arrive.
        host.Step();

        graph.ConcreteTextureCollection.Remove(removed.ConcreteTextureId);
        var loaded = graph.GetTexture(overtaken.ConcreteTextureId).GetSync().TextureBody;
        host.Step(frames: 3);

        Assert.Null(removed.TextureBody);
        Assert.Same(loaded, overtaken.TextureBody);
    }

    [Theory]
    [InlineData("no such texture")]
    [InlineData("no such image")]
    [InlineData("broken image")]
    public void Loading_does_not_wait_for_a_texture_that_will_never_come(string assetId)
    {
        character.Storage.AnswersLater = true;
        character.Storage.AddAsset("junk", [1, 2, 3])
            .AddAsset("no such image", new Pb.Texture { AssetHeader = new(), ImageIds = { [10] = "gone" } })
            .AddAsset("broken image", new Pb.Texture { AssetHeader = new(), ImageIds = { [10] = "junk" } });
        var good = AddTexture("red");
        AddLink("bad").Connect(Link.Input, AddTexture(assetId).ConcreteTextureId);
        AddLink("good").Connect(Link.Input, good.ConcreteTextureId);
        // The failure may be thrown at the first step or logged instead; the last assertion counts
        // both and wants exactly one.
        var refusal = Record.Exception(() => graph.LoadTextures().First());

        using var steps = graph.LoadTextures().GetEnumerator();
        // Each check takes one step of the enumeration, which must end although the bad texture
        // never loads.
        host.StepUntil(() => !steps.MoveNext());

        Assert.NotNull(good.TextureBody);
        Assert.Equal(1, host.Errors.Count + (refusal is null ? 0 : 1));
    }

    [Fact]
    public void Lookups_say_what_is_wrong()
    {
        Assert.Equal(
            "PartSetId x not found", Assert.Throws<InvalidOperationException>(() => graph.SetActivePartSet(new("x"))).Message);
        Assert.StartsWith("meshId cannot be null", Assert.Throws<ArgumentNullException>(() => graph.GetMesh(null)).Message);
        // The text exists, but as a concrete id, and the two kinds are looked up apart.
        Assert.Throws<KeyNotFoundException>(
            () => graph.GetTexture(new ProceduralTextureId(AddTexture("red").ConcreteTextureId.Value)));
        Assert.Throws<KeyNotFoundException>(() => graph.PluginInstanceCollection.Remove(new("x")));
    }

    [Fact]
    public void A_cache_keeps_what_a_pass_asked_for_and_sweeps_the_rest()
    {
        var accessed = new AccessedCacheListCollection();
        NodeCache<string> cache = new(accessed), other = new(accessed);
        foreach (var key in new[] { "got", "tried", "looked at", "read elsewhere" })
            cache.Add(key, key);

        // Adding marks an entry as used, so without this clear nothing would be swept.
        accessed.Clear();
        cache.Get("got");
        cache.TryGet("tried", out _);
        cache.Add("new", "new");
        // Both caches share one record of accesses, yet using the same key in the other cache does
        // not protect this one's entry.
        other.Add("read elsewhere", "");
        // IsInUse only asks and does not mark, so the entry can still be swept.
        Assert.False(cache.IsInUse("looked at") || cache.TryGet("absent", out _));
        List<string> swept = [];
        cache.Sweep(swept.Add);

        Assert.Equal(["looked at", "read elsewhere"], swept);
        Assert.Throws<KeyNotFoundException>(() => cache.Get("looked at"));
    }

    private ConcreteTexture AddTexture(string assetId)
    {
        var texture = new ConcreteTexture(new ConcreteTextureId(assetId), assetId, quality: 30);
        graph.ConcreteTextureCollection.Add(character.Info, texture);
        return texture;
    }

    /// <summary>
    /// Publishes the output as a procedural texture with the link's name, so another link can
    /// connect to it by name, even before it is added.
    /// </summary>
    private PluginInstance AddLink(string name)
    {
        var instance = PluginInstance.AddTo(graph, "Link", new Link(() => computed.Add(name)));
        graph.ProceduralTextureCollection.Add(character.Info, new ProceduralTexture(new(name), graph, instance.Id, Link.Output));
        return instance;
    }

    private sealed class Link(Action compute) : IPluginImplementation
    {
        public static readonly PluginInputKey Input = new("In");
        public static readonly PluginTextureOutputKey Output = new("Out");

        public void Initialize(PluginImplementationArgs args) =>
            (args.Inputs[Input], args.TextureOutputs[Output]) = (new(), new());

        public bool Update(PluginImplementationArgs args, bool sync)
        {
            var source = args.Project.GetTexture((TextureId?)args.Inputs[Input].Reference);
            // False tells the pass that this plug-in is unfinished and stays due.
            if (source.GetAsync(out var input) != RestorationState.Restored)
                return false;

            // Computes when the source changed or when this plug-in itself is due; otherwise it
            // counts as finished without computing.
            if (!input!.NeedsUpdateDependents && !args.NeedsUpdate)
                return true;

            compute();
            // This flag is what makes the next link in the chain compute in the same pass.
            args.TextureOutputs[Output].NeedsUpdateDependents = true;
            args.NotifyUpdated();
            return true;
        }

        public void Dispose()
        {
        }
    }
}
