using Kelvo.Engine.Hosting;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Editing;
using KelvoCore.ModelGraph;
using KelvoCore.ModelGraph.Utils;
using KelvoCore.ModelIR.Context.State;
using KelvoCore.Restorable;

namespace KelvoCore.Tests.Graphs;

/// <summary>A graph with its builder and its latest state, updated in the order in which the program does it.</summary>
internal sealed class LiveGraph(TestHost host, RestorationInfo info) : IDisposable
{
    private AvatarState? state;

    public Graph Graph { get; } = new();
    public GraphBuilder Builder { get; } = new(info, null, textureQuality: 30);
    public AvatarState State => state!;

    /// <summary>One whole pass; only the first waits for textures.</summary>
    public AvatarState Update(Model model)
    {
        for (var steps = Builder.Build(Graph, model); steps.MoveNext();)
        {
            if (steps.Current is not null)
                host.Step();
        }

        if (state is null)
            Graph.UpdateAllPluginsSync();
        else
            Graph.UpdateAllPlugins();

        (var former, state) = (state, ProjectRenderingUtil.Render(Graph, null));
        former?.Dispose();
        Builder.CleanupCache(Graph);
        return state;
    }

    /// <summary>A pass, and another for the textures that it had to wait for.</summary>
    public AvatarState Settle(Model model)
    {
        Update(model);
        host.Step(frames: 3);
        return Graph.CanResumePlugins ? Update(model) : State;
    }

    public void Dispose()
    {
        state?.Dispose();
        Graph.Dispose();
    }
}
