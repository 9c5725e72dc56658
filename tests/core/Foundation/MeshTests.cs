/*
 * Checks the mesh arithmetic on small inputs whose results can be worked out by hand: recalculated
 * normals, the choice and baking of blend shape frames, the topology check on storing, and the
 * equality of curves. Shape builds the blend shapes, and each of its frames moves a vertex along
 * y, its normal along z and its tangent along x.
 */
using Kelvo.Engine;
using KelvoCore.Common.Algorithm;
using KelvoCore.Common.Types;

namespace KelvoCore.Tests.Foundation;

public sealed class MeshTests
{
    [Fact]
    public void Normals_weigh_all_triangles_alike_and_pass_over_degenerate_ones()
    {
        // At vertex 0 a large triangle facing z meets a tiny one facing x. Weighed alike they give
        // (1, 0, 1), normalised to 0.707107; weighed by area, z would win. The triangle 0, 5, 5
        // has no area, so vertex 5 keeps a zero normal.
        var mesh = new Mesh
        {
            Vertices = [Vector3.Zero, new(10, 0, 0), new(0, 10, 0), new(0, 0.1f, 0), new(0, 0, 0.1f), Vector3.One],
            Submeshes = [new() { Indices = [0, 1, 2] }, new() { Indices = [0, 3, 4, 0, 5, 5] }],
        };

        mesh.RecalculateNormals();

        AssertNear(new Vector3(0.707107f, 0, 0.707107f), mesh.Normals[0]);
        Assert.Equal((Vector3.UnitZ, Vector3.Zero), (mesh.Normals[1], mesh.Normals[5]));
    }

    /// <summary>
    /// The frames are 100 and then 50. Weight 30 lies below both, so the later one, 50, is taken;
    /// 70 lies below 100 alone; and 100 lies below neither, which leaves the last.
    /// </summary>
    [Theory]
    [InlineData(30, 50)]
    [InlineData(70, 100)]
    [InlineData(100, 50)]
    public void A_blend_shape_takes_the_last_frame_above_its_weight_or_else_the_last(float weight, float expectedFrame) =>
        Assert.Equal(expectedFrame, BlendShapeUtil.FindBlendShapeFrame(Shape("smile", 100, 50), weight)!.Weight);

    [Fact]
    public void Baked_weights_add_up_and_those_that_name_nothing_usable_change_nothing()
    {
        var mesh = new Mesh
        {
            Vertices = [Vector3.UnitX],
            Normals = [Vector3.UnitX],
            Tangents = [new(0, 0, 1, -1)],
            BlendShapes = [Shape("smile", 100), Shape("frameless"), Shape("weightless", 0)],
        };
        // The two smile weights add up to 100, the full weight of its frame, so the deltas apply
        // once in full. The other names lack a frame, a frame weight above zero or a shape.
        KeyValuePair<string, float>[] weights =
            [new("smile", 150), new("smile", -50), new("frameless", 1), new("weightless", 1), new("unknown", 1)];

        Assert.Equal([new(1, 1, 0)], BlendShapeUtil.BakeVertices(mesh, weights));
        AssertNear(new Vector3(0.707107f, 0, 0.707107f), BlendShapeUtil.BakeNormals(mesh, weights)[0]);
        // The tangent's direction is normalised, but its fourth component, -1, passes through
        // unchanged.
        AssertNear(new Vector4(0.707107f, 0, 0.707107f, -1), BlendShapeUtil.BakeTangents(mesh, weights)[0]);
        // Baking returns new arrays and leaves the mesh itself as it was.
        Assert.Equal((Vector3.UnitX, Vector3.UnitX), (mesh.Vertices[0], mesh.Normals[0]));
    }

    [Fact]
    public void Only_triangles_are_stored()
    {
        var writing = Assert.Throws<InvalidCastException>(
            () => new Submesh { MeshTopology = MeshTopology.Lines }.ToRawProtobuf());
        var reading = Assert.Throws<InvalidCastException>(
            () => new Submesh().FromProtobuf(new Pb.Submesh { MeshTopology = (Pb.MeshTopology)1 }));

        Assert.Equal(("Cannot cast meshTopology: Lines", "Cannot cast meshTopology: 1"), (writing.Message, reading.Message));
    }

    /// <summary>
    /// A distance that is off by 0.0000005 still counts as equal and one off by 0.00001 does not.
    /// Points must match exactly, with NaN equal to NaN.
    /// </summary>
    [Theory]
    [InlineData(0, 1.0000005f, true)]
    [InlineData(0, 1.00001f, false)]
    [InlineData(1e-6f, 1, false)]
    [InlineData(float.NaN, 1, true)]
    public void Curves_tolerate_rounding_in_their_distance_but_no_moved_point(float x, float minDistance, bool areEqual)
    {
        var curve = new Curve { RawControlPoints = [Vector2.Zero], MaxDivision = 4, MinDistance = 1 };
        // The copy has to be deep, or moving its point would move the original's too and the
        // curves would always agree.
        var other = curve.CloneDeep();
        (other.RawControlPoints[0].X, other.MinDistance) = (x, minDistance);

        Assert.Equal(areEqual, curve.Equals(other));
    }

    private static BlendShape Shape(string key, params float[] frameWeights) => new()
    {
        CompatKey = key,
        Frames = Array.ConvertAll(frameWeights, weight => new BlendShapeFrame
        {
            Weight = weight, DeltaVertices = [Vector3.UnitY], DeltaNormals = [Vector3.UnitZ], DeltaTangents = [Vector3.UnitX],
        }),
    };
}
