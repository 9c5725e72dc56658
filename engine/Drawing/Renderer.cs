using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Drawing;

/// <summary>Shows a mesh to every camera that sees its object's layer. A submesh without a material is not drawn.</summary>
public abstract class Renderer : Component
{
    private RenderMaterial?[]? ownMaterials;

    private protected Renderer() { }

    /// <summary>Shared, not owned: the renderer neither copies nor destroys it.</summary>
    [Setting]
    public GpuMesh? Mesh { get => field.OrNull(); set; }

    /// <summary>One for each submesh, in their order; shared like the mesh.</summary>
    [Setting]
    public RenderMaterial?[] Materials { get; set; } = [];

    /// <summary>Which baked light map a world's author gave it, or -1. It is only kept: drawing does not use it.</summary>
    [Setting]
    public int LightmapIndex { get; set; } = -1;

    /// <summary>Its place in that light map: scale x and y, then offset x and y.</summary>
    [Setting]
    public Vector4 LightmapScaleOffset { get; set; } = new(1, 1, 0, 0);

    /// <summary>The first of <see cref="Materials"/>.</summary>
    public RenderMaterial? Material
    {
        get => Materials is [var first, ..] ? first.OrNull() : null;
        set => Materials = [value, .. Materials.Skip(1)];
    }

    /// <summary>The box in the world around what is drawn.</summary>
    public virtual Bounds Bounds => (Mesh?.Bounds ?? default).Transformed(Transform.LocalToWorld);

    internal static LiveList<Renderer> Running { get; } = new();

    /// <summary>
    /// Replaces <see cref="Materials"/> by copies, once, so that they can be changed for this renderer alone.
    /// <see cref="Files.UnusedAssets"/> frees them.
    /// </summary>
    public RenderMaterial?[] OwnMaterials()
    {
        if (Materials == ownMaterials)
            return ownMaterials;

        ownMaterials = Array.ConvertAll(Materials, shared => shared.Exists() ? new RenderMaterial(shared) : null);
        Files.UnusedAssets.Release([.. ownMaterials.OfType<RenderMaterial>()]);
        return Materials = ownMaterials;
    }

    protected override void OnEnabled() => Running.Add(this);

    protected override void OnDisabled() => Running.Remove(this);
}
