using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;

namespace KelvoCore.ModelIR.Builder.Scene.Utils;

/// <summary>Tells the animator which blend shapes of our faces the clips' expressions stand for.</summary>
public static class FaceBuildUtil
{
    /// <summary>
    /// Points the target's expressions at the renderers of <paramref name="parts"/>; the face keeps the look that it has.
    /// </summary>
    public static void Build(SceneObject target, IEnumerable<PartBuildCache> parts)
    {
        var shaped = parts.Where(part => part.CachedRenderer?.Mesh?.BlendShapes.Count > 0).ToList();
        var face = target.GetComponent<ExpressionSet>() ?? target.AddComponent<ExpressionSet>();
        face.Expressions = [.. FaceExpression.All.Select(expression => new Expression
        {
            Name = expression.Name,
            Suppresses = expression.Suppresses,
            Shapes = Find(shaped, expression.Shapes),
        })];
        face.Apply();
    }

    private static ExpressionShape[] Find(List<PartBuildCache> parts, string[] names)
    {
        var shapes = new List<ExpressionShape>();
        foreach (var part in parts)
        {
            foreach (var name in names)
            {
                if (FaceExpression.IndexOf(name, part.CachedRenderer!.Mesh!) is not (>= 0 and var index))
                    continue;

                var own = part.BlendShapeWeights.ElementAtOrDefault(index);
                shapes.Add(new ExpressionShape { Renderer = part.CachedRenderer, Index = index, RestWeight = own });
            }
        }

        return [.. shapes];
    }
}
