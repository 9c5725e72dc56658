namespace KelvoCore.ModelIR.Context.State;

/// <summary>Blend-shape weights, by name, that replace those of all parts.</summary>
public sealed class BlendShapeState
{
    public Dictionary<string, float> Weights { get; init; } = [];
}
