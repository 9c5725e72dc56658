using Kelvo.Engine.Hosting;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Editing;
using KelvoCore.ModelGraph;
using KelvoCore.ModelGraph.Utils;
using KelvoCore.ModelIR.Context.State;
using KelvoCore.Restorable;

namespace KelvoCore.Tests.Graphs;

/// <summary>A graph with its builder and its latest state, and the update that leads from one to the other.</summary>
internal sealed class LiveGraph(TestHost host, RestorationInfo info) : IDisposable
{
    private AvatarState? state;

    public Graph Graph { get; } = new();
    public GraphBuilder Builder { get; } = new(info, null, textureQuality: 30);
    public AvatarState State => state!;

    /// <summary>One whole pass, which waits for its textures.</summary>
    public AvatarState Update(Model model) => Update(model, loadsFirst: true);

    /// <summary>A pass that does not wait for textures, and another once they are there.</summary>
    public AvatarState UpdateTwice(Model model)
    {
        Update(model, loadsFirst: false);
        host.StepUntil(() => !Graph.IsLoadingTextures);
        return Graph.CanResumePlugins ? Update(model, loadsFirst: false) : State;
    }

    public void Dispose()
    {
        state?.Dispose();
        Graph.Dispose();
    }

    private AvatarState Update(Model model, bool loadsFirst)
    {
        for (var steps = Builder.Build(Graph, model); steps.MoveNext();)
        {
            if (steps.Current is not null)
                host.Step();
        }

        foreach (var _ in loadsFirst ? Graph.LoadTextures() : [])
            host.Step();

        if (state is null)
            Graph.UpdateAllPluginsSync();
        else
            Graph.UpdateAllPlugins();

        (var former, state) = (state, ProjectRenderingUtil.Render(Graph, null));
        former?.Dispose();
        Builder.CleanupCache(Graph);
        return state;
    }
}
