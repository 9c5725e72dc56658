using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Drawing;

/// <summary>
/// Draws a mesh bent by bones and blend shapes. Whether a camera sees it follows from its bones, whatever its bounds say.
/// </summary>
public sealed class SkinnedRenderer : Renderer
{
    /// <summary>One for each bind pose of the mesh. Vertices of an absent bone stay with the renderer's own object.</summary>
    [Setting]
    public SceneObject?[] Bones { get; set; } = [];

    /// <summary>
    /// By the shapes' indices, 100 for a full shape; those beyond the end are 0. They outlast a change of mesh.
    /// </summary>
    [Setting]
    public float[] BlendShapeWeights { get; set; } = [];

    /// <summary>Whether <see cref="Bounds"/> follow the bones; otherwise they are <see cref="LocalBounds"/>, placed.</summary>
    [Setting]
    public bool UpdateWhenOffscreen { get; set; }

    /// <summary>The mesh's bounds, until others are set.</summary>
    public Bounds LocalBounds
    {
        get => OwnBounds ?? Mesh?.Bounds ?? default;
        set => OwnBounds = value;
    }

    public override Bounds Bounds => UpdateWhenOffscreen && Mesh is { VertexCount: > 0 }
        ? Bounds.Around(PosedVertices())
        : LocalBounds.Transformed(Transform.LocalToWorld);

    [Setting]
    private Bounds? OwnBounds { get; set; }

    public float GetBlendShapeWeight(int index) => index < BlendShapeWeights.Length ? BlendShapeWeights[index] : 0;

    public void SetBlendShapeWeight(int index, float weight)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(index);
        if (!float.IsFinite(weight))
        {
            Log.Error($"The weight given to blend shape {index} of {this} is not a finite number; it keeps the one it had.");
            return;
        }

        if (index >= BlendShapeWeights.Length)
            BlendShapeWeights = [.. BlendShapeWeights, .. new float[index + 1 - BlendShapeWeights.Length]];

        BlendShapeWeights[index] = weight;
    }

    /// <summary>Where the vertices are in the world now, worked out on the CPU: for measuring, not for every frame.</summary>
    public Vector3[] PosedVertices()
    {
        if (Mesh is not { } mesh)
            return [];

        var posed = ShapedVertices(mesh);
        for (var i = 0; i < posed.Length; i++)
        {
            var skin = mesh.BoneWeights.Length > 0 ? mesh.BoneWeights[i] : default;
            var sum = Moved(posed[i], skin.BoneIndex0, skin.Weight0) + Moved(posed[i], skin.BoneIndex1, skin.Weight1)
                + Moved(posed[i], skin.BoneIndex2, skin.Weight2) + Moved(posed[i], skin.BoneIndex3, skin.Weight3);
            posed[i] = sum.W > 0 ? sum.AsVector3() / sum.W : Transform.TransformPoint(posed[i]);
        }

        return posed;

        Vector4 Moved(Vector3 vertex, int bone, float weight) => weight > 0
            ? Vector4.Transform(vertex, MatrixOf(bone)) * weight
            : Vector4.Zero;

        Matrix4x4 MatrixOf(int bone) =>
            (uint)bone < mesh.BindPoses.Length ? MeshToWorld(bone, mesh.BindPoses[bone]) : Transform.LocalToWorld;
    }

    /// <summary>Where a bone takes the vertices that follow it alone.</summary>
    internal Matrix4x4 MeshToWorld(int bone, in Matrix4x4 bindPose) =>
        (uint)bone < Bones.Length && Bones[bone] is { IsAlive: true } place
            ? bindPose * place.Transform.LocalToWorld
            : Transform.LocalToWorld;

    private Vector3[] ShapedVertices(GpuMesh mesh)
    {
        Vector3[] shaped = [.. mesh.Vertices];
        foreach (var (index, shape) in mesh.BlendShapes.Index())
        {
            foreach (var (number, frame) in shape.Frames.Index())
            {
                var share = shape.ShareOf(number, GetBlendShapeWeight(index));
                for (var i = 0; share != 0 && i < frame.DeltaVertices.Length; i++)
                    shaped[i] += frame.DeltaVertices[i] * share;
            }
        }

        return shaped;
    }
}
