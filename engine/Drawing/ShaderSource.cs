/*
 * Takes a shader's text apart line by line: recognised directives become properties, passes and a
 * queue, and the rest stays as GLSL with its file, number and stage. The constructor drives it
 * all: Read hands each line to Declare, which may call Include, which calls Read again, so
 * included lines land where they were asked for. These nested calls share the current stage and
 * the set of files already included. Whether the shader is full-screen is decided only after all
 * lines are in.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Kelvo.Engine.Drawing;

[Flags]
internal enum ShaderStages
{
    Vertex = 1,
    Fragment = 2,
    Both = Vertex | Fragment,
}

/// <summary>A line of GLSL and where it was written.</summary>
internal readonly record struct ShaderLine(string Text, string File, int Number, ShaderStages Stages);

/// <summary>
/// A shader file taken apart into its declarations and its GLSL; <c>Resources/Shaders/README.md</c> has the form.
/// </summary>
internal sealed partial class ShaderSource
{
    private readonly HashSet<string> included = [];
    /// <summary>
    /// Lines before the first #vertex or #fragment go to both stages.
    /// </summary>
    private ShaderStages stages = ShaderStages.Both;

    public ShaderSource(string file, string text)
    {
        Text = text;
        Read(file, text);
        if (Passes.Count == 0)
            Passes.Add(new ShaderPass("SURFACE"));

        Textures = Properties.FindAll(property => property.Kind == ShaderPropertyKind.Texture);
        // Blank lines are kept as lines too, so even an empty one after #vertex makes this false.
        IsFullScreen = !Lines.Exists(line => line.Stages == ShaderStages.Vertex);
        if (IsFullScreen)
            MakeFullScreen();
    }

    /// <summary>The file as it was written, without what it includes.</summary>
    public string Text { get; }

    public List<ShaderLine> Lines { get; } = [];

    public List<ShaderProperty> Properties { get; } = [];

    public List<ShaderProperty> Textures { get; }

    public bool IsFullScreen { get; }

    public List<ShaderPass> Passes { get; } = [];

    /// <summary>The names that the GLSL asks the preprocessor about; only these can make another variant.</summary>
    public SortedSet<string> Switches { get; } = new(StringComparer.Ordinal);

    /// <summary>What is wrong with the declarations, each with file and line.</summary>
    public List<string> Faults { get; } = [];

    /// <summary>
    /// The last #queue read wins, also one from an included file.
    /// </summary>
    public int Queue { get; private set; } = RenderQueues.Opaque;

    private void Read(string file, string text)
    {
        var number = 0;
        foreach (var line in text.ReplaceLineEndings("\n").Split('\n'))
        {
            number++;
            var code = line.Split("//")[0].TrimEnd();
            try
            {
                if (!Declare(code.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)))
                    Lines.Add(new ShaderLine(code, file, number, stages));
            }
            catch (FormatException fault)
            {
                // Reading goes on with the next line. A fault in an included file is caught by the
                // inner Read, so it bears that file's name and number.
                Faults.Add($"{file}:{number}: {fault.Message}");
            }

            // The match begins at the line's start, so its length is where the expression begins:
            // "#if defined(A) && B > 1" yields A and B.
            if (Condition().Match(code) is { Success: true } condition)
                Switches.UnionWith(Word().Matches(code, condition.Length).Select(word => word.Value).Except(["defined"]));
        }
    }

    private bool Declare(string[] words)
    {
        switch (words)
        {
            case ["#vertex"] or ["#fragment"]:
                stages = words[0] == "#vertex" ? ShaderStages.Vertex : ShaderStages.Fragment;
                return true;
            case ["#include", var path]:
                Include(path.Trim('"'));
                return true;
            case ["#queue", var queue]:
                Queue = int.Parse(queue, CultureInfo.InvariantCulture);
                return true;
            case ["#pass", var name, .. var options]:
                Passes.Add(new ShaderPass(name, options));
                return true;
            case ["#float" or "#color" or "#vector" or "#matrix" or "#texture", var name, .. var numbers]:
                var kind = Enum.Parse<ShaderPropertyKind>(words[0][1..], ignoreCase: true);
                // Numbers left out keep these values, and those after the fourth are ignored:
                // "#color _C 1 0 0" gives (1, 0, 0, 1).
                var value = kind is ShaderPropertyKind.Color or ShaderPropertyKind.Texture ? Vector4.One : Vector4.Zero;
                for (var i = 0; i < Math.Min(numbers.Length, 4); i++)
                    value[i] = float.Parse(numbers[i], CultureInfo.InvariantCulture);

                Properties.Add(new ShaderProperty(name, kind, value));
                return true;
            default:
                return false;
        }
    }

    private void Include(string path)
    {
        var file = $"{Shader.Folder}/{path}";
        // Added before it is read, so files that include each other come to an end, and a repeated
        // include adds nothing.
        if (!included.Add(file))
            return;

        var outer = stages;
        Read(file, File.ReadAllText(BuiltInResources.Find(file) ?? throw new FormatException($"There is no file \"{file}\".")));
        // Without this, a #vertex in the included file would also claim the includer's following
        // lines.
        stages = outer;
    }

    private void MakeFullScreen()
    {
        // Lines meant for both stages become fragment lines here, and the include then goes in
        // front of them.
        var own = Lines.ConvertAll(line => line with { Stages = ShaderStages.Fragment });
        Lines.Clear();
        Include("Include/FullScreen.inc");
        Lines.AddRange(own);
    }

    [GeneratedRegex(@"^\s*#\s*(ifdef|ifndef|if|elif)\b")]
    private static partial Regex Condition();

    [GeneratedRegex(@"[A-Za-z_]\w*")]
    private static partial Regex Word();
}
