using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>
/// Any texture, such as a camera's target, stretched over the rectangle; without one a rectangle of its colour.
/// </summary>
public class TextureGraphic : Graphic
{
    private readonly MaterialCanvas shaded = new();

    [Setting] public GpuTexture? Texture { get => field.OrNull(); set; }

    /// <summary>The part of the texture that is shown; a negative size mirrors it.</summary>
    [Setting] public Rect Uv { get; set; } = new(0, 0, 1, 1);

    protected override void OnDisabled()
    {
        shaded.Release();
        base.OnDisabled();
    }

    internal override void Paint(Painter painter)
    {
        if ((Material is { } material ? shaded.Draw(material, Texture, painter.Box.Size) : Texture) is { } texture)
            painter.DrawTexture(texture, Uv, painter.Box, Color);
        else
            painter.Canvas.DrawRect(painter.Box, painter.Brush(Color));
    }
}
