/*
 * Turns a strand's parameters into a skinned mesh and publishes it on the mesh output. Update does
 * this only for a new or marked instance, through GenerateHairMesh, which checks the parameters,
 * lays frames along the centre line and lets HairSweep build the surface. ConstructHairMesh then
 * adds bone weights and normals.
 */
using Kelvo.Engine;
using KelvoCore.Common.Types;
using KelvoCore.ModelGraph;

namespace KelvoCore.Plugin;

/// <summary>Grows the skinned mesh of one strand of hair from its parameters.</summary>
/// <remarks>
/// The inner loops are optimised from their first call: the user taps new hair long before the runtime finds them hot.
/// </remarks>
public sealed class HairPluginImplementation(HairPluginParameterSet parameters) : IPluginImplementation
{
    public static readonly PluginMeshOutputKey MeshOutputKey = new("MeshOutput");

    private const string HeadBone = "J_Bip_C_Head";

    private readonly PluginMeshOutput meshOutput = new();

    /// <summary>
    /// Assigning a set does not rebuild the mesh by itself: Update reads it only when the instance
    /// needs an update.
    /// </summary>
    public HairPluginParameterSet HairishParameter { get; set; } = parameters;

    public void Initialize(PluginImplementationArgs args) => args.MeshOutputs.Add(MeshOutputKey, meshOutput);

    public bool Update(PluginImplementationArgs args, bool sync)
    {
        if (!args.NeedsUpdate)
            return true;

        // For a strand without a mesh the previous mesh and revision stay, yet the update is still
        // reported as done.
        if (GenerateHairMesh(HairishParameter) is { } mesh)
        {
            meshOutput.OutputMesh = mesh;
            meshOutput.NeedsUpdateDependents = true;
            meshOutput.Revision++;
        }

        args.NotifyUpdated();
        return true;
    }

    public void Dispose()
    {
    }

    /// <summary>The strand's mesh, or null where the parameters describe none: one bad strand must not stop the avatar.</summary>
    public static Mesh? GenerateHairMesh(HairPluginParameterSet strand)
    {
        var scaleCurve = new Curve2(
            strand.WidthCurve.RawControlPoints, strand.WidthCurve.MaxDivision, strand.WidthCurve.MinDistance);
        // CenterLine reads the first two control points, and a curve without samples cannot be
        // interpolated, so both cases must be turned away before the sweep.
        if (strand.ControlPoints.Count < 2 || scaleCurve.Count == 0
            || CrossSectionInfo.Of(strand.CrossSection) is not { } section)
            return null;

        var turns = strand.TwistAmplitude;
        var shift = strand.TwistDistortion;
        // Twist in turns over the share of the length. With 2 turns and a shift of 0.1 the middle
        // point is (0.6, 0.8); without a shift the twist grows evenly.
        var twist = new Curve2([Vector2.Zero, new(0.5f + shift, (0.5f - shift) * turns), new(1, turns)], 100, 0.01f);
        // A division count of 20 spaces the rings about 0.01 apart. A count of 0 gives an infinite
        // spacing, which Interpolate answers with its minimum of three frames.
        var frames = HairUtility.Interpolate(0.2f / strand.DivisionCount, HairUtility.CenterLine(strand.ControlPoints), twist);
        var sweep = new HairSweep(strand, section, frames, scaleCurve);
        // A NaN or infinity in points, sizes or twist ends up in the vertices, so this one check
        // covers them all.
        return sweep.Vertices.TrueForAll(MathUtil.IsFinite) ? ConstructHairMesh(strand, sweep) : null;
    }

    private static Mesh ConstructHairMesh(HairPluginParameterSet strand, HairSweep sweep)
    {
        // Segment i of the chain refers to entry i of BoneNames, so the head must stay first and
        // Bindposes must keep the same order.
        var weights = new HairBoneWeights(strand.Joints);
        var mesh = new Mesh
        {
            Vertices = [.. sweep.Vertices],
            UV = [.. sweep.Uvs],
            BoneWeights = [.. sweep.Vertices.Select(weights.CalculateBoneWeight)],
            Submeshes = [new Submesh { MeshTopology = MeshTopology.Triangles, Indices = [.. sweep.Triangles] }],
            BoneNames = [HeadBone, .. strand.BoneIds ?? []],
            Bindposes = [Matrix4x4.Identity, .. strand.Bindposes ?? []],
        };
        // Needs the vertices and triangles in place; columns that HairSweep doubled get separate
        // normals and show as edges.
        mesh.RecalculateNormals();
        return mesh;
    }
}
