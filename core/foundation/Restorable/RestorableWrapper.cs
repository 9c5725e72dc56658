namespace KelvoCore.Restorable;

/// <summary>Owns a restorable resource, and has it load its data when it is asked for.</summary>
public sealed class RestorableWrapper<T>(RestorationInfo info, T obj) : IDisposable where T : class, IRestorable
{
    private bool disposed;

    /// <summary>Starts loading if nothing has; <paramref name="result"/> is null until the resource is restored.</summary>
    public RestorationState GetAsync(out T? result)
    {
        if (obj.RestorationState == RestorationState.Freed)
            obj.RestoreResourcesAsync(info);

        var state = obj.RestorationState;
        result = state == RestorationState.Restored ? obj : null;
        return state;
    }

    public T GetSync()
    {
        if (obj.RestorationState != RestorationState.Restored)
            obj.RestoreResourcesSync(info);

        return obj;
    }

    public T UnsafeGetWithoutLoading() => obj;

    /// <summary>Another wrapper of the same resource; of the two, only one is to be disposed.</summary>
    public RestorableWrapper<S> Cast<S>() where S : class, IRestorable =>
        new(info, obj as S ?? throw new InvalidCastException($"Cannot cast {obj.GetType()} to {typeof(S)}"));

    public void Dispose()
    {
        if (disposed)
            return;

        disposed = true;
        obj.Cleanup(info);
        obj.Dispose();
    }
}
