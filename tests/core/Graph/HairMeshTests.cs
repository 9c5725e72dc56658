/*
 * Checks the hair generator by itself, from its parameter set to the finished mesh, without a
 * character or a graph. Most tests vary one value of Plain and pass it to Generate; the others
 * call the centre line, smoothing and bone weight steps directly. Vertices are stored column by
 * column, with seven rings to a column for Plain, so column * 7 + ring finds one, and the caps
 * follow after the last column.
 */
using Kelvo.Engine;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Plugin;
using Mesh = KelvoCore.Common.Types.Mesh;

namespace KelvoCore.Tests.Graphs;

public sealed class HairMeshTests
{
    /// <summary>
    /// Hangs down one metre and bulges 0.1 towards +z in the middle. The small character's hair is
    /// made of it too, so a change here shifts the vertex counts expected there.
    /// </summary>
    internal static readonly ControlPoint[] Strand = Through(new(0, 0, 0), new(0, -0.5f, 0.1f), new(0, -1, 0));

    /// <summary>
    /// The flat profile of 1 leaves the width to the scales, and without joints the mesh is bound
    /// to the head.
    /// </summary>
    private static readonly HairPluginParameterSet Plain = new()
    {
        ControlPoints = Strand,
        DivisionCount = 1,
        WidthScale = 0.1f,
        ThicknessScale = 0.1f,
        WidthCurve = Profile(1, 1),
    };

    [Fact]
    public void Frames_follow_the_centre_line_at_even_distances()
    {
        var line = HairUtility.CenterLine(Strand);
        // A length of 1.02266 at steps of at most 0.2 needs six intervals, hence seven frames, and
        // frame 3 sits at the middle of the strand.
        var frames = HairUtility.Interpolate(0.2f, line, new Curve2([Vector2.Zero, Vector2.UnitX], 100, 0.01f));

        Assert.Equal(1.02266f, line.Length, 1e-3f);
        Assert.Equal(7, frames.Length);
        AssertNear(new Vector3(0, -0.49985f, 0.1f), frames[3].Point, 1e-3f);
        AssertNear(new Vector3(0, -0.99996f, 0.00918f), Vector3.Transform(Vector3.UnitZ, frames[3].Rotation), 1e-3f);
        AssertNear(Vector3.UnitX, Vector3.Transform(Vector3.UnitX, frames[3].Rotation), 1e-3f);
    }

    [Fact]
    public void A_twist_turns_the_width_towards_the_normal()
    {
        var straight = new Curve3([Vector3.Zero, -Vector3.UnitY], [Vector3.UnitZ, Vector3.UnitZ], Vector3.UnitY, 100, 0.005f);
        // A twist of 0.125 is an eighth of a turn, so x turns by 45 degrees towards the normal z
        // and both parts become 0.7071.
        var frames = HairUtility.Interpolate(1, straight, new Curve2([new(0, 0.125f), new(1, 0.125f)], 100, 0.01f));

        AssertNear(new Vector3(0.7071f, 0, 0.7071f), Vector3.Transform(Vector3.UnitX, frames[1].Rotation), 1e-3f);
    }

    [Fact]
    public void Normals_are_averaged_over_seven_except_near_the_ends()
    {
        var normals = new Vector3[8];
        normals[0].X = 7;

        // The window of seven fits only around indices 3 and 4. Index 3 averages 0 to 6 and gets 7
        // / 7 = 1, index 4 no longer reaches the 7, and the three at each end keep their own
        // values.
        Assert.Equal([7, 0, 0, 1, 0, 0, 0, 0], HairUtility.Smooth(normals).Select(normal => normal.X));
    }

    /// <summary>
    /// The counts follow from the columns. A diamond has 6 x 7 + 8 cap vertices = 50, and 4 sides x
    /// 6 gaps x 2 + 4 cap triangles = 52. An unfilled section has no caps: 3 x 7 = 21 vertices and
    /// 2 x 6 x 2 = 24 triangles.
    /// </summary>
    [Theory]
    [InlineData(CrossSection.Diamond, 50, 52, new[] { 1, 0, 0.25f, 0.5f, 0.5f, 0.75f })]
    [InlineData(CrossSection.Triangle, 41, 38, new[] { 1, 0, 0.3333f, 0.3333f, 0.6667f })]
    [InlineData(CrossSection.Triangle2, 41, 38, new[] { 1, 0.25f, 0.5f, 0.5f, 0.75f })]
    [InlineData(CrossSection.UnfilledTriangle, 21, 24, new[] { 0, 0.3333f, 0.6667f })]
    [InlineData(CrossSection.UnfilledTriangle2, 21, 24, new[] { 0.5f, 0.75f, 1 })]
    [InlineData(CrossSection.UnfilledTriangleCompatibleWithTriangle, 21, 24, new[] { 0.3333f, 0.6667f, 1 })]
    [InlineData(CrossSection.Flat, 14, 12, new[] { 0, 0.5f })]
    public void A_cross_section_has_its_columns_and_faces_outwards(
        CrossSection section, int vertices, int triangles, float[] columnUs)
    {
        var mesh = Generate(Plain with { CrossSection = section })!;
        // Picks, in the middle ring, the vertex furthest along the strand's normal z. If the faces
        // were turned inside out, its normal would point to -z.
        var outermost = Enumerable.Range(0, columnUs.Length).Select(column => column * 7 + 3).MaxBy(i => mesh.Vertices[i].Z);

        Assert.Equal((vertices, triangles), (mesh.Vertices.Length, mesh.Submeshes[0].Indices.Length / 3));
        Assert.Equal(columnUs, columnUs.Select((_, column) => MathF.Round(mesh.UV[column * 7].X, 4)));
        Assert.True(mesh.Normals[outermost].Z > 0.99f);
    }

    [Fact]
    public void A_closed_strand_has_caps_and_a_texture_that_runs_from_tip_to_root()
    {
        var mesh = Generate(Plain with { TextureOffsetX = 0.5f, TextureWidthScale = 4, TextureHeightDistortion = 0.2f })!;

        // The 6 columns fill vertices 0 to 41, so 42 starts the cap at the root, which faces up,
        // and 46 the one at the tip.
        Assert.True(mesh.Normals[42].Y > 0.9f && mesh.Normals[46].Y < -0.9f);
        // The first column has U = 1, and 1 / 4 + 0.5 is 0.75.
        Assert.Equal(0.75f, mesh.UV[0].X);
        Assert.InRange(mesh.UV[0].Y, 0.97f, 1);
        Assert.InRange(mesh.UV[3].Y, 0.1f, 0.25f);
        Assert.Equal(0, mesh.UV[6].Y, 1e-5f);
        Assert.Equal(["J_Bip_C_Head"], mesh.BoneNames);
        Assert.All(mesh.BoneWeights, weight => Assert.Equal(BoneWeight.Rigid(0), weight));
    }

    [Fact]
    public void The_width_is_the_product_of_strand_group_and_profile_and_never_flips()
    {
        var mesh = Generate(Plain with { CrossSection = CrossSection.Flat, Width = 3, WidthCurve = Profile(2, -2) })!;

        // Half of 0.1 x 3 x 2 is 0.3. At the tip the profile of -2 is raised to 1 / 4096, which
        // keeps the two edges on their sides.
        Assert.Equal(0.3f, mesh.Vertices[0].X, 1e-5f);
        Assert.Equal(0.15f / 4096, mesh.Vertices[6].X, 1e-7f);
    }

    /// <summary>
    /// Four joints make three bones that take weight, and beyond either end the nearest one holds
    /// the vertex alone. On a joint two bones share it equally, and at the same distance on either
    /// side the shares mirror each other: 0.66235 and 0.33765.
    /// </summary>
    [Theory]
    [InlineData(-1, 0, 1)]
    [InlineData(0.5f, 0, 1)]
    [InlineData(0.9f, 0, 0.66235f)]
    [InlineData(1, 0, 0.5f)]
    [InlineData(1.1f, 0, 0.33765f)]
    [InlineData(1.5f, 1, 1)]
    [InlineData(2.2f, 1, 0.19289f)]
    [InlineData(2.9f, 2, 1)]
    [InlineData(3.5f, 2, 1)]
    public void A_vertex_blends_into_the_next_bone_towards_a_joint(float z, int bone, float weight) => AssertWeight(
        bone, weight,
        new HairBoneWeights([new(0, 0, 0), new(0, 0, 1), new(0, 0, 2), new(0, 0, 3)]).CalculateBoneWeight(new(0.1f, 0, z)));

    /// <summary>
    /// In the straight chain a vertex 0.2 from a joint leaves the nearer bone 0.807. Here, 0.3
    /// above the joint, bone 1 keeps only 0.70085, because the vertex leans to the side where bone
    /// 2 leads.
    /// </summary>
    [Fact]
    public void A_bend_in_the_chain_tilts_the_border_between_its_bones() => AssertWeight(
        1, 0.70085f,
        new HairBoneWeights([new(0, 0, 0), new(0, -1, 0), new(0, -2, 0), new(1, -2, 0)])
            .CalculateBoneWeight(new(0.2f, -1.7f, 0)));

    [Theory]
    [InlineData(0, 3)]
    [InlineData(-5, 3)]
    [InlineData(int.MaxValue, HairUtility.MostSamples)]
    public void Any_division_count_gives_a_bounded_strand(int divisionCount, int rings) => Assert.Equal(
        2 * rings, Generate(Plain with { CrossSection = CrossSection.Flat, DivisionCount = divisionCount })!.Vertices.Length);

    [Fact]
    public void Degenerate_values_leave_nothing_that_is_not_a_number()
    {
        // Repeated points have no direction, a texture scale of 0 would be a divisor, and the
        // joints hold a bone of no length and one that runs straight back, so that the directions
        // at their joint cancel out.
        var mesh = Generate(Plain with
        {
            ControlPoints = [Strand[0], Strand[0], Strand[1], Strand[2], Strand[2]],
            TextureWidthScale = 0,
            TextureHeightDistortion = float.NaN,
            Joints = [Vector3.Zero, Vector3.Zero, -Vector3.UnitY, Vector3.Zero],
        })!;

        Assert.All(mesh.Vertices.Concat(mesh.Normals), vector => Assert.True(MathUtil.IsFinite(vector)));
        Assert.All(mesh.UV, uv => Assert.True(float.IsFinite(uv.X + uv.Y)));
        Assert.All(mesh.BoneWeights, weight => Assert.Equal(1, weight.Weight0 + weight.Weight1, 1e-5f));
    }

    /// <summary>
    /// Too few points, a point that is not a number, an endless width and a curve without points
    /// each yield null and no exception.
    /// </summary>
    [Fact]
    public void Parameters_that_describe_no_strand_give_no_mesh() => Assert.All(
        [
            Plain with { ControlPoints = Strand[..1] },
            Plain with { ControlPoints = Through(Vector3.Zero, new(float.NaN)) },
            Plain with { WidthScale = float.PositiveInfinity },
            Plain with { WidthCurve = new() },
        ],
        parameters => Assert.Null(Generate(parameters)));

    private static Mesh? Generate(HairPluginParameterSet parameters) => HairPluginImplementation.GenerateHairMesh(parameters);

    private static ControlPoint[] Through(params Vector3[] points) =>
        [.. points.Select(point => new ControlPoint(point, Vector3.UnitZ, default))];

    private static Common.Types.Curve Profile(float root, float tip) =>
        new() { RawControlPoints = [new(0, root), new(1, tip)], MaxDivision = 100, MinDistance = 0.01f };

    /// <summary>
    /// A full weight leaves the second slot at bone 0 with weight 0; otherwise the second bone is
    /// the next in the chain and takes the rest.
    /// </summary>
    private static void AssertWeight(int bone, float weight, BoneWeight actual)
    {
        Assert.Equal((bone, weight < 1 ? bone + 1 : 0), (actual.BoneIndex0, actual.BoneIndex1));
        Assert.Equal(weight, actual.Weight0, 1e-4f);
        Assert.Equal(1 - weight, actual.Weight1, 1e-4f);
    }
}
