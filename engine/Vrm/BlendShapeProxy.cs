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

/// <summary>
/// The value that a property of the material of that name takes. A texture's name with "_ST" stands for its scale and
/// offset, with "_ST_S" or "_ST_T" for only their horizontal or vertical halves.
/// </summary>
public sealed record MaterialValueBinding(string MaterialName, string PropertyName, Vector4 Target);

/// <summary>One face as a VRM file names it.</summary>
public sealed record BlendShapeClip(string Name, BlendShapePreset Preset, IReadOnlyList<BlendShapeBinding> Bindings)
{
    public IReadOnlyList<MaterialValueBinding> MaterialValues { get; init; } = [];

    public bool IsBinary { get; init; }
}

/// <summary>The faces of an avatar as files keep them; an <see cref="ExpressionSet"/> is what plays them.</summary>
public sealed class BlendShapeProxy : Component
{
    [Setting]
    public BlendShapeClip[] Clips { get; set; } = [];

    /// <summary>
    /// The clips under the names by which animations call them; the materials as they are now count as their rest.
    /// </summary>
    public Expression[] CreateExpressions()
    {
        var materials = Owner.GetComponentsInTree<Renderer>().SelectMany(renderer => renderer.Materials).OfType<RenderMaterial>()
            .DistinctBy(material => material.Name).ToDictionary(material => material.Name);
        return [.. Clips.DistinctBy(ExpressionName).Select(clip => new Expression
        {
            Name = ExpressionName(clip),
            Shapes = [.. clip.Bindings.Select(
                binding => new ExpressionShape
                {
                    Renderer = RendererOf(binding), Index = binding.Index, Weight = binding.Weight,
                })],
            Values = [.. clip.MaterialValues
                .Where(binding => materials.ContainsKey(binding.MaterialName))
                .Select(binding => ValueOf(binding, materials[binding.MaterialName]))],
            IsBinary = clip.IsBinary,
            Suppresses = ExpressionName(clip) is "joy" or "extra" ? Expression.Blinks : [],
        })];
    }

    internal SkinnedRenderer? RendererOf(BlendShapeBinding binding) =>
        Owner.FindPath(binding.RelativePath)?.GetComponent<SkinnedRenderer>();

    internal static string NameInFiles(BlendShapePreset preset) => preset switch
    {
        BlendShapePreset.BlinkL => "blink_l",
        BlendShapePreset.BlinkR => "blink_r",
        _ => preset.ToString().ToLowerInvariant(),
    };

    private static ExpressionValue ValueOf(MaterialValueBinding binding, RenderMaterial material)
    {
        var parts = binding.PropertyName.Split("_ST");
        var slot = new MaterialSlot(material, parts[0]);
        var rest = slot.Value;
        var target = binding.Target;
        return new ExpressionValue(slot, rest, parts[^1] switch
        {
            "_S" => rest with { X = target.X, Z = target.Z },
            "_T" => rest with { Y = target.Y, W = target.W },
            _ => target,
        });
    }

    private static string ExpressionName(BlendShapeClip clip) => clip.Preset switch
    {
        BlendShapePreset.Unknown => clip.Name.ToLowerInvariant(),
        BlendShapePreset.BlinkL => "blinkLeft",
        BlendShapePreset.BlinkR => "blinkRight",
        _ => NameInFiles(clip.Preset),
    };
}
