using Kelvo.Engine.Drawing.Gl;
using Kelvo.Engine.Drawing.Software;

namespace Kelvo.Engine.Drawing;

/// <summary>Indices that form shapes, drawn with one material.</summary>
public readonly record struct Submesh(int[] Indices, MeshTopology Topology = MeshTopology.Triangles);

/// <summary>
/// Geometry that renderers draw. Vertices come first: all else is checked against them, and what does not fit is refused
/// with an <see cref="ArgumentException"/>. An absent channel is an empty array. The mesh keeps the arrays that it is
/// given, so whoever changes one afterwards assigns it again.
/// </summary>
public sealed class GpuMesh : EngineObject
{
    public const int UvChannelCount = 8;

    private readonly Vector2[][] uvs = [.. Enumerable.Repeat<Vector2[]>([], UvChannelCount)];
    private readonly List<Submesh> submeshes = [];
    private readonly List<BlendShape> blendShapes = [];
    private Vector3[] vertices = [];
    private Bounds? bounds;
    private MeshBuffers? buffers;
    private BoneBoxes? boneBoxes;
    private MeshDetail? detail;

    public GpuMesh(string name = "") => Name = name;

    /// <summary>Tells the GPU that the mesh will be filled again and again.</summary>
    public bool IsDynamic { get; set; }

    public int VertexCount => vertices.Length;

    /// <summary>Their number can change only while nothing depends on it: <see cref="Clear"/> comes first.</summary>
    public Vector3[] Vertices
    {
        get => vertices;
        set
        {
            if (value.Length != VertexCount && HasVertexData)
                throw new ArgumentException($"{this} must be cleared before it takes another number of vertices.");

            vertices = Changed(value);
            bounds = null;
        }
    }

    public Vector3[] Normals { get; set => field = PerVertex(value, "normals"); } = [];

    public Vector4[] Tangents { get; set => field = PerVertex(value, "tangents"); } = [];

    public Color[] Colors { get; set => field = PerVertex(value, "colours"); } = [];

    public BoneWeight[] BoneWeights { get; set => field = PerVertex(value, "bone weights"); } = [];

    /// <summary>For each bone, the matrix from the mesh's space into the bone's at rest.</summary>
    public Matrix4x4[] BindPoses { get; set => field = Changed(value); } = [];

    /// <summary>The first set of texture coordinates; (0, 0) is a texture's bottom left corner.</summary>
    public Vector2[] Uv
    {
        get => uvs[0];
        set => SetUv(0, value);
    }

    /// <summary>The box around the vertices, unless another has been set since they were.</summary>
    public Bounds Bounds
    {
        get => bounds ??= Bounds.Around(vertices);
        set => bounds = value;
    }

    public IReadOnlyList<Submesh> Submeshes => submeshes;

    /// <summary>Growing adds empty submeshes, shrinking drops the last.</summary>
    public int SubmeshCount
    {
        get => submeshes.Count;
        set
        {
            ArgumentOutOfRangeException.ThrowIfNegative(Changed(value));
            while (submeshes.Count < value)
                submeshes.Add(new Submesh([]));

            submeshes.RemoveRange(value, submeshes.Count - value);
        }
    }

    public IReadOnlyList<BlendShape> BlendShapes => blendShapes;

    /// <summary>Counts the changes, so that copies of the data know when they are stale.</summary>
    internal int Version { get; private set; }

    internal MeshBuffers Buffers => buffers ??= new MeshBuffers(this);

    internal BoneBoxes BoneBoxes => boneBoxes ??= new BoneBoxes(this);

    internal MeshDetail Detail => detail ??= new MeshDetail(this);

    private bool HasVertexData =>
        Normals.Length + Tangents.Length + Colors.Length + BoneWeights.Length + blendShapes.Count > 0
        || uvs.Any(channel => channel.Length > 0)
        || submeshes.Any(submesh => submesh.Indices.Length > 0);

    public Vector2[] GetUv(int channel) => uvs[channel];

    public void SetUv(int channel, Vector2[] values) => uvs[channel] = PerVertex(values, $"texture coordinates in set {channel}");

    /// <summary>Sets a submesh; <see cref="SubmeshCount"/> grows as far as needed.</summary>
    public void SetSubmesh(int index, int[] indices, MeshTopology topology = MeshTopology.Triangles)
    {
        var corners = topology switch { MeshTopology.Triangles => 3, MeshTopology.Quads => 4, MeshTopology.Lines => 2, _ => 1 };
        if (indices.Length % corners != 0)
            throw new ArgumentException(
                $"Submesh {index} of {this} has {indices.Length} indices, which form no whole {topology}.");

        var stray = VertexCount > 0 ? indices.AsSpan().IndexOfAnyExceptInRange(0, VertexCount - 1) : indices.Length - 1;
        if (stray >= 0)
            throw new ArgumentException($"Submesh {index} of {this} names vertex {indices[stray]}, but there are {VertexCount}.");

        SubmeshCount = Math.Max(SubmeshCount, index + 1);
        submeshes[index] = new Submesh(indices, topology);
    }

    /// <summary>Adds a frame to the shape of that name, which is made if it is new. Absent deltas are null or empty.</summary>
    public void AddBlendShapeFrame(
        string name, float weight, Vector3[]? deltaVertices, Vector3[]? deltaNormals = null, Vector3[]? deltaTangents = null)
    {
        if (!float.IsFinite(weight))
            throw new ArgumentException($"A frame of the blend shape \"{name}\" of {this} has the weight {weight}.");

        var what = $"deltas in the blend shape \"{name}\"";
        var frame = new BlendShapeFrame(
            weight, PerVertex(deltaVertices ?? [], what),
            PerVertex(deltaNormals ?? [], what), PerVertex(deltaTangents ?? [], what));
        if (IndexOfBlendShape(name) < 0)
            blendShapes.Add(new BlendShape(name));

        blendShapes[IndexOfBlendShape(name)].Add(frame);
    }

    /// <summary>The shape's place in <see cref="BlendShapes"/>, or -1.</summary>
    public int IndexOfBlendShape(string name)
    {
        for (var i = 0; i < blendShapes.Count; i++)
        {
            if (blendShapes[i].Name == name)
                return i;
        }

        return -1;
    }

    public void ClearBlendShapes() => Changed(blendShapes).Clear();

    /// <summary>Empties the mesh of everything but its name.</summary>
    public void Clear()
    {
        Normals = [];
        Tangents = [];
        Colors = [];
        BoneWeights = [];
        BindPoses = [];
        Array.Fill(uvs, []);
        submeshes.Clear();
        blendShapes.Clear();
        Vertices = [];
    }

    protected override void Free()
    {
        Clear();
        buffers?.Dispose();
    }

    private T[] PerVertex<T>(T[] values, string what) => values.Length == 0 || values.Length == VertexCount
        ? Changed(values)
        : throw new ArgumentException($"{this} has {VertexCount} vertices, but was given {values.Length} {what}.");

    private T Changed<T>(T value)
    {
        ThrowIfDestroyed();
        Version++;
        boneBoxes = null;
        detail = null;
        return value;
    }
}
