using System.Collections;
using System.Text.RegularExpressions;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;
using KelvoCore.Common.Engine;
using KelvoCore.Common.ScriptableObjects;
using KelvoCore.Editing;

namespace Kelvo;

/// <summary>
/// Shows the character of an editing context and keeps it current: whenever the context asks for it, an update pass runs,
/// for a slice of each frame until it is done. Between passes it reports how the bones move.
/// </summary>
public sealed partial class KelvoCoreModelUpdater : Component, IUpdate
{
    private const int QuantumMilliseconds = 10;
    private const int PrioritizedQuantumMilliseconds = 100;

    private readonly SkeletonWatcher skeletonWatcher = new();
    private Context? context;
    private ShaderLibrary? shaderLibrary;
    private AnimatorController? animatorController;
    private LiveAvatar? avatar;
    private string? lastFailure;

    /// <summary>The root object under which the avatar is built; it is made when the component starts.</summary>
    public SceneObject? ModelOrigin { get => field.OrNull(); private set; }

    public string ModelOriginTransformName { get; set; } = "ModelOrigin";
    public Vector3 Position { get; set; }
    public Quaternion Rotation { get; set; } = Quaternion.Identity;
    public Vector3 Scale { get; set; } = Vector3.One;

    /// <summary>The bones that <see cref="OnUpdateSkeleton"/> reports besides the human ones.</summary>
    public HashSet<string> BoneIdsToObserve { get; set; } = [];

    public Signal<SkeletonUpdateEventArgs> OnUpdateSkeleton { get; set; } = new();

    /// <summary>Raised once for each initialisation, when its first avatar stands.</summary>
    public Signal OnCreateModel { get; set; } = new();

    /// <summary>Raised at most once for each initialisation, when its first avatar fails. The tries go on.</summary>
    public Signal<Exception> OnCreateModelFailed { get; set; } = new();

    /// <summary>Raised whenever <see cref="IsUpdatingModel"/> changes.</summary>
    public Signal OnModelUpdateStatusUpdate { get; set; } = new();

    public bool IsUpdatingModel
    {
        get;
        private set
        {
            if (value == field)
                return;

            field = value;
            OnModelUpdateStatusUpdate.Invoke();
        }
    }

    /// <summary>Starts over with another character; while either argument is missing, nothing is shown.</summary>
    public void Setup(Context? context, ShaderLibrary? shaderLibrary)
    {
        this.context = context;
        this.shaderLibrary = shaderLibrary;
        InitializeIfAvailable();
    }

    public void InitializeIfAvailable()
    {
        Deinitialize();
        if (avatar is not null || context is null || shaderLibrary is null || ModelOrigin is not { IsActive: true } origin)
            return;

        avatar = new LiveAvatar(context, shaderLibrary, origin);
        context.MarkNeedsUpdate();
    }

    /// <summary>Destroys the avatar and gives back all that it held.</summary>
    public void Deinitialize()
    {
        var ended = avatar;
        avatar = null;
        lastFailure = null;
        StopAllTasks();
        ended?.Dispose();
        IsUpdatingModel = false;
    }

    public void Clear()
    {
        Deinitialize();
        ModelOrigin?.Destroy();
        ModelOrigin = null;
        shaderLibrary = null;
        context = null;
    }

    /// <summary>Takes effect when the avatar's rig is next built.</summary>
    public void SetAnimatorController(AnimatorController? animatorController) => this.animatorController = animatorController;

    public void AnimatorTrigger(string triggerName)
    {
        if (avatar is null)
            Log.Warning($"Animation trigger '{triggerName}' triggered. However model is not initialized");

        avatar?.Builder.AnimatorTrigger(triggerName);
    }

    public void AnimatorSetBool(string propertyName, bool value)
    {
        if (avatar is null)
            Log.Warning($"Animation property '{propertyName}' set. However model is not initialized");

        avatar?.Builder.AnimatorSetBool(propertyName, value);
    }

    void IUpdate.Update()
    {
        if (avatar is not { } shown || ModelOrigin is not { } origin)
            return;

        origin.Name = ModelOriginTransformName;
        origin.Transform.LocalPosition = Position;
        origin.Transform.LocalRotation = Rotation;
        origin.Transform.LocalScale = Scale;
        if (IsUpdatingModel)
            return;

        if (!shown.Context.NeedsUpdate && shown.HasNewTextures)
            shown.Context.MarkNeedsUpdate();

        if (shown.Context.NeedsUpdate)
            StartTask(RunPass(shown));
        else
            CheckSkeleton(shown);
    }

    protected override void OnStarted()
    {
        ModelOrigin = new SceneObject(ModelOriginTransformName);
        InitializeIfAvailable();
    }

    protected override void OnEnabled()
    {
        ModelOrigin?.IsActive = true;
        InitializeIfAvailable();
    }

    protected override void OnDisabled()
    {
        ModelOrigin?.IsActive = false;
        Deinitialize();
    }

    protected override void OnDestroyed() => Clear();

    /// <summary>Any listener may start over with another avatar, after which this pass must touch nothing.</summary>
    private IEnumerator RunPass(LiveAvatar shown)
    {
        var isPrioritized = shown.Context.UpdatePrioritized;
        var body = shown.Update(() => animatorController, () => OnCreateModel.Invoke());
        using var ownedBody = body as IDisposable;
        var slices = CoroutineUtil.ScheduleGreedilyWithTimeQuantum(
            body, isPrioritized ? PrioritizedQuantumMilliseconds : QuantumMilliseconds);

        IsUpdatingModel = true;
        while (avatar == shown && RunSlice(slices))
            yield return slices.Current;

        if (avatar == shown && lastFailure is null)
            CheckSkeleton(shown);

        if (avatar != shown)
            yield break;

        if (lastFailure is not null)
            shown.Context.MarkUpdateFailed();

        IsUpdatingModel = false;

        // A pass leaves much garbage behind, but a slider that is being dragged has no time for it.
        if (!isPrioritized || lastFailure is not null)
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Optimized, blocking: false);
    }

    /// <summary>
    /// Tells whether the pass goes on. One that fails is tried again each frame, so the same failure is logged only once.
    /// </summary>
    private bool RunSlice(IEnumerator slices)
    {
        try
        {
            if (slices.MoveNext())
                return true;

            lastFailure = null;
        }
        catch (Exception exception)
        {
            // Each try gives the nodes other ids. A stack trace changes, too, while the runtime compiles the methods anew.
            var failure = exception.GetType() + NodeId().Replace(exception.Message, "");
            if (failure != lastFailure)
                Log.Exception(exception);

            var isFirstFailure = lastFailure is null;
            lastFailure = failure;
            if (isFirstFailure && avatar is { HasBeenBuilt: false })
                OnCreateModelFailed.Invoke(exception);
        }

        return false;
    }

    [GeneratedRegex("[0-9a-f]{32}")]
    private static partial Regex NodeId();

    private void CheckSkeleton(LiveAvatar shown)
    {
        if (skeletonWatcher.Check(shown.Builder, BoneIdsToObserve))
            OnUpdateSkeleton.Invoke(skeletonWatcher.LastSeen);
    }
}
