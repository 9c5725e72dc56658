using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>How a draw's vertices are moved; each combination is a variant of the shader.</summary>
[Flags]
internal enum Deformation
{
    /// <summary>
    /// The values index Pass.Programs directly, both flags together being 3, so a further flag
    /// needs a longer array there.
    /// </summary>
    None = 0,
    Skinned = 1,
    Shaped = 2,
}

/// <summary>A material as the GPU takes it: its values in a buffer, its textures in a row, and the passes that it uses.</summary>
internal sealed class MaterialBinding(RenderMaterial material) : IDisposable
{
    private const string Skinned = "SKINNED";
    private const string Shaped = "SHAPED";

    /// <summary>Keywords come from downloaded files too; these would make a shader read what the mesh does not have.</summary>
    private static readonly string[] EnginesOwn = [Skinned, Shaped];

    private static readonly Dictionary<Vector4, Texture2D> StandIns = [];
    /// <summary>
    /// Scratch space that Rebuild empties and fills; it holds nothing of worth between calls.
    /// </summary>
    private static readonly List<float> Values = [];

    /// <summary>
    /// Runs parallel to the shader's list of textures: the same index means the same property in
    /// both.
    /// </summary>
    private readonly GpuTexture?[] textures = new GpuTexture?[material.Shader.Source.Textures.Count];
    private readonly List<Pass> passes = [];
    /// <summary>
    /// Compared by reference in Rebuild, so only another list object counts as a change of
    /// keywords.
    /// </summary>
    private IReadOnlyList<string>? keywords;
    private GpuTexture? mainTexture;
    private GlObject? buffer;
    private int version = -1;

    /// <summary>Brings the binding up to date; it then has this many passes.</summary>
    public int Refresh(GL gl)
    {
        if (version != material.Version)
            Rebuild(gl);

        return passes.Count;
    }

    /// <summary>
    /// Takes an index below what Refresh returned; the state is the one from the last rebuild.
    /// </summary>
    public DrawState StateOf(int pass) => passes[pass].State;

    /// <summary>Makes the next draws use this pass's program, values and textures.</summary>
    public void Bind(GL gl, int pass, Deformation deformation)
    {
        var program = passes[pass].Programs[(int)deformation] ??= Compile(gl, passes[pass].Source, deformation);
        GlState.UseProgram(gl, program.Name);
        GlState.BindMaterialValues(gl, buffer!.Name);
        for (var unit = 0; unit < program.TextureOfUnit.Length; unit++)
        {
            // A program numbers its units by itself. If TextureOfUnit is [2, 0], unit 0 takes the
            // shader's third texture and unit 1 the first.
            var index = program.TextureOfUnit[unit];
            var texture = textures[index];
            var name = texture?.Resident(gl) ?? 0;
            if (name == 0 || name == GlState.TargetTexture)
                name = (texture = StandIn(material.Shader.Source.Textures[index].Default)).Resident(gl);

            GlState.BindTexture(gl, unit, TextureTarget.Texture2D, name, Samplers.For(gl, texture!));
        }
    }

    public void Dispose()
    {
        buffer?.Dispose();
        buffer = null;
        // Makes a later Refresh rebuild, and with that create a new buffer.
        version = -1;
    }

    private static Texture2D StandIn(Vector4 color)
    {
        if (!StandIns.TryGetValue(color, out var texture))
            StandIns[color] = texture = new Texture2D(new Picture(1, 1, [(Color32)Color.FromVector(color)]));

        return texture;
    }

    private void Rebuild(GL gl)
    {
        version = material.Version;
        var source = material.Shader.Source;
        var isOtherVariant = !ReferenceEquals(keywords, material.Keywords);
        keywords = material.Keywords;
        var main = material.GetTexture(Shader.MainTexture);
        for (var i = 0; i < textures.Length; i++)
        {
            var texture = material.GetTexture(source.Textures[i].Name);
            // Only a texture's presence and its being the main one become defines. Trading one
            // texture for another thus keeps the programs, while filling an empty slot does not.
            // The old slot and the old mainTexture must be compared before they are overwritten,
            // so mainTexture follows after the loop.
            isOtherVariant |= texture is null != textures[i] is null || texture == main != (textures[i] == mainTexture);
            textures[i] = texture;
        }

        mainTexture = main;
        if (isOtherVariant)
            ChoosePasses();

        // Done even when the passes stay, because the material's values may have changed the
        // state.
        foreach (var pass in passes)
            pass.State = pass.Source.StateOf(material);

        Values.Clear();
        foreach (var property in source.Properties)
            Write(property);

        // Fills up the last row, and gives a shader without properties a buffer that is not empty.
        Write(Vector4.Zero);
        // This is the general binding point; the indexed one, which GlState remembers, stays as it
        // is.
        gl.BindBuffer(BufferTargetARB.UniformBuffer, (buffer ??= GlObject.Buffer(gl)).Name);
        gl.BufferData<float>(BufferTargetARB.UniformBuffer, CollectionsMarshal.AsSpan(Values), BufferUsageARB.DynamicDraw);
    }

    private void ChoosePasses()
    {
        // New Pass objects have no programs yet, so the next Bind compiles with the new defines.
        passes.Clear();
        passes.AddRange(material.Shader.Source.Passes.Where(pass => pass.IsUsedBy(material)).Select(pass => new Pass(pass)));
    }

    /// <summary>
    /// Values go out in the order of the shader's properties, and the shader's uniform block has to
    /// list them alike.
    /// </summary>
    private void Write(ShaderProperty property)
    {
        switch (property.Kind)
        {
            case ShaderPropertyKind.Float:
                Values.Add(material.GetFloat(property.Name));
                break;
            case ShaderPropertyKind.Matrix:
                var matrix = material.GetMatrix(property.Name);
                for (var row = 0; row < 4; row++)
                    Write(matrix[row]);

                break;
            case ShaderPropertyKind.Texture:
                var offset = material.GetTextureOffset(property.Name);
                // Scale takes X and Y, offset Z and W.
                Write(new Vector4(material.GetTextureScale(property.Name), offset.X, offset.Y));
                break;
            default:
                Write(material.GetVector(property.Name));
                break;
        }
    }

    private static void Write(Vector4 vector)
    {
        // A vector starts at a multiple of four floats, while single floats are packed. Two floats
        // and then a vector are written as a, b, 0, 0, followed by the vector's four.
        while (Values.Count % 4 != 0)
            Values.Add(0);

        Values.AddRange(vector.X, vector.Y, vector.Z, vector.W);
    }

    /// <summary>
    /// Each define that depends on the material needs its test in Rebuild, or a changed material
    /// would go on with old programs. Deformation needs none, since it selects the slot in
    /// Programs.
    /// </summary>
    private ShaderProgram Compile(GL gl, ShaderPass pass, Deformation deformation) => material.Shader.Variant(gl,
    [
        pass.Name,
        .. material.Keywords.Except(EnginesOwn),
        .. DefineForTextures("HAS", texture => texture is not null),
        .. DefineForTextures("MAIN_IS", texture => texture is not null && texture == mainTexture),
        deformation.HasFlag(Deformation.Skinned) ? Skinned : "",
        deformation.HasFlag(Deformation.Shaped) ? Shaped : "",
        Sampling.Supersamples ? "SUPERSAMPLED" : "",
    ]);

    /// <summary>
    /// The prefix is joined to the property's name as it stands: a texture property _Detail gives
    /// HAS_Detail.
    /// </summary>
    private IEnumerable<string> DefineForTextures(string prefix, Func<GpuTexture?, bool> holds) =>
        material.Shader.Source.Textures.Where((_, index) => holds(textures[index])).Select(property => prefix + property.Name);

    /// <summary>
    /// Adds to a shader's pass what belongs to this material alone: its state and its programs.
    /// </summary>
    private sealed class Pass(ShaderPass source)
    {
        public ShaderPass Source => source;

        public DrawState State { get; set; }

        /// <summary>The program of each <see cref="Deformation"/>, compiled when first drawn.</summary>
        public ShaderProgram?[] Programs { get; } = new ShaderProgram?[4];
    }
}
