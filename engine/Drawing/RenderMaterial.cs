using Kelvo.Engine.Drawing.Gl;

namespace Kelvo.Engine.Drawing;

/// <summary>A texture in a material, and how coordinates are scaled and then moved before it is sampled.</summary>
public readonly record struct TextureSlot(GpuTexture? Texture, Vector2 Offset, Vector2 Scale);

/// <summary>
/// A shader with values for its properties. What was never set reads as the shader's default; a name that the shader
/// does not know is kept all the same. Colours and vectors share their names, and neither is converted.
/// </summary>
public sealed class RenderMaterial : EngineObject
{
    private readonly Dictionary<string, float> floats = [];
    private readonly Dictionary<string, Vector4> vectors = [];
    private readonly Dictionary<string, Matrix4x4> matrices = [];
    private readonly Dictionary<string, TextureSlot> textures = [];
    private string[] keywords = [];
    private int renderQueue = -1;
    private MaterialBinding? binding;

    public RenderMaterial(Shader shader)
    {
        Shader = shader;
        Name = shader.Name;
    }

    /// <summary>A material of the built-in shader of that name.</summary>
    public RenderMaterial(string shaderName) : this(Shader.Require(shaderName))
    {
    }

    /// <summary>A copy that shares the textures.</summary>
    public RenderMaterial(RenderMaterial original) : this(original.Shader)
    {
        Name = original.Name;
        keywords = original.keywords;
        renderQueue = original.renderQueue;
        floats = new(original.floats);
        vectors = new(original.vectors);
        matrices = new(original.matrices);
        textures = new(original.textures);
    }

    public Shader Shader { get; }

    /// <summary>When it is drawn, see <see cref="RenderQueues"/>. Setting a negative one goes back to the shader's.</summary>
    public int RenderQueue
    {
        get => renderQueue >= 0 ? renderQueue : Shader.RenderQueue;
        set => renderQueue = value;
    }

    /// <summary>The names that are defined while the shader is compiled; order and repeats are kept.</summary>
    public IReadOnlyList<string> Keywords
    {
        get => keywords;
        set
        {
            if (keywords.SequenceEqual(value))
                return;

            keywords = [.. value];
            Version++;
        }
    }

    /// <summary>What has been set, for those who store a material.</summary>
    public IReadOnlyDictionary<string, float> Floats => floats;

    /// <inheritdoc cref="Floats"/>
    public IReadOnlyDictionary<string, Vector4> Vectors => vectors;

    /// <inheritdoc cref="Floats"/>
    public IReadOnlyDictionary<string, Matrix4x4> Matrices => matrices;

    /// <inheritdoc cref="Floats"/>
    public IReadOnlyDictionary<string, TextureSlot> Textures => textures;

    /// <summary>Grows whenever a value or a keyword changes.</summary>
    public int Version { get; private set; }

    internal MaterialBinding Binding => binding ??= new MaterialBinding(this);

    public bool HasProperty(string name) => Shader.FindProperty(name) is not null;

    public bool HasKeyword(string keyword) => keywords.Contains(keyword);

    public void SetKeyword(string keyword, bool isOn)
    {
        if (HasKeyword(keyword) != isOn)
            Keywords = isOn ? [.. keywords, keyword] : Array.FindAll(keywords, other => other != keyword);
    }

    public float GetFloat(string name) => floats.TryGetValue(name, out var value) ? value : DefaultOf(name).X;

    public void SetFloat(string name, float value) => Set(floats, name, value);

    public Vector4 GetVector(string name) => vectors.TryGetValue(name, out var value) ? value : DefaultOf(name);

    public void SetVector(string name, Vector4 value) => Set(vectors, name, value);

    public Color GetColor(string name) => Color.FromVector(GetVector(name));

    public void SetColor(string name, Color value) => SetVector(name, value.ToVector());

    public Matrix4x4 GetMatrix(string name) => matrices.GetValueOrDefault(name, Matrix4x4.Identity);

    /// <summary>In the shader, <c>matrix * vector</c> is what <c>Vector4.Transform(vector, matrix)</c> is here.</summary>
    public void SetMatrix(string name, Matrix4x4 value) => Set(matrices, name, value);

    public GpuTexture? GetTexture(string name) => SlotOf(name).Texture.OrNull();

    public void SetTexture(string name, GpuTexture? texture) => Set(textures, name, SlotOf(name) with { Texture = texture });

    public Vector2 GetTextureOffset(string name) => SlotOf(name).Offset;

    public void SetTextureOffset(string name, Vector2 offset) => Set(textures, name, SlotOf(name) with { Offset = offset });

    public Vector2 GetTextureScale(string name) => SlotOf(name).Scale;

    public void SetTextureScale(string name, Vector2 scale) => Set(textures, name, SlotOf(name) with { Scale = scale });

    protected override void Free() => binding?.Dispose();

    private Vector4 DefaultOf(string name) => Shader.FindProperty(name)?.Default ?? Vector4.Zero;

    private TextureSlot SlotOf(string name) => textures.GetValueOrDefault(name, new TextureSlot(null, Vector2.Zero, Vector2.One));

    private void Set<T>(Dictionary<string, T> values, string name, T value) where T : IEquatable<T>
    {
        if (values.TryGetValue(name, out var former) && former.Equals(value))
            return;

        values[name] = value;
        Version++;
    }
}
