namespace KelvoCore.Restorable;

public enum RestorationState
{
    Freed,
    Restoring,
    Restored,
}

/// <summary>A resource that is made without its data and loads it from the asset storage when it is first needed.</summary>
public interface IRestorable : IDisposable
{
    RestorationState RestorationState { get; }

    /// <summary>Starts loading; what is cheap may be restored before this returns.</summary>
    void RestoreResourcesAsync(RestorationInfo info);

    /// <summary>Loads what is still missing, also while a load is running in the background.</summary>
    void RestoreResourcesSync(RestorationInfo info);

    /// <summary>Called once, just before <see cref="IDisposable.Dispose"/>.</summary>
    void Cleanup(RestorationInfo info);
}
