/*
 * Gives drawing tests a host, a camera, simple meshes and materials, and checks on pixels. The
 * host is created before the constructor body, which sizes the screen and adds the camera. A test
 * shows objects, draws, and compares colours at points of the picture. Dispose then fails the test
 * if an error is left in the log or in OpenGL, so an expected error has to be taken out first.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Drawing.Gl;
using Kelvo.Engine.Drawing.Software;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Tests.Drawing;

/// <summary>A screen of 200 pixels a side, and a camera that looks along +Z at the square from (-1, -1) to (1, 1).</summary>
public abstract class DrawingTest : IDisposable
{
    protected static readonly Color Red = new(1, 0, 0);
    protected static readonly Color Green = new(0, 1, 0);
    protected static readonly Color Blue = new(0, 0, 1);
    protected static readonly Color Grey = new(0.5f, 0.5f, 0.5f);

    protected DrawingTest()
    {
        Host.Resize(200, 200);
        Camera = new SceneObject("Camera").AddComponent(new Camera { IsOrthographic = true, OrthographicSize = 1 });
        Camera.Transform.Position = new Vector3(0, 0, -5);
    }

    protected TestHost Host { get; } = new();

    protected Camera Camera { get; }

    /// <summary>A test that expects an error takes it with <see cref="TakeError"/>; any other fails it.</summary>
    public void Dispose()
    {
        // Both are read while the host still lives and asserted only at the end, so a failing test
        // still releases the host and resets the static switches for the next one.
        var (errors, glError) = (Host.Errors, Gpu.Api.GetError());
        Host.Dispose();
        Sampling.AlwaysMultisamples = false;
        SoftwareDrawing.IsOff = false;
        GC.SuppressFinalize(this);
        Assert.Empty(errors);
        Assert.Equal(GLEnum.NoError, glError);
    }

    /// <summary>A square around the origin that faces the camera.</summary>
    protected static GpuMesh Square(float half = 0.5f)
    {
        // Seen by the camera the corners run clockwise from the bottom left, which makes this the
        // front. Reversing them would get the square culled.
        var mesh = new GpuMesh("Square")
        {
            Vertices = [new(-half, -half, 0), new(-half, half, 0), new(half, half, 0), new(half, -half, 0)],
            Normals = [.. Enumerable.Repeat(-Vector3.UnitZ, 4)],
            Uv = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)],
        };
        mesh.SetSubmesh(0, [0, 1, 2, 3], MeshTopology.Quads);
        return mesh;
    }

    protected static GpuMesh Ball(float radius = 0.8f)
    {
        const int Steps = 64;
        // The grid has 65 points a side for 64 quads. The last column lies on the first but has u
        // = 1, so the texture does not run backwards across the seam.
        var grid = Enumerable.Range(0, (Steps + 1) * (Steps + 1)).ToList();
        var uv = grid.ConvertAll(i => new Vector2(i % (Steps + 1), i / (Steps + 1)) / Steps);
        var normals = uv.ConvertAll(at => Vector3.Transform(Vector3.UnitZ, MathUtil.Euler(90 - 180 * at.Y, -360 * at.X, 0)));
        var mesh = new GpuMesh("Ball") { Vertices = [.. normals.Select(n => n * radius)], Normals = [.. normals], Uv = [.. uv] };
        // Points in the last row or column start no quad, because their neighbours would be in the
        // wrong row or beyond the grid.
        var corners = grid.Where(i => uv[i] is { X: < 1, Y: < 1 });
        mesh.SetSubmesh(0, [.. corners.SelectMany(i => new[] { i, i + Steps + 1, i + Steps + 2, i + 1 })], MeshTopology.Quads);
        return mesh;
    }

    protected static RenderMaterial Unlit(Color color)
    {
        var material = new RenderMaterial(Kelvo.Engine.Drawing.Shader.UnlitName);
        material.SetColor("_Color", color);
        return material;
    }

    /// <summary>Red and green at the bottom, blue and white above them.</summary>
    protected static Texture2D Quarters() =>
        new(new Picture(2, 2, [(Color32)Red, (Color32)Green, (Color32)Blue, (Color32)Color.White]))
        {
            Filter = TextureFilter.Point,
        };

    protected static MeshRenderer Show(GpuMesh mesh, RenderMaterial material, float x = 0, float y = 0, float z = 0)
    {
        var renderer = new SceneObject(mesh.Name).AddComponent(new MeshRenderer { Mesh = mesh, Material = material });
        renderer.Transform.Position = new Vector3(x, y, z);
        return renderer;
    }

    protected static Light Shine(Vector3 direction)
    {
        var light = new SceneObject("Light").AddComponent<Light>();
        // The light stands at the origin, so looking at the point given turns it in that
        // direction.
        light.Transform.LookAt(direction);
        return light;
    }

    /// <summary>Checks the pixel at a point that runs from -1 to 1 across the picture.</summary>
    protected static void AssertColor(Color expected, Picture picture, float x = 0, float y = 0, int tolerance = 3)
    {
        // Zero falls on pixel 100 of 200, and y counts from the bottom. A coordinate of 1 would be
        // one pixel past the edge, so points must stay below it.
        var actual = picture[(int)((x + 1) / 2 * picture.Width), (int)((y + 1) / 2 * picture.Height)];
        Assert.True(Gallery.AreAlike((Color32)expected, actual, tolerance), $"At ({x}, {y}): {actual}, not {(Color32)expected}.");
    }

    protected Picture Draw(string name) => Gallery.Keep(Host.Draw(), $"drawing/{name}");

    protected string TakeError()
    {
        // Fails unless exactly one error was logged. Clearing the log keeps Dispose from reporting
        // that error again.
        var error = Assert.Single(Host.Errors).Text;
        Host.ClearLog();
        return error;
    }
}
