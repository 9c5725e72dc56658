using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Vrm;

/// <summary>The faces that every VRM avatar may have; a clip of any other goes by its name.</summary>
public enum BlendShapePreset
{
    Unknown, Neutral,
    A, I, U, E, O,
    Blink, BlinkL, BlinkR,
    Joy, Angry, Sorrow, Fun,
    LookUp, LookDown, LookLeft, LookRight,
}

/// <summary>One blend shape of the renderer at a path below the proxy, and its weight from 0 to 100.</summary>
public sealed record BlendShapeBinding(string RelativePath, int Index, float Weight);

/// <summary>One face as a VRM file names it.</summary>
public sealed record BlendShapeClip(string Name, BlendShapePreset Preset, IReadOnlyList<BlendShapeBinding> Bindings);

/// <summary>The faces of an avatar as files keep them; an <see cref="ExpressionSet"/> is what plays them.</summary>
public sealed class BlendShapeProxy : Component
{
    [Setting]
    public BlendShapeClip[] Clips { get; set; } = [];

    /// <summary>The clips under the names by which animations call them.</summary>
    public Expression[] CreateExpressions() => [.. Clips.DistinctBy(ExpressionName).Select(clip => new Expression
    {
        Name = ExpressionName(clip),
        Shapes = [.. clip.Bindings.Select(
            binding => new ExpressionShape { Renderer = RendererOf(binding), Index = binding.Index, Weight = binding.Weight })],
        Suppresses = ExpressionName(clip) is "joy" or "extra" ? Expression.Blinks : [],
    })];

    internal SkinnedRenderer? RendererOf(BlendShapeBinding binding) =>
        Owner.FindPath(binding.RelativePath)?.GetComponent<SkinnedRenderer>();

    internal static string NameInFiles(BlendShapePreset preset) => preset switch
    {
        BlendShapePreset.BlinkL => "blink_l",
        BlendShapePreset.BlinkR => "blink_r",
        _ => preset.ToString().ToLowerInvariant(),
    };

    private static string ExpressionName(BlendShapeClip clip) => clip.Preset switch
    {
        BlendShapePreset.Unknown => clip.Name.ToLowerInvariant(),
        BlendShapePreset.BlinkL => "blinkLeft",
        BlendShapePreset.BlinkR => "blinkRight",
        _ => NameInFiles(clip.Preset),
    };
}
