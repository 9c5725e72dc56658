/*
 * Builds one OpenGL program from a shader's source lines and a set of defines, and fixes its block
 * and sampler bindings once. Compile writes a header, has Attach compile it with the lines of each
 * stage, and links. Only after a successful link does the constructor run, since it asks the
 * program for indices and locations. Faults gather in one list: the first stops further compiling
 * and linking, and then the program is deleted and the list logged.
 */
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>The binding points of the uniform blocks that shaders may have.</summary>
internal enum UniformBlock : uint
{
    /// <summary>
    /// These names are looked up in the shaders exactly as spelt here, so renaming one unbinds its
    /// block.
    /// </summary>
    View,
    Material,
}

/// <summary>One compiled variant of a shader.</summary>
internal sealed partial class ShaderProgram
{
    private readonly GlObject program;

    private ShaderProgram(GL gl, GlObject program, Shader shader)
    {
        // Name reads this field, so it must be set before the calls below.
        this.program = program;
        foreach (var block in Enum.GetValues<UniformBlock>())
        {
            // A block that the linked variant does not use gives uint.MaxValue and is passed over.
            if (gl.GetUniformBlockIndex(Name, block.ToString()) is not uint.MaxValue and var index)
                gl.UniformBlockBinding(Name, index, (uint)block);
        }

        // Unused textures have location -1 and take no unit, so units stay without gaps: if the
        // second of three is unused, TextureOfUnit becomes [0, 2].
        var samplers = shader.Source.Textures
            .Select((property, index) => (Index: index, Location: gl.GetUniformLocation(Name, property.Name)))
            .Where(sampler => sampler.Location >= 0)
            .ToList();
        for (var unit = 0; unit < samplers.Count; unit++)
            gl.ProgramUniform1(Name, samplers[unit].Location, unit);

        // A variant without this sampler gives location -1, which OpenGL ignores without an error.
        gl.ProgramUniform1(Name, gl.GetUniformLocation(Name, "poses"), GlState.PoseUnit);
        gl.ProgramUniform1(Name, gl.GetUniformLocation(Name, "shapeDeltas"), GlState.ShapeUnit);
        TextureOfUnit = [.. samplers.Select(sampler => sampler.Index)];
    }

    public uint Name => program.Name;

    /// <summary>For each texture unit that the variant samples, which of the shader's textures goes there.</summary>
    public int[] TextureOfUnit { get; }

    /// <summary>Null, with an error in the log, when it does not compile.</summary>
    public static ShaderProgram? Compile(GL gl, Shader shader, string[] defines)
    {
        // A copy, so that one variant's faults do not end up in the source that other variants
        // share.
        var faults = new List<string>(shader.Source.Faults);
        var program = new GlObject(gl.CreateProgram(), static (gl, name) => gl.DeleteProgram(name));
        var header = Header(shader.Source, defines);
        foreach (var stage in (ShaderStages[])[ShaderStages.Vertex, ShaderStages.Fragment])
        {
            var lines = shader.Source.Lines.FindAll(line => line.Stages.HasFlag(stage));
            if (faults.Count == 0 && Attach(gl, program.Name, stage, header, lines) is { } fault)
                faults.Add(fault);
        }

        if (faults.Count == 0)
        {
            gl.LinkProgram(program.Name);
            if (gl.GetProgram(program.Name, GLEnum.LinkStatus) != 0)
                return new ShaderProgram(gl, program, shader);

            faults.Add(gl.GetProgramInfoLog(program.Name));
        }

        program.Dispose();
        Log.Error($"{shader} does not compile{(defines.Length > 0 ? $" with {string.Join(", ", defines)}" : "")}:\n"
            + string.Join('\n', faults).TrimEnd());
        return null;
    }

    private static string? Attach(GL gl, uint program, ShaderStages stage, string header, List<ShaderLine> lines)
    {
        var shader = gl.CreateShader(stage == ShaderStages.Vertex ? ShaderType.VertexShader : ShaderType.FragmentShader);
        gl.ShaderSource(shader, header + string.Join('\n', lines.Select(line => line.Text)));
        gl.CompileShader(shader);
        var log = gl.GetShader(shader, GLEnum.CompileStatus) == 0 ? gl.GetShaderInfoLog(shader) : null;
        gl.AttachShader(program, shader);
        // The program keeps an attached shader alive, so this only marks it for deletion along
        // with the program.
        gl.DeleteShader(shader);

        var firstLine = header.Count('\n') + 1;
        return log is null ? null : Place().Replace(log, place =>
            lines.ElementAtOrDefault(int.Parse(place.Groups["line"].Value, CultureInfo.InvariantCulture) - firstLine)
                is { File: not null } line
                ? $"{line.File}:{line.Number}"
                : place.Value);
    }

    /// <summary>Declares the properties in the order and with the alignment that <see cref="MaterialBinding"/> writes.</summary>
    private static string Header(ShaderSource source, string[] defines)
    {
        var header = new StringBuilder("#version 410 core\n");
        foreach (var define in defines)
            header.Append(CultureInfo.InvariantCulture, $"#define {define} 1\n");

        foreach (var texture in source.Textures)
            header.Append(CultureInfo.InvariantCulture, $"uniform sampler2D {texture.Name};\n");

        // Under std140 a float takes 4 bytes while vec4 and mat4 start at multiples of 16, so a
        // vec4 after a single leading float lies at byte 16.
        var members = string.Concat(source.Properties.Select(property => property.Kind switch
        {
            ShaderPropertyKind.Float => $"float {property.Name}; ",
            ShaderPropertyKind.Matrix => $"mat4 {property.Name}; ",
            ShaderPropertyKind.Texture => $"vec4 {property.Name}Placement; ",
            _ => $"vec4 {property.Name}; ",
        }));
        // GLSL allows no empty block, so without properties it is left out.
        return members == "" ? $"{header}" : $"{header}layout(std140) uniform Material {{ {members}}};\n";
    }

    // Drivers write "0:12(5)", "0(12)" or "ERROR: 0:12".
    [GeneratedRegex(@"^(ERROR: |WARNING: )?0(:(?<line>\d+)(\(\d+\))?|\((?<line>\d+)\))", RegexOptions.Multiline)]
    private static partial Regex Place();
}
