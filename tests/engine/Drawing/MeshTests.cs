/*
 * Checks how meshes take in data, and how bones and blend shapes move their vertices. Most tests
 * draw a small square and read the pixels where it must have gone and where it must not be.
 * Skinned builds a figure with six bones in a row, whose bind poses cancel their places at rest,
 * so that only later moves show.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Tests.Drawing;

public sealed class MeshTests : DrawingTest
{
    /// <summary>
    /// Each entry breaks one rule of a square with vertices 0 to 3. Index 4 is the first beyond
    /// them, and the blend shape has four fitting offsets but five normals.
    /// </summary>
    private static readonly Dictionary<string, Action<GpuMesh>> Misfits = new()
    {
        ["index beyond the vertices"] = mesh => mesh.SetSubmesh(0, [0, 1, 4]),
        ["negative index"] = mesh => mesh.SetSubmesh(1, [0, -1, 2]),
        ["half a triangle"] = mesh => mesh.SetSubmesh(0, [0, 1]),
        ["short channel"] = mesh => mesh.SetUv(7, new Vector2[3]),
        ["short blend shape"] = mesh => mesh.AddBlendShapeFrame("Smile", 100, new Vector3[4], new Vector3[5]),
        ["fewer vertices than indexed"] = mesh => mesh.Vertices = new Vector3[3],
    };

    public static TheoryData<string> MisfitNames => [.. Misfits.Keys];

    [Theory]
    [MemberData(nameof(MisfitNames))]
    public void What_does_not_fit_is_refused_by_name_and_the_mesh_stays_whole(string misfit)
    {
        var mesh = Show(Square(), Unlit(Red)).Mesh!;

        Assert.Contains("Square", Assert.Throws<ArgumentException>(() => Misfits[misfit](mesh)).Message);
        // A refused call must leave nothing half done: no second submesh from the negative index
        // and no shape called Smile.
        Assert.Equal((1, 0), (mesh.SubmeshCount, mesh.BlendShapes.Count));
        AssertColor(Red, Host.Draw());
    }

    [Fact]
    public void A_mesh_that_is_filled_anew_shows_its_new_submeshes_and_none_of_its_old_channels()
    {
        var mesh = Square();
        mesh.Colors = [Grey, Grey, Grey, Grey];
        Show(mesh, Unlit(Red)).Materials = [Unlit(Red), Unlit(Green)];
        AssertColor(Grey * Red, Host.Draw());

        mesh.Clear();
        mesh.Vertices = [new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0), default];
        // Vertex 4 is the centre, so the submeshes are the left, right and upper triangles. The
        // upper one has no third material and stays black, and the grey of the old colours must
        // not darken the red.
        mesh.SetSubmesh(0, [0, 1, 4]);
        mesh.SetSubmesh(1, [2, 3, 4]);
        mesh.SetSubmesh(2, [1, 2, 4]);
        var picture = Draw("submeshes");

        AssertColor(Red, picture, -0.8f);
        AssertColor(Green, picture, 0.8f);
        AssertColor(Color.Black, picture, 0, 0.8f);
    }

    [Fact]
    public void Vertices_follow_their_bones_by_weight_and_a_copy_follows_its_own()
    {
        // The weights 1, 2, 1, 4 belong to bones 0, 2, 3, 5 and are divided by their sum of 8. The
        // square moves by 0.8 / 8 + 1 * 4 / 8 = 0.6 in x and 1.6 * 2 / 8 + 0.8 / 8 = 0.5 in y.
        var skin = Skinned(new BoneWeight(1, 2, 1, 4, 0, 2, 3, 5));
        skin.Bones[0]!.Transform.Position += new Vector3(0.8f, 0, 0);
        skin.Bones[2]!.Transform.Position += new Vector3(0, 1.6f, 0);
        skin.Bones[3]!.Transform.Position += new Vector3(0, 0.8f, 0);
        skin.Bones[5]!.Transform.Position += new Vector3(1, 0, 0);
        skin.Owner.Clone(new Vector3(-1, -1, 0), Quaternion.Identity);
        skin.UpdateWhenOffscreen = true;
        var picture = Draw("skinning");

        AssertColor(Red, picture, 0.6f, 0.5f);
        AssertColor(Red, picture, -0.4f, -0.5f);
        AssertColor(Color.Black, picture);
        AssertNear(new Vector3(0.6f, 0.5f, 0), skin.Bounds.Center);
    }

    [Fact]
    public void A_mesh_may_follow_thousands_of_bones()
    {
        const int Bones = 3000;
        var skin = Skinned(default);
        // The corners are taken out before Clear empties the mesh.
        var (mesh, corners) = (skin.Mesh!, skin.Mesh!.Vertices);
        mesh.Clear();
        mesh.Vertices = [.. new Vector3[Bones - 4], .. corners];
        mesh.BoneWeights = [.. Enumerable.Range(0, Bones).Select(BoneWeight.Rigid)];
        // All bones are the same object at the origin, and only the last four bind poses shift by
        // 0.5. The square arrives there only if the highest bone numbers are read correctly.
        mesh.BindPoses = [.. Enumerable.Range(0, Bones).Select(i => Matrix4x4.CreateTranslation(i < Bones - 4 ? 0 : 0.5f, 0, 0))];
        mesh.SetSubmesh(0, [.. Enumerable.Range(Bones - 4, 4)], MeshTopology.Quads);
        skin.Bones = [.. Enumerable.Repeat(skin.Owner, Bones)];

        AssertColor(Red, Host.Draw(), 0.5f);
    }

    [Theory]
    [InlineData("destroyed")]
    [InlineData("absent")]
    [InlineData("unweighted")]
    [InlineData("beyond the bind poses")]
    public void Vertices_without_a_bone_stay_with_the_renderer(string bone)
    {
        // Bone 5 exists until it is destroyed or the list is cut to a single null, and 99 is
        // beyond the six bind poses. Only that last case logs an error, which must be taken.
        var skin = Skinned(bone == "unweighted" ? default : BoneWeight.Rigid(bone == "beyond the bind poses" ? 99 : 5));
        if (bone == "destroyed")
            skin.Bones[5]!.DestroyNow();
        else if (bone == "absent")
            skin.Bones = [null];

        skin.Transform.Position = new Vector3(0.5f, 0, 0);

        AssertColor(Red, Host.Draw(), 0.5f);
        if (bone == "beyond the bind poses")
            Assert.Contains("\"Square\" names bone 99", TakeError());
    }

    [Theory]
    [InlineData(25, 0.2f, 0)]
    [InlineData(75, 0.4f, 0.2f)]
    [InlineData(150, 0.4f, 0.8f)]
    [InlineData(-50, -0.4f, 0)]
    public void A_blend_shape_passes_through_its_frames_before_the_bones_move_it(float weight, float x, float y)
    {
        var skin = Skinned(BoneWeight.Rigid(0));
        // A single frame at weight 0 leaves no span to divide by. Its weight of 30 must not
        // disturb the other shapes.
        skin.Mesh!.AddBlendShapeFrame("Still", 0, null);
        skin.Mesh.AddBlendShapeFrame("Slide", 100, [.. Enumerable.Repeat(new Vector3(0.4f, 0.4f, 0), 4)]);
        // Added after the frame at 100 but passed before it. Weight 25 gives half of this frame,
        // 75 the middle of both, and 150 and -50 carry on the last and first stretch.
        skin.Mesh.AddBlendShapeFrame("Slide", 50, [.. Enumerable.Repeat(new Vector3(0.4f, 0, 0), 4)]);
        skin.Mesh.AddBlendShapeFrame("Spike", 100, [default, default, new Vector3(0.9f, 0, 0), default]);
        skin.BlendShapeWeights = [30, weight, 100];
        skin.Bones[0]!.Transform.LocalEulerAngles = new Vector3(0, 0, 180);
        var picture = Host.Draw();

        AssertColor(Red, picture, -x, -y);
        // Spike pulls one corner 0.9 to the right, and the bone's half turn then points it left.
        // Bones applied before shapes would put it on the other side, which is checked to be
        // black.
        AssertColor(Red, picture, -x - 0.2f, -y - 0.04f);
        AssertColor(Color.Black, picture, -x + 0.1f, -y);
    }

    [Fact]
    public void Normals_stay_upright_on_a_surface_that_is_scaled_unevenly()
    {
        Light.Ambient = Color.Black;
        Shine(Vector3.UnitZ);
        // Scaled like positions, the normals at x = 0.6 would lie almost sideways and get hardly
        // any light. Transformed correctly they point at the camera and the spot is white.
        Show(Ball(), new RenderMaterial(Shader.LitName)).Transform.LocalScale = new Vector3(1, 1, 0.01f);

        AssertColor(Color.White, Host.Draw(), 0.6f);
    }

    /// <summary>A small square whose bone n stands at x = n.</summary>
    private static SkinnedRenderer Skinned(BoneWeight weight)
    {
        var (root, mesh) = (new SceneObject("Figure"), Square(0.05f));
        var bones = Enumerable.Range(0, 6)
            .Select(n => new SceneObject($"Bone {n}", root) { Transform = { Position = new(n, 0, 0) } }).ToArray();
        mesh.BoneWeights = [weight, weight, weight, weight];
        mesh.BindPoses = Array.ConvertAll(bones, bone => bone.Transform.WorldToLocal);
        return root.AddComponent(new SkinnedRenderer { Mesh = mesh, Material = Unlit(Red), Bones = bones });
    }
}
