using System.Globalization;
namespace Kelvo.Engine.Drawing;

/// <summary>Which faces are left out, numbered as VRM materials store it.</summary>
public enum CullMode
{
    Off,
    Front,
    Back,
}

/// <summary>What a colour is multiplied by when it is blended, numbered as VRM materials store it.</summary>
public enum BlendFactor
{
    Zero,
    One,
    DstColor,
    SrcColor,
    OneMinusDstColor,
    SrcAlpha,
    OneMinusSrcColor,
    DstAlpha,
    OneMinusDstAlpha,
    SrcAlphaSaturate,
    OneMinusSrcAlpha,
}

/// <summary>How a pass meets what is already drawn.</summary>
internal readonly record struct DrawState(
    BlendFactor Source, BlendFactor Destination, CullMode Cull, bool WritesDepth, bool AlphaToCoverage);

/// <summary>One drawing of the geometry, from a line such as <c>#pass OUTLINE when=A,B source=One cull=_CullMode</c>.</summary>
internal sealed class ShaderPass
{
    private readonly Dictionary<string, Func<RenderMaterial, float>> states = [];
    private readonly string[] keywords = [];

    /// <exception cref="FormatException">An option is unknown or has a value that it cannot take.</exception>
    public ShaderPass(string name, params IEnumerable<string> options)
    {
        Name = name;
        foreach (var option in options)
        {
            switch (option.Split('='))
            {
                case ["when", var anyOf]:
                    keywords = anyOf.Split(',');
                    break;
                case [("source" or "destination") and var state, var value]:
                    states[state] = Parse<BlendFactor>(value);
                    break;
                case ["cull", var value]:
                    states["cull"] = Parse<CullMode>(value);
                    break;
                case [("depthWrite" or "alphaToCoverage") and var state, var value]:
                    states[state] = Parse<Switch>(value);
                    break;
                default:
                    throw new FormatException($"A pass has no option \"{option}\".");
            }
        }
    }

    private enum Switch
    {
        Off,
        On,
    }

    /// <summary>Defined while the pass is compiled.</summary>
    public string Name { get; }

    public bool IsUsedBy(RenderMaterial material) => keywords.Length == 0 || keywords.Any(material.HasKeyword);

    public DrawState StateOf(RenderMaterial material)
    {
        return new DrawState(
            (BlendFactor)Read("source", (int)BlendFactor.One),
            (BlendFactor)Read("destination", (int)BlendFactor.Zero),
            (CullMode)Read("cull", (int)CullMode.Back),
            Read("depthWrite", 1) != 0,
            Read("alphaToCoverage", 0) != 0);

        int Read(string state, int otherwise) => states.TryGetValue(state, out var read) ? (int)read(material) : otherwise;
    }

    private static Func<RenderMaterial, float> Parse<T>(string value) where T : struct, Enum
    {
        if (value.StartsWith('_'))
            return material => material.GetFloat(value);

        if (!Enum.TryParse<T>(value, out var constant))
            throw new FormatException($"\"{value}\" is neither a property nor one of {string.Join(", ", Enum.GetNames<T>())}.");

        var number = Convert.ToInt32(constant, CultureInfo.InvariantCulture);
        return _ => number;
    }
}
