using KelvoCore.Restorable;

namespace KelvoCore.ModelGraph;

/// <summary>A node whose data is fetched when it is first needed; as it stands, one that has nothing to load.</summary>
public abstract class RestorableNode : IRestorable
{
    public RestorationState RestorationState { get; protected set; }

    public virtual void RestoreResourcesSync(RestorationInfo info) => RestorationState = RestorationState.Restored;

    public virtual void RestoreResourcesAsync(RestorationInfo info) => RestoreResourcesSync(info);

    public void Cleanup(RestorationInfo info)
    {
    }

    public virtual void Dispose()
    {
    }
}
