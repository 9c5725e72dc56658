using System.Collections;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;
using KelvoCore.Common.ScriptableObjects;
using KelvoCore.Common.Types;
using KelvoCore.Editing;
using KelvoCore.ModelGraph;
using KelvoCore.ModelGraph.Utils;
using KelvoCore.ModelIR.Builder.Scene;
using KelvoCore.ModelIR.Context;
using KelvoCore.ModelIR.Context.State;

namespace Kelvo;

/// <summary>
/// Everything between one editing context's document and its avatar in the scene, and the pass that carries edits across.
/// </summary>
internal sealed class LiveAvatar : IDisposable
{
    public const int TextureQuality = 30;

    private readonly Graph graph = new();
    private readonly GraphBuilder graphBuilder;
    private readonly AvatarContext avatarContext;

    /// <summary>
    /// Their textures are on show until the next build; a pass that is stopped leaves them to the one after it.
    /// </summary>
    private readonly List<AvatarState> replacedStates = [];

    private Skeleton? builtPose;
    private bool isDisposed;

    public LiveAvatar(Context context, ShaderLibrary shaderLibrary, SceneObject origin)
    {
        Context = context;
        Builder = new SceneAvatarBuilder(shaderLibrary, origin);
        avatarContext = new AvatarContext(Builder);
        graphBuilder = new GraphBuilder(context.RestorationInfo, null, TextureQuality);
    }

    public Context Context { get; }

    public SceneAvatarBuilder Builder { get; }

    public bool HasBeenBuilt => builtPose is not null;

    public bool IsLoadingTextures => graph.IsLoadingTextures;

    /// <summary>Whether a texture that the last pass had to do without has arrived since.</summary>
    public bool HasNewTextures => graph.CanResumePlugins;

    /// <summary>One update pass, in steps between which frames may pass.</summary>
    /// <param name="onCreated">Called after the very first build; it may dispose this avatar.</param>
    public IEnumerator Update(Func<AnimatorController?> controller, Action onCreated)
    {
        var requestsAtStart = Context.UpdateRequestCount;
        var isFirst = !HasBeenBuilt;
        var steps = graphBuilder.Build(graph, Context.ActiveModel);
        using (steps as IDisposable)
        {
            while (steps.MoveNext())
                yield return steps.Current;
        }

        // Swept first, so that what has left the document is neither loaded nor drawn, and cannot fail the pass.
        graphBuilder.CleanupCache(graph);
        yield return null;

        // The old look stays until the new one can be drawn whole: a layer without its image would blacken all below it.
        // Only one whose image has failed to load is left to a later pass, and never in the first avatar.
        foreach (var step in graph.LoadTextures().Concat(graph.StepPlugins(sync: isFirst)))
            yield return step;

        yield return null;
        Render(controller());
        yield return null;

        // Other shoes change the pose although no edit has asked for it.
        var pose = graph.PosedSkeleton;
        avatarContext.Build(Context.NeedsUpdateAvatar || pose != builtPose);
        builtPose = pose;
        if (isFirst)
            onCreated();

        if (isDisposed)
            yield break;

        yield return null;
        DisposeReplacedStates();

        // An edit that came while the pass ran leaves the flags up for the next.
        if (Context.UpdateRequestCount != requestsAtStart)
            yield break;

        Context.ClearNeedsUpdate();
        Context.ClearNeedsUpdateAvatar();
        Context.ClearUpdatePrioritized();
    }

    public void Dispose()
    {
        isDisposed = true;
        DisposeReplacedStates();
        avatarContext.Dispose();
        graph.Dispose();
    }

    private void Render(AnimatorController? controller)
    {
        var replaced = avatarContext.State;
        avatarContext.State = ProjectRenderingUtil.Render(graph, controller);
        if (replaced is not null)
            replacedStates.Add(replaced);
    }

    private void DisposeReplacedStates()
    {
        foreach (var state in replacedStates)
            state.Dispose();

        replacedStates.Clear();
    }
}
