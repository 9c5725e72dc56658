using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.AR;

/// <summary>
/// Shows the real world behind all that a camera draws: the pictures of a feed, cut to fill the view, or else a still one.
/// It holds the camera and the pictures only while it is enabled.
/// </summary>
public sealed class ARCameraBackground : Component, IUpdate
{
    /// <summary>How far before the camera the picture hangs, in metres.</summary>
    public const float Distance = 100;

    private static readonly float HalfHeight = Distance * MathF.Tan(ARSessionOrigin.FieldOfView / 2 * MathUtil.DegreesToRadians);

    private ICameraFeed? feed;
    private Texture2D? texture;
    private MeshRenderer? card;
    private MeshRenderer? floor;
    private bool isLive;

    public required ARSessionOrigin Origin { get; init; }

    /// <summary>Opens the device's camera; null when none is to be used.</summary>
    public required Func<ICameraFeed?> OpenFeed { get; init; }

    /// <summary>The built-in picture that shows until the feed has one. It was taken with the origin's lens and pose.</summary>
    public required string StillPicture { get; init; }

    /// <summary>How far from the camera's foot one can stand. In a real camera's picture nobody knows.</summary>
    public float FloorDepth => isLive ? float.PositiveInfinity : ARSessionOrigin.FreeFloor;

    private Camera Camera => Origin.Camera;

    void IUpdate.Update()
    {
        if (feed?.TakeFrame() is not { } frame)
            return;

        isLive = true;
        texture!.SetPicture(frame);
    }

    protected override void OnEnabled()
    {
        var still = Picture.Decode(File.ReadAllBytes(BuiltInResources.Require(StillPicture)));
        texture = new Texture2D(still.Width, still.Height, TextureFormat.Rgb24) { Name = "Background", Wrap = TextureWrap.Clamp };
        texture.AdoptPixels(still.Pixels);
        card = NewSquare("Background", Camera.Owner, Shader.UnlitName);
        card.Material!.SetTexture(Shader.MainTexture, texture);
        card.Transform.LocalPosition = new Vector3(0, 0, Distance);

        // With the floor's depth, a shallow depth of field keeps the ground under the character's feet sharp.
        floor = NewSquare("Floor", Origin.Owner, "Kelvo/DepthOnly");
        floor.Transform.LocalEulerAngles = new Vector3(90, 0, 0);
        floor.Transform.LocalScale = new Vector3(Distance);

        Camera.BeforeRender.AddListener(FillView);
        isLive = false;
        feed = OpenFeed();
    }

    protected override void OnDisabled()
    {
        Camera.BeforeRender.RemoveListener(FillView);
        feed?.Dispose();
        feed = null;
        texture?.Destroy();
        Remove(card);
        Remove(floor);
    }

    private static MeshRenderer NewSquare(string name, SceneObject parent, string shader)
    {
        var mesh = new GpuMesh(name)
        {
            Vertices = [new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0)],
            Uv = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)],
        };
        mesh.SetSubmesh(0, [0, 1, 2, 3], MeshTopology.Quads);
        var material = new RenderMaterial(shader);
        return new SceneObject(name, parent).AddComponent(new MeshRenderer { Mesh = mesh, Material = material });
    }

    private static void Remove(MeshRenderer? square)
    {
        square?.Mesh?.Destroy();
        square?.Material?.Destroy();
        square?.Owner.Destroy();
    }

    /// <summary>
    /// A view that is wider than the picture shows a band of it. For the still picture the lens narrows to that band, so that
    /// the floor stays where it was drawn; a real camera's lens is unknown, and its picture is enlarged instead.
    /// </summary>
    private void FillView()
    {
        var aspect = (float)texture!.Width / texture.Height;
        var zoom = MathF.Max(Camera.Aspect / aspect, 1);
        var (lensZoom, cardZoom) = isLive ? (1, zoom) : (zoom, 1f);
        Camera.FieldOfView = MathUtil.WidenView(ARSessionOrigin.FieldOfView, 1 / lensZoom);
        card!.Transform.LocalScale = new Vector3(aspect, 1, 1) * HalfHeight * cardZoom;
    }
}
