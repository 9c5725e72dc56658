/*
 * Compares pictures drawn with simplified meshes and skipped triangles against the same scene with
 * SoftwareDrawing off, and checks MeshSimplifier directly on a sheet and a tube. Picture tests
 * build a scene, usually around BentBall, call Settle so that the levels of detail are ready, and
 * finish with AssertLikeThePlainWay. That call turns the short cuts off for the rest of the test,
 * so it has to come last. The simplifier tests draw nothing and run on any hardware, while Settle
 * skips its test on a graphics card.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Drawing.Software;
using Kelvo.Engine.Gltf;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Tests.Drawing;

/// <summary>The short cuts for software rasterisers are held against the plain way, which draws every triangle.</summary>
public sealed class SoftwareDrawingTests : DrawingTest
{
    private const int Side = 41;

    public SoftwareDrawingTests()
    {
        Camera.IsOrthographic = false;
        Camera.FieldOfView = 20;
        Camera.BackgroundColor = Grey;
        Shine(new Vector3(1, -1, 1));
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(-1, 0)]
    [InlineData(1, 100)]
    public void A_bent_toon_mesh_looks_the_same_with_fewer_triangles(float mirror, float shapeWeight)
    {
        var ball = BentBall();
        ball.Transform.LocalScale = new Vector3(mirror, 1, 1);
        ball.SetBlendShapeWeight(0, shapeWeight);
        Settle();

        AssertLikeThePlainWay($"software-{mirror}-{shapeWeight}");
        // The likeness alone would also hold if nothing had been simplified, so at most half of
        // the indices may be left.
        Assert.InRange(ball.Mesh!.Detail.Within(1)[0].Indices.Length, 3, ball.Mesh.Submeshes[0].Indices.Length / 2);
    }

    [Theory]
    [InlineData(1, CullMode.Back, false)]
    [InlineData(2, CullMode.Back, false)]
    [InlineData(4, CullMode.Off, false)]
    [InlineData(4, CullMode.Back, true)]
    public void Leaving_out_the_triangles_between_samples_changes_no_pixel(int samples, CullMode cull, bool hasWidthTexture)
    {
        Host.Resize(201, 201);
        Screen.AntiAliasing = samples;
        // With a side of 201 the viewport starts at 20.1 pixels, so its edges do not fall on whole
        // pixels.
        Camera.Viewport = new Rect(0.1f, 0.25f, 0.8f, 0.7f);
        var ball = BentBall();

        // Its triangles are smaller than a pixel, but bones that enlarge it this much ask for the finest level of detail.
        ball.Mesh!.Vertices = Array.ConvertAll(ball.Mesh.Vertices, vertex => vertex / 3);
        ball.Bones[0]!.Transform.LocalScale = new Vector3(24, 12, 16);
        ball.Material!.SetFloat("_CullMode", (int)cull);
        ball.Material.SetFloat("_OutlineWidth", 0.4f);
        ball.Material.SetTexture("_OutlineWidthTexture", hasWidthTexture ? Quarters() : null);
        Settle();

        AssertLikeThePlainWay($"software-between-{samples}-{cull}", mostUnlike: 0);
    }

    [Fact]
    public void Scenery_that_goes_first_leaves_a_shadow_over_the_character_that_hides_it()
    {
        BentBall();
        Show(Square(), Unlit(Red), z: 0.1f);
        var shadow = Unlit(Color.Black with { A = 0.5f });
        // The shadow blends although its queue is below the blended ones. If it went ahead of the
        // character with the rest of the scenery, it would not darken the character behind it.
        GltfObjects.Blend(shadow, BlendFactor.OneMinusSrcAlpha, RenderQueues.FirstBlended - 1);
        Show(Square(0.2f), shadow, z: -0.5f);
        Settle();

        AssertLikeThePlainWay("software-scenery", mostUnlike: 0);
    }

    [Fact]
    public void A_changed_mesh_is_drawn_as_it_is_now()
    {
        var mesh = BentBall().Mesh!;
        Settle();

        // Keeps 1000 of the 8192 triangles once the detail of the whole ball is ready. Without
        // another Settle the next picture must already show the cut, not the old detail.
        mesh.SetSubmesh(0, mesh.Submeshes[0].Indices[..3000]);

        AssertLikeThePlainWay("software-changed");
    }

    [Fact]
    public void A_camera_over_another_picture_smooths_all_it_draws_and_keeps_the_rest()
    {
        var backdrop = Quarters();
        Camera.Clear = CameraClear.Depth;
        Camera.Viewport = new Rect(0.1f, 0.25f, 0.8f, 0.7f);
        Camera.BeforeRender.AddListener(() => FullScreenPass.Draw(backdrop, Camera.Destination));
        var ball = BentBall();
        Show(Square(0.1f), Unlit(Grey), x: -0.7f, y: 0.6f).Transform.LocalEulerAngles = new Vector3(0, 0, 20);
        Settle();

        // Moved after settling, so the compared frame is the first at this place and anything kept
        // from the earlier one would show.
        ball.Transform.Position = new Vector3(0.5f, -0.3f, 0);

        AssertLikeThePlainWay("software-over");
    }

    [Theory]
    [InlineData("a bump")]
    [InlineData("a joint")]
    [InlineData("a blend shape")]
    [InlineData("a kink in the texture")]
    [InlineData("two submeshes")]
    public void A_sheet_loses_most_of_its_triangles_but_neither_its_area_nor(string feature)
    {
        var mesh = Sheet(feature);

        var parts = new MeshSimplifier(new MeshShape(mesh)).Simplify(0.0015f);

        var triangles = parts.SelectMany(part => part.Indices).Chunk(3).ToList();
        // The full sheet has 40 * 40 * 2 = 3200 triangles, and at most 420 may remain.
        Assert.InRange(triangles.Count, 2, Side * Side / 4);
        // Says for each feature which triangle would smear it. Points are 0.025 apart, so the
        // limits leave room for the cells right at the feature: bones change between y = 0.5 and
        // 0.525, and a triangle from below 0.48 to above 0.55 would bend the wrong part.
        Func<Vector3[], bool> smears = feature switch
        {
            "a bump" or "a blend shape" => corners => corners.Any(at => at is { X: 0.5f, Y: 0.5f })
                && corners.Any(at => Vector2.Distance(at.AsVector2(), new Vector2(0.5f)) > 0.06f) && AreaIn(corners) > 0.002f,
            "a joint" => corners => corners.Any(at => at.Y < 0.48f) && corners.Any(at => at.Y > 0.55f),
            "a kink in the texture" => corners => corners.Any(at => at.X < 0.48f) && corners.Any(at => at.X > 0.52f),
            _ => corners => corners.Any(at => at.Y < 0.5f) && corners.Any(at => at.Y > 0.5f),
        };
        Assert.DoesNotContain(triangles, triangle => smears(Array.ConvertAll(triangle, index => mesh.Vertices[index])));
        // The areas are taken without sign in the plane of the sheet. A hole makes the sum smaller
        // and a triangle folded over its neighbours makes it larger, so equality rules out both.
        foreach (var (part, submesh) in parts.Zip(mesh.Submeshes))
            Assert.Equal(AreaOf(submesh.Indices), AreaOf(part.Indices), 1e-4f);

        float AreaOf(int[] indices) => indices.Select(index => mesh.Vertices[index]).Chunk(3).Sum(AreaIn);

        static float AreaIn(Vector3[] three) => MathF.Abs(Vector3.Cross(three[1] - three[0], three[2] - three[0]).Z) / 2;
    }

    [Fact]
    public void A_sock_loses_most_of_its_triangles_but_does_not_sink_into_the_leg()
    {
        const int Around = 40;
        // Gap is how far the sock may sink. An edge over four of the 9-degree steps has its middle
        // at 0.05 * cos 18 = 0.0476, which is within it; five steps give 0.0462, which is too
        // deep.
        const float Radius = 0.05f, Gap = 0.003f;
        var places = Enumerable.Range(0, Around * Around).ToArray();
        var mesh = new GpuMesh
        {
            Vertices = Array.ConvertAll(places, i =>
                Vector3.Transform(new Vector3(Radius, i / Around * 0.01f, 0), MathUtil.Euler(0, i % Around * 360f / Around, 0))),
        };
        mesh.SetSubmesh(0, [.. places[..^Around].SelectMany(i =>
        {
            // Wraps within the row, so the last column joins the first and the tube has no open
            // seam.
            var next = i / Around * Around + (i + 1) % Around;
            return new[] { i, next, i + Around, next, next + Around, i + Around };
        })]);
        var simplifier = new MeshSimplifier(new MeshShape(mesh));

        var left = ((float[])[0.001f, 0.002f, 0.003f]).Select(simplifier.Simplify).Last()[0].Indices;

        Assert.InRange(left.Length, 3, mesh.Submeshes[0].Indices.Length / 4);
        Assert.All(left.Chunk(3), three =>
        {
            for (var i = 0; i < 3; i++)
            {
                // Both ends of an edge lie on the tube, so its middle is where it sinks deepest.
                var middle = (mesh.Vertices[three[i]] + mesh.Vertices[three[(i + 1) % 3]]) / 2;
                Assert.InRange(new Vector2(middle.X, middle.Z).Length(), Radius - Gap, Radius + 1e-4f);
            }
        });
    }

    /// <summary>A square metre, with the feature at its middle or across it.</summary>
    private static GpuMesh Sheet(string feature)
    {
        // 1681 / 2 is 840, which is row 20 and column 20, exactly at (0.5, 0.5).
        const int Middle = Side * Side / 2;
        var grid = Enumerable.Range(0, Side * Side).ToArray();
        var uv = Array.ConvertAll(grid, i => new Vector2(i % Side, i / Side) / (Side - 1));
        var bump = Array.ConvertAll(grid, i => i == Middle ? Vector3.UnitZ / 50 : Vector3.Zero);
        var mesh = new GpuMesh
        {
            Vertices = Array.ConvertAll(grid, i => new Vector3(uv[i], feature == "a bump" ? bump[i].Z : 0)),
            Uv = Array.ConvertAll(uv, at => feature == "a kink in the texture" ? at with { X = MathF.Abs(at.X - 0.5f) } : at),
            BoneWeights = Array.ConvertAll(uv, at => BoneWeight.Rigid(feature == "a joint" && at.Y > 0.5f ? 1 : 0)),
        };
        if (feature == "a blend shape")
            mesh.AddBlendShapeFrame("Bump", 100, bump);

        // Tests the plain coordinates and not those of the mesh, whose u is folded at the kink and
        // never reaches 1.
        int[] indices = [.. grid.Where(i => uv[i] is { X: < 1, Y: < 1 })
            .SelectMany(i => new[] { i, i + Side, i + Side + 1, i, i + Side + 1, i + 1 })];
        // Half of the indices are 20 whole rows of cells, so the two submeshes meet at y = 0.5.
        foreach (var (submesh, own) in indices.Chunk(indices.Length / (feature == "two submeshes" ? 2 : 1)).Index())
            mesh.SetSubmesh(submesh, own);

        return mesh;
    }

    /// <summary>A finely cut ball, enlarged by its bones; its top follows a turned one, and a shape turns it round.</summary>
    private static SkinnedRenderer BentBall()
    {
        const float Radius = 0.03f;
        var mesh = Ball(Radius);
        // Cuts each quad into two triangles along the same diagonal.
        mesh.SetSubmesh(0, [.. mesh.Submeshes[0].Indices.Chunk(4).SelectMany(q => new[] { q[0], q[1], q[2], q[0], q[2], q[3] })]);
        // The weights add up to 2 and count by their share: the upper pole follows only the second
        // bone, the lower pole only the first, and the equator both equally.
        mesh.BoneWeights = Array.ConvertAll(
            mesh.Normals, normal => new BoneWeight(1 - normal.Y, 1 + normal.Y, 0, 0, 0, 1, 0, 0));
        mesh.BindPoses = [Matrix4x4.Identity, Matrix4x4.Identity];
        // Offsets are the turned vector minus the original, for places and normals alike, so
        // weight 100 gives the full turn of 120 degrees.
        mesh.AddBlendShapeFrame("Turn", 100, Array.ConvertAll(mesh.Vertices, Turned), Array.ConvertAll(mesh.Normals, Turned));
        var material = new RenderMaterial(Shader.ToonName);
        material.SetTexture("_MainTex", Quarters());
        material.SetFloat("_OutlineWidthMode", 1);
        ToonMaterial.Validate(material, isBlendModeChangedByUser: true);

        var owner = new SceneObject("Ball");
        var root = new SceneObject("Root", owner);
        // Enlarges the radius of 0.03 to 0.3 through the bones alone, so the size on screen cannot
        // be told from the mesh's own vertices.
        root.Transform.LocalScale = new Vector3(10);
        var top = new SceneObject("Top", root);
        top.Transform.LocalEulerAngles = new Vector3(30, 70, 0);
        return owner.AddComponent(new SkinnedRenderer { Mesh = mesh, Material = material, Bones = [root, top] });

        static Vector3 Turned(Vector3 vector) => Vector3.Transform(vector, MathUtil.Euler(0, 120, 0)) - vector;
    }

    private void Settle()
    {
        Assert.SkipUnless(Gpu.IsSoftware, "A graphics card draws the plain way.");
        // Detail is prepared only after a mesh has been drawn this often, and WaitForAll then lets
        // the work finish. Comparing earlier could set the plain way against itself.
        for (var i = 0; i < MeshDetail.CalmDrawings; i++)
            Host.StepAndDraw();

        MeshDetail.WaitForAll();
    }

    private void AssertLikeThePlainWay(string name, int mostUnlike = 20)
    {
        var quick = Draw(name);
        // The quick picture must be taken before this static switch is set. The switch stays on
        // until Dispose resets it.
        SoftwareDrawing.IsOff = true;
        var plain = Host.Draw();

        // Pixels count as unlike only beyond a tolerance of 70, so even a limit of 0 allows
        // smaller differences.
        var unlike = quick.Pixels.Zip(plain.Pixels).Count(pair => !Gallery.AreAlike(pair.First, pair.Second, 70));
        Assert.InRange(unlike, 0, mostUnlike);
    }
}
