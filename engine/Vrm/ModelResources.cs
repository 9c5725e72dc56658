using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Vrm;

/// <summary>
/// Owns the meshes and materials that were made for one model, and holds its textures. Clones of the model share them, and
/// they go with the last that has been active.
/// </summary>
internal sealed class ModelResources : Component
{
    [Setting]
    private Stock Shared { get; set; } = new();

    public IEnumerable<GpuTexture> Textures => Shared.Textures.Select(SharedTextures.TextureOf);

    public T Own<T>(T resource) where T : EngineObject
    {
        Shared.Resources.Add(resource);
        return resource;
    }

    public Texture2D Hold(SharedTextures.Key key, Func<Texture2D> create)
    {
        var texture = SharedTextures.Take(key, create);
        Shared.Textures.Add(key);
        return texture;
    }

    protected override void OnCreated() => Shared.Holders++;

    protected override void OnDestroyed()
    {
        if (--Shared.Holders > 0)
            return;

        Shared.Resources.ForEach(static resource => resource.DestroyNow());
        Shared.Textures.ForEach(SharedTextures.Release);
        Shared.Textures.Clear();
    }

    private sealed class Stock
    {
        public List<EngineObject> Resources { get; } = [];

        public List<SharedTextures.Key> Textures { get; } = [];

        public int Holders { get; set; }
    }
}
