using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.UI.Util;

/// <summary>Measures what an object draws.</summary>
public static class ObjectToTextureUtil
{
    /// <summary>The box in the world around all renderers of a tree, the inactive ones too. It always has a size.</summary>
    public static Bounds CalculateBounds(SceneObject target)
    {
        var renderers = target.GetComponentsInTree<Renderer>(includeInactive: true);
        if (renderers.Count == 0)
            return new Bounds(target.Transform.Position, new Vector3(0.25f));

        var total = renderers.Select(renderer => renderer.Bounds).Aggregate((sum, bounds) => sum.Including(bounds));
        return total.Extents == Vector3.Zero ? total with { Extents = new Vector3(0.5f) } : total;
    }
}
