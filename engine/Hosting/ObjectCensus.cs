using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Hosting;

/// <summary>Finds leaks: it notes every texture, mesh and scene object that is made until it is disposed.</summary>
public sealed class ObjectCensus : IDisposable
{
    private readonly List<EngineObject> noted = [];

    public ObjectCensus() => Current = this;

    internal static ObjectCensus? Current { get; private set; }

    /// <summary>Those that have not been destroyed, in the order in which they were made.</summary>
    public EngineObject[] Alive()
    {
        lock (noted)
        {
            noted.RemoveAll(static made => !made.IsAlive);
            noted.TrimExcess();
            return [.. noted];
        }
    }

    public void Dispose() => Current = null;

    internal void Note(EngineObject made)
    {
        if (made is not (GpuTexture or GpuMesh or SceneObject))
            return;

        lock (noted)
            noted.Add(made);
    }
}
