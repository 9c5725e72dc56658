using System.Diagnostics.CodeAnalysis;

namespace Kelvo.Engine;

/// <summary>Anything of the engine that has a name and an end: scene objects, components, meshes, textures, materials.</summary>
public abstract class EngineObject
{
    private static readonly Queue<EngineObject> Doomed = new();

    private bool isDying;

    protected EngineObject() => Hosting.ObjectCensus.Current?.Note(this);

    public virtual string Name { get; set; } = "";

    /// <summary>False once the object has been destroyed; its own last callbacks still see it alive.</summary>
    public bool IsAlive { get; private set; } = true;

    /// <summary>True from the moment that destruction begins.</summary>
    internal bool IsDying => isDying;

    /// <summary>Destroys the object after this frame's late updates, before anything is laid out or drawn.</summary>
    public void Destroy()
    {
        if (!isDying)
            Doomed.Enqueue(this);
    }

    /// <summary>Destroys the object at once. Destroying it again does nothing.</summary>
    public void DestroyNow()
    {
        if (isDying)
            return;

        CheckDestroyable();
        isDying = true;
        try
        {
            Free();
        }
        finally
        {
            IsAlive = false;
        }
    }

    public override string ToString() => $"{GetType().Name} \"{Name}\"";

    /// <summary>Gives back what the object holds; called once.</summary>
    protected virtual void Free()
    {
    }

    protected void ThrowIfDestroyed()
    {
        if (!IsAlive)
            throw new InvalidOperationException($"{this} has been destroyed.");
    }

    private protected virtual void CheckDestroyable()
    {
    }

    internal static void DestroyDoomed()
    {
        while (Doomed.TryDequeue(out var doomed))
            Callback.Run(doomed, static doomed => doomed.DestroyNow());
    }
}

/// <summary>Makes references to destroyed objects read as none.</summary>
public static class EngineObjectExtensions
{
    /// <summary>The object while it is alive, else null.</summary>
    public static T? OrNull<T>(this T? engineObject) where T : EngineObject => engineObject.Exists() ? engineObject : null;

    public static bool Exists([NotNullWhen(true)] this EngineObject? engineObject) => engineObject is { IsAlive: true };
}
