using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;

namespace KelvoCore.ModelIR.Builder.Scene.Utils;

/// <summary>Tells the animator which blend shapes of our faces the clips' expressions stand for.</summary>
public static class FaceBuildUtil
{
    // The male face uses the same names.
    private const string Face = "Face.M_F00_000_00_Fcl_";
    private const string ComedyEyes = "M_F00_000_00_EyeExtra_On";

    private static readonly (string Name, string[] Suppresses, string[] Shapes)[] Expressions =
    [
        ("joy", Expression.Blinks, [Face + "ALL_Joy"]),
        ("angry", [], [Face + "ALL_Angry"]),
        ("sorrow", [], [Face + "ALL_Sorrow"]),
        ("fun", [], [Face + "ALL_Fun"]),
        ("surprised", [], [Face + "ALL_Surprised"]),
        ("blink", [], [Face + "EYE_Close"]),
        ("blinkLeft", [], [Face + "EYE_Close_L"]),
        ("blinkRight", [], [Face + "EYE_Close_R"]),
        ("extra", Expression.Blinks, [Face + "EYE_Extra", "EyeExtra." + ComedyEyes, "EyeExtra_01." + ComedyEyes]),
        ("a", [], [Face + "MTH_A"]),
        ("i", [], [Face + "MTH_I"]),
        ("u", [], [Face + "MTH_U"]),
        ("e", [], [Face + "MTH_E"]),
        ("o", [], [Face + "MTH_O"]),
    ];

    /// <summary>
    /// Points the target's expressions at the renderers of <paramref name="parts"/>; the face keeps the look that it has.
    /// </summary>
    public static void Build(SceneObject target, IEnumerable<PartBuildCache> parts)
    {
        var shaped = parts.Where(part => part.CachedRenderer?.Mesh?.BlendShapes.Count > 0).ToList();
        var face = target.GetComponent<ExpressionSet>() ?? target.AddComponent<ExpressionSet>();
        face.Expressions = Array.ConvertAll(Expressions, expression => new Expression
        {
            Name = expression.Name,
            Suppresses = expression.Suppresses,
            Shapes = Find(shaped, expression.Shapes),
        });
        face.Apply();
    }

    private static ExpressionShape[] Find(List<PartBuildCache> parts, string[] names)
    {
        var shapes = new List<ExpressionShape>();
        foreach (var part in parts)
        {
            foreach (var name in names)
            {
                if (part.CachedRenderer!.Mesh!.IndexOfBlendShape(name) is not (>= 0 and var index))
                    continue;

                var own = part.BlendShapeWeights.ElementAtOrDefault(index);
                shapes.Add(new ExpressionShape { Renderer = part.CachedRenderer, Index = index, RestWeight = own });
            }
        }

        return [.. shapes];
    }
}
