using Kelvo.Engine.Drawing.Gl;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing;

/// <summary>
/// A program for the GPU with the properties that it takes from a material. The shader "A/B" is the built-in resource
/// <c>Shaders/A/B.glsl</c> of any project; <c>Resources/Shaders/README.md</c> says how one is written.
/// </summary>
public sealed class Shader : EngineObject
{
    public const string ToonName = "VRM/MToon";
    public const string UnlitName = "Kelvo/Unlit";
    public const string LitName = "Kelvo/Lit";

    internal const string MainTexture = "_MainTex";
    internal const string Folder = "Shaders";

    private const string Extension = ".glsl";
    private const string BrokenPass = "void main() { fragColor = vec4(1, 0, 1, 1); }";
    private const string BrokenSurface = $$"""
        #include "Include/Mesh.inc"
        #vertex
        void main() { vec3 position, normal; poseVertex(position, normal); gl_Position = worldToClip(position); }
        #fragment
        {{BrokenPass}}
        """;

    private static readonly Dictionary<string, Shader> Loaded = [];

    private readonly Dictionary<string, ShaderProgram?> variants = [];

    private Shader(string name, string file, string text)
    {
        Name = name;
        Source = new ShaderSource(file, text);
    }

    /// <summary>The names of all built-in shaders.</summary>
    public static IEnumerable<string> BuiltInNames
    {
        get
        {
            var folder = Path.Combine(BuiltInResources.Root, Folder);
            return Directory.EnumerateFiles(folder, "*" + Extension, SearchOption.AllDirectories)
                .Select(file => Path.GetRelativePath(folder, file)[..^Extension.Length].Replace('\\', '/'));
        }
    }

    public IReadOnlyList<ShaderProperty> Properties => Source.Properties;

    /// <summary>The queue of materials that name none.</summary>
    public int RenderQueue => Source.Queue;

    internal ShaderSource Source { get; }

    /// <summary>The built-in shader of exactly that name, always the same object, or null.</summary>
    public static Shader? Find(string name)
    {
        lock (Loaded)
        {
            if (Loaded.GetValueOrDefault(name).OrNull() is { } known)
                return known;

            // Names come from downloaded files too, so they are looked up, never followed as paths.
            if (!BuiltInNames.Contains(name))
                return null;

            var file = $"{Folder}/{name}{Extension}";
            return Loaded[name] = new Shader(name, file, File.ReadAllText(BuiltInResources.Require(file)));
        }
    }

    /// <summary>A built-in shader that must be there.</summary>
    public static Shader Require(string name) => Find(name) ?? throw new ArgumentException($"There is no shader \"{name}\".");

    /// <summary>A shader that is no file and that <see cref="Find"/> does not know.</summary>
    public static Shader FromText(string name, string text) => new(name, name, text);

    public ShaderProperty? FindProperty(string name)
    {
        foreach (var property in Source.Properties)
        {
            if (property.Name == name)
                return property;
        }

        return null;
    }

    /// <summary>Compiles each pass with these keywords now rather than at its first use; faults go to the log.</summary>
    public bool Compile(params string[] keywords)
    {
        var isSound = true;
        foreach (var pass in Source.Passes)
            isSound &= TryVariant(Gpu.Api, [pass.Name, .. keywords]) is not null;

        return isSound;
    }

    /// <summary>The program for these definitions; in place of one that does not compile, one that draws magenta.</summary>
    internal ShaderProgram Variant(GL gl, string[] defines) =>
        TryVariant(gl, defines) ?? FromText("Broken", Source.IsFullScreen ? BrokenPass : BrokenSurface).TryVariant(gl, defines)
        ?? throw new InvalidOperationException("The GPU compiles no shader at all.");

    private ShaderProgram? TryVariant(GL gl, string[] defines)
    {
        string[] asked = [.. Source.Switches.Intersect(defines)];
        var key = string.Join(' ', asked);
        if (!variants.TryGetValue(key, out var program))
            variants[key] = program = ShaderProgram.Compile(gl, this, asked);

        return program;
    }
}
