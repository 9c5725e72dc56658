using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Animation;

/// <summary>
/// Tells what the names of facial expressions mean for one model: which blend shapes each moves, and how far. It sits on
/// or below the object of the <see cref="Animator"/> whose clips have "expression" tracks, and owns the shapes it names.
/// </summary>
public sealed class ExpressionSet : Component
{
    // Between these weights an expression takes over from those it suppresses; a faint smile still lets the eyes blink.
    private const float SuppressesFrom = 0.1f;
    private const float SuppressesFullyAt = 0.3f;

    /// <summary>Eyes that have been shut for longer are meant to be.</summary>
    private const float LongestBlink = 0.3f;

    private readonly Dictionary<string, float> weights = [];

    /// <summary>With room for all, so that a face which makes one for the first time allocates nothing.</summary>
    private readonly Dictionary<string, double> begins = new(capacity: 32);

    private readonly Dictionary<(SkinnedRenderer Renderer, int Index), float> sums = [];
    private readonly Dictionary<MaterialSlot, Vector4> valueSums = [];

    /// <summary>Weights are kept by name, so a face that is exchanged keeps its look at the next <see cref="Apply"/>.</summary>
    [Setting]
    public Expression[] Expressions { get; set; } = [];

    public float GetWeight(string expression) => weights.GetValueOrDefault(expression);

    /// <summary>Sets a weight from 0 to 1, which shows at the next <see cref="Apply"/>.</summary>
    public void SetWeight(string expression, float weight)
    {
        if (weight > 0 && GetWeight(expression) == 0)
            begins[expression] = Time.Now;

        weights[expression] = weight > 0 ? MathF.Min(weight, 1) : 0;
    }

    public void ClearWeights() => weights.Clear();

    /// <summary>Sets the blend shapes and materials; expressions that share one add up.</summary>
    /// <param name="blinks">False leaves the eyes open that are shut for a moment only.</param>
    public void Apply(bool blinks = true)
    {
        sums.Clear();
        valueSums.Clear();
        foreach (var expression in Expressions)
        {
            var weight = blinks || !IsBlink(expression) ? ShownWeight(expression) : 0;
            foreach (var shape in expression.Shapes)
            {
                if (shape.Renderer is { } renderer)
                    sums[(renderer, shape.Index)] =
                        sums.GetValueOrDefault((renderer, shape.Index), shape.RestWeight) + weight * shape.Weight;
            }

            foreach (var (slot, rest, full) in expression.Values)
                valueSums[slot] = valueSums.GetValueOrDefault(slot, rest) + weight * (full - rest);
        }

        foreach (var (slot, sum) in valueSums)
            slot.Set(sum);

        foreach (var ((renderer, index), sum) in sums)
        {
            if (index >= 0 && index < renderer.Mesh?.BlendShapes.Count && renderer.GetBlendShapeWeight(index) != sum)
                renderer.SetBlendShapeWeight(index, sum);
        }
    }

    private bool IsBlink(Expression expression) => Expression.Blinks.Contains(expression.Name)
        && Time.Now - begins.GetValueOrDefault(expression.Name) < LongestBlink;

    private float OwnWeight(Expression expression) =>
        expression.IsBinary ? MathF.Round(GetWeight(expression.Name)) : GetWeight(expression.Name);

    private float ShownWeight(Expression expression)
    {
        var weight = OwnWeight(expression);
        foreach (var other in Expressions)
        {
            if (weight > 0 && Array.IndexOf(other.Suppresses, expression.Name) >= 0)
                weight *= MathUtil.Clamp01((SuppressesFullyAt - OwnWeight(other)) / (SuppressesFullyAt - SuppressesFrom));
        }

        return weight;
    }
}
