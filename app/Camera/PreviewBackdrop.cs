using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo;

/// <summary>
/// Paints a pale sky over the whole window before the camera on its object draws, however small a part of it that camera has.
/// It is no object of the scene, so no other camera sees it.
/// </summary>
public sealed class PreviewBackdrop : Component
{
    /// <summary>In metres. The halo keeps its place behind the character, and so grows as the camera comes closer.</summary>
    private const float HaloHeight = 0.92f, HaloRadius = 0.7f;

    private readonly RenderMaterial material = new("Kelvo/PreviewBackdrop");
    private Camera camera = null!;

    protected override void OnEnabled()
    {
        camera = Owner.GetComponent<Camera>() ?? throw new InvalidOperationException($"{this} needs a camera on its object.");
        camera.Clear = CameraClear.Depth;
        camera.BeforeRender.AddListener(Paint);
    }

    protected override void OnDisabled()
    {
        camera.Clear = CameraClear.ColorAndDepth;
        camera.BeforeRender.RemoveListener(Paint);
    }

    protected override void OnDestroyed() => material.Destroy();

    private void Paint()
    {
        var middle = Vector3.UnitY * HaloHeight;
        var centre = camera.WorldToScreen(middle);
        var rim = camera.WorldToScreen(middle + Transform.TransformDirection(Vector3.UnitX) * HaloRadius);
        var radius = centre.Z > camera.Near ? Vector2.Distance(centre.AsVector2(), rim.AsVector2()) : 0;
        material.SetVector("_Halo", new Vector4(centre.AsVector2(), radius, 0));
        FullScreenPass.Draw(null, camera.Destination, material);
    }
}
