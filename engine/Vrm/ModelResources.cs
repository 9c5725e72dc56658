using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Vrm;

/// <summary>
/// Owns the meshes, materials and textures that were made for one model. Clones of the model share them, and they are
/// destroyed with the last that has been active.
/// </summary>
internal sealed class ModelResources : Component
{
    [Setting]
    private Stock Shared { get; set; } = new();

    public T Own<T>(T resource) where T : EngineObject
    {
        Shared.Resources.Add(resource);
        return resource;
    }

    protected override void OnCreated() => Shared.Holders++;

    protected override void OnDestroyed()
    {
        if (--Shared.Holders == 0)
            Shared.Resources.ForEach(static resource => resource.DestroyNow());
    }

    private sealed class Stock
    {
        public List<EngineObject> Resources { get; } = [];

        public int Holders { get; set; }
    }
}
