using System.Collections;

namespace Kelvo.Engine.Scenes;

/// <summary>
/// One ability of a <see cref="SceneObject"/>. Its life runs created, enabled, started, disabled, destroyed; to be called
/// each frame it implements <see cref="IUpdate"/> or one of its siblings. What a copy or a file keeps of it is marked
/// with <see cref="SettingAttribute"/>.
/// </summary>
public abstract class Component : EngineObject
{
    private List<RunningTask>? tasks;
    private bool wasCreated;

    /// <summary>The object that carries the component; not yet known inside a constructor.</summary>
    public SceneObject Owner { get; internal set; } = null!;

    public SceneTransform Transform => Owner.Transform;

    /// <summary>A component goes by its object's name.</summary>
    public override string Name
    {
        get => Owner.Name;
        set => Owner.Name = value;
    }

    [Setting]
    public bool Enabled
    {
        get;
        set
        {
            field = value;
            if (Owner is not null)
                Refresh();
        }
    } = true;

    /// <summary>True between <see cref="OnEnabled"/> and <see cref="OnDisabled"/>.</summary>
    public bool IsActiveAndEnabled { get; private set; }

    internal bool HasStarted { get; private set; }

    internal bool IsInPlay => !IsDying && Owner.IsActiveInHierarchy;

    /// <summary>
    /// Starts a task that ends when the component is disabled or destroyed, or its object deactivated; the first step has run
    /// when this returns. On an inactive object nothing starts: an error is logged and the result is null.
    /// </summary>
    public RunningTask? StartTask(IEnumerator steps)
    {
        if (IsInPlay)
            return FrameTasks.Start(steps, tasks ??= []);

        Log.Error($"{this} cannot start a task while its object is inactive.");
        return null;
    }

    public void StopAllTasks()
    {
        while (tasks is [var oldest, ..])
            oldest.Stop();
    }

    /// <summary>Runs once, as soon as the object is active: inside the call that adds the component or activates it.</summary>
    protected virtual void OnCreated()
    {
    }

    protected virtual void OnEnabled()
    {
    }

    /// <summary>Runs once, before the component's first update.</summary>
    protected virtual void OnStarted()
    {
    }

    protected virtual void OnDisabled()
    {
    }

    /// <summary>Runs last, and only where <see cref="OnCreated"/> has run.</summary>
    protected virtual void OnDestroyed()
    {
    }

    /// <summary>Runs after the object has gone out of play, whether the component is enabled or not.</summary>
    protected internal virtual void OnDeactivated()
    {
    }

    /// <summary>Runs when the window gains or loses the keyboard's focus.</summary>
    protected internal virtual void OnFocusChanged(bool hasFocus)
    {
    }

    /// <summary>Runs before the object, or one above it, gets another parent.</summary>
    protected internal virtual void OnParentChanging()
    {
    }

    /// <summary>Runs after the object, or one above it, has got another parent.</summary>
    protected internal virtual void OnParentChanged()
    {
    }

    /// <summary>Runs after a direct child has come, gone or changed its place.</summary>
    protected internal virtual void OnChildrenChanged()
    {
    }

    protected sealed override void Free()
    {
        Refresh();
        if (wasCreated)
            Callback.Run(this, static component => component.OnDestroyed());

        Owner.Remove(this);
    }

    /// <summary>Makes the callbacks that are due; any of them may change the flags again, so each is tested afresh.</summary>
    internal void Refresh()
    {
        if (!wasCreated && IsInPlay)
        {
            wasCreated = true;
            Callback.Run(this, static component => component.OnCreated());
        }

        if (IsActiveAndEnabled != (Enabled && IsInPlay))
            Switch(!IsActiveAndEnabled);

        if (!IsInPlay)
            StopAllTasks();
    }

    internal void StartOnce()
    {
        if (HasStarted || !IsActiveAndEnabled)
            return;

        HasStarted = true;
        Callback.Run(this, static component => component.OnStarted());
    }

    private void Switch(bool on)
    {
        IsActiveAndEnabled = on;
        if (on)
        {
            Phases.Join(this);
            Callback.Run(this, static component => component.OnEnabled());
        }
        else
        {
            Phases.Leave(this);
            StopAllTasks();
            Callback.Run(this, static component => component.OnDisabled());
        }
    }
}
