using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo;

/// <summary>
/// Lets the camera on its object draw only a part of its picture, at the place and size that this part has in the whole.
/// </summary>
public sealed class Scissor : Component
{
    private static readonly Rect Whole = new(0, 0, 1, 1);

    private Camera? camera;

    /// <summary>The part that is drawn, in fractions of the screen from its lower left corner.</summary>
    [Setting]
    public Rect Rect { get; set; } = Whole;

    public static void SetScissorRect(Camera camera, Rect rect)
    {
        var min = Vector2.Max(rect.Min, Vector2.Zero);
        var size = Vector2.Max(Vector2.Min(rect.Max, Vector2.One) - min, Vector2.Zero);

        camera.Viewport = Whole;
        camera.ResetProjection();
        var whole = camera.Projection;
        camera.Viewport = new Rect(min, size);
        if (size.X == 0 || size.Y == 0)
            return;

        var shift = (Vector2.One - 2 * min) / size - Vector2.One;
        camera.Projection = whole * Matrix4x4.CreateScale(1 / size.X, 1 / size.Y, 1)
            * Matrix4x4.CreateTranslation(shift.X, shift.Y, 0);
    }

    protected override void OnEnabled()
    {
        camera = Owner.GetComponent<Camera>() ?? throw new InvalidOperationException($"{this} needs a camera on its object.");
        camera.BeforeRender.AddListener(Apply);
    }

    protected override void OnDisabled() => camera?.BeforeRender.RemoveListener(Apply);

    private void Apply() => SetScissorRect(camera!, Rect);
}
