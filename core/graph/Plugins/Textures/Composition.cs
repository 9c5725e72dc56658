using System.Text.RegularExpressions;
using KelvoCore.Protobuf.Specifics;

namespace KelvoCore.Plugin;

/// <summary>How a layer is laid over what is below it. A clipped one shows only there, and leaves its alpha as it is.</summary>
public readonly partial record struct Composition(CompositionMode Mode, bool Clipping = false)
{
    // Checked here, so that no plug-in that could never be drawn gets into a graph.
    public CompositionMode Mode { get; } =
        Enum.IsDefined(Mode) ? Mode : throw new ArgumentException($"There is no composition mode {(int)Mode}.");

    /// <summary>The keywords that choose this way in the overlay shaders.</summary>
    public string[] Keywords
    {
        get
        {
            var keyword = "_COMP" + Capital().Replace(Mode.ToString()["Composition".Length..], "_$0").ToUpperInvariant();
            return Clipping ? ["_CLIPPING", keyword] : [keyword];
        }
    }

    [GeneratedRegex("[A-Z]")]
    private static partial Regex Capital();
}
