/*
 * Gathers what shaders need to know of a camera into a struct that is copied to the GPU byte for
 * byte. The constructor takes the camera's values, then the atmosphere through Take, then passes
 * each visible light to Add. Upload writes to one static buffer, so each call replaces the view
 * uploaded before.
 */
using System.Runtime.CompilerServices;
using Kelvo.Engine.Hosting;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>The camera and its lights, laid out as the block "View" of <c>Mesh.inc</c>.</summary>
internal struct ViewBlock
{
    private const int MostLights = 4;

    /// <summary>Shaders get the time as a float, which must stay small to stay smooth.</summary>
    private const double LongestTime = 3600;

    private static GlObject? buffer;

    /// <summary>
    /// Field order is the GPU layout. AmbientLight and Samples fill 12 + 4 bytes, ViewportPixels,
    /// Seconds and LightCount 8 + 4 + 4, which keeps each Vector4 on a multiple of 16.
    /// </summary>
    public Matrix4x4 WorldToView;
    public Matrix4x4 ViewToClip;
    public Vector4 Eye;
    public Vector3 AmbientLight;
    public int Samples;
    public PerLight TowardsLight;
    public PerLight LightColor;
    public Vector2 ViewportPixels;
    public float Seconds;
    public int LightCount;
    public Vector4 GroundLight;
    public Vector4 ShadeTint;
    public Vector4 RimLight;
    public Vector4 FogColor;
    public Vector4 FogRange;

    public ViewBlock(Camera camera, int samples)
    {
        WorldToView = camera.View;
        ViewToClip = camera.Projection;
        // W tells the cases apart: 0 marks a direction towards the viewer, 1 a position.
        Eye = camera.IsOrthographic ? new Vector4(-camera.Transform.Forward, 0) : new Vector4(camera.Transform.Position, 1);
        AmbientLight = (camera.OnlyLight is null ? Light.Ambient : Light.DefaultAmbient).ToVector().AsVector3();
        Samples = samples;
        ViewportPixels = camera.PixelRect.Size;
        Seconds = (float)(Time.Now % LongestTime);
        // Must follow AmbientLight, which Take falls back on. A camera with its own light gets no
        // atmosphere.
        Take(camera.OnlyLight is null ? Atmosphere.Current : null);
        foreach (var light in Light.Running)
        {
            var isSeen = camera.OnlyLight is { } only ? light == only : (light.CullingMask & camera.CullingMask) != 0;

            // A lamp that is dark would still be paid for in every pixel.
            if (isSeen && light.Color != Color.Black)
                Add(-light.DirectionFor(camera), light.Color.ToVector().AsVector3() * light.Intensity);
        }
    }

    public readonly void Upload(GL gl)
    {
        // This also binds the buffer to the general target, which BufferData writes to.
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, (uint)UniformBlock.View, (buffer ??= GlObject.Buffer(gl)).Name);
        gl.BufferData(BufferTargetARB.UniformBuffer, new ReadOnlySpan<ViewBlock>(in this), BufferUsageARB.StreamDraw);
    }

    private void Take(Atmosphere? air)
    {
        GroundLight = air?.GroundLight.ToVector() ?? new Vector4(AmbientLight, 1);
        ShadeTint = Vector4.One;
        if (air is null)
            return;

        // Scales the largest channel to 1, so (0.5, 0.25, 0.25) tints as (1, 0.5, 0.5). Black
        // would divide by zero and leaves the tint white.
        if (MathF.Max(air.Shade.R, MathF.Max(air.Shade.G, air.Shade.B)) is > 0 and var brightest)
            ShadeTint = air.Shade.ToVector() / brightest;

        RimLight = air.Rim.ToVector();
        FogColor = air.Fog.ToVector();
        // Start and inverse length: fog from 10 to 60 gives (10, 0.02). The floor keeps the
        // divisor positive when the end is not beyond the start.
        FogRange = new Vector4(air.FogStart, 1 / MathF.Max(air.FogEnd - air.FogStart, 1e-3f), 0, 0);
    }

    /// <summary>Keeps the brightest lights, the brightest first.</summary>
    private void Add(Vector3 towards, Vector3 color)
    {
        var direction = towards.AsVector4();
        var radiance = color.AsVector4();
        for (var i = 0; i < MostLights; i++)
        {
            // A brighter light takes the slot and the displaced one moves on down: 4 arriving at
            // sums 5, 3 gives 5, 4, 3. What is left after the last slot is dropped.
            if (Vector4.Sum(radiance) > Vector4.Sum(LightColor[i]))
                (TowardsLight[i], LightColor[i], direction, radiance) = (direction, radiance, TowardsLight[i], LightColor[i]);
        }

        LightCount = Math.Min(LightCount + 1, MostLights);
    }

    /// <summary>
    /// The elements lie inside the struct itself, where an ordinary array would put only a
    /// reference into the upload.
    /// </summary>
    [InlineArray(MostLights)]
    public struct PerLight
    {
        private Vector4 first;
    }
}
