/*
 * Joins the shaders of several steps into one text and builds one shader and material for each
 * distinct row. Rows form a tree: Empty is its root, and Then leads to the row with one more step,
 * adding it at the first request. With copies each sheet's values into the row's material under
 * numbered names. The root is static and branches are not removed, so later frames find the same
 * rows again.
 */
using System.Text;
using System.Text.RegularExpressions;
using Kelvo.Engine.Drawing;

namespace Kelvo.Engine.PostProcessing;

/// <summary>
/// A row of steps as one shader, so that the picture is read and written once for all of them. Each step's own properties
/// and its function <c>shade</c> get its number; what steps include, they share.
/// </summary>
internal sealed partial class StepChain
{
    private readonly Dictionary<(Shader, int), StepChain> longer = [];
    private readonly Step[] steps;

    private StepChain(Step[] steps) => this.steps = steps;

    public static StepChain Empty { get; } = new([]);

    /// <summary>
    /// Built when With first needs it, so rows that are only passed through on the way to a longer
    /// one make no shader.
    /// </summary>
    private RenderMaterial Material => field ??= new RenderMaterial(
        Shader.FromText(string.Join(" + ", steps.Select(step => step.Shader.Name).DefaultIfEmpty("No step")), Text()));

    /// <summary>This row and one more step; the same row is always the same object.</summary>
    public StepChain Then(Shader shader, int pass) => longer.TryGetValue((shader, pass), out var known)
        ? known
        : longer[(shader, pass)] = new StepChain([.. steps, new Step(shader, pass, steps.Length)]);

    /// <summary>The material of the whole row, with the values of one sheet for each step.</summary>
    public RenderMaterial With(List<RenderMaterial> sheets)
    {
        // The sheets must come in the order of the steps. The material belongs to the row, so the
        // next call overwrites these values.
        for (var i = 0; i < steps.Length; i++)
            steps[i].CopyValues(sheets[i], Material);

        return Material;
    }

    [GeneratedRegex(@"^\s*#(?:float|color|vector|matrix|texture)\s+(\w+)", RegexOptions.Multiline)]
    private static partial Regex Declaration();

    [GeneratedRegex(@"^\s*#pass\b.*$", RegexOptions.Multiline)]
    private static partial Regex PassLine();

    /// <summary>
    /// Finds candidates only: NameInChain leaves a name that the step does not declare as it is,
    /// which keeps included names shared.
    /// </summary>
    [GeneratedRegex(@"\bshade\b|_[A-Z][a-z]\w*")]
    private static partial Regex Identifier();

    private string Text()
    {
        var text = new StringBuilder("#include \"Include/Effect.inc\"\n#include \"Include/Step.inc\"\n");
        var call = "color";
        foreach (var step in steps)
        {
            text.AppendLine(step.Text());
            // Wraps the call so far, so earlier steps run first: two steps give
            // shade1(shade0(color)), none gives color unchanged.
            call = $"{step.NameInChain("shade")}({call})";
        }

        return $"{text}vec3 shade(vec3 color) {{ return {call}; }}";
    }

    private sealed class Step
    {
        private readonly Dictionary<string, string> numbered;
        private readonly string passName;

        public Step(Shader shader, int pass, int number)
        {
            Shader = shader;
            passName = shader.Source.Passes[pass].Name;
            // In step 1, a declared _Intensity becomes _Intensity1 and shade becomes shade1. A
            // name declared twice would throw here.
            numbered = Declaration().Matches(shader.Source.Text).Select(match => match.Groups[1].Value).Append("shade")
                .ToDictionary(name => name, name => $"{name}{number}");
        }

        public Shader Shader { get; }

        public string NameInChain(string name) => numbered.GetValueOrDefault(name, name);

        public string Text()
        {
            var body = Identifier().Replace(PassLine().Replace(Shader.Source.Text, ""), match => NameInChain(match.Value));
            // The pass's name is defined around this body alone, so that it does not select code
            // in the steps that follow.
            return $"#define {passName} 1\n{body}\n#undef {passName}";
        }

        public void CopyValues(RenderMaterial sheet, RenderMaterial chain)
        {
            foreach (var (name, kind, _) in Shader.Source.Properties)
            {
                // Kinds other than float, matrix and texture all go as vectors. The main texture
                // is left out, since a step gets the picture as the argument of shade.
                if (kind == ShaderPropertyKind.Float)
                    chain.SetFloat(NameInChain(name), sheet.GetFloat(name));
                else if (kind == ShaderPropertyKind.Matrix)
                    chain.SetMatrix(NameInChain(name), sheet.GetMatrix(name));
                else if (kind != ShaderPropertyKind.Texture)
                    chain.SetVector(NameInChain(name), sheet.GetVector(name));
                else if (name != Shader.MainTexture)
                    chain.SetTexture(NameInChain(name), sheet.GetTexture(name));
            }
        }
    }
}
