using Kelvo.Engine.Scenes;

namespace Kelvo.UI;

/// <summary>A graphic in the shape of its rectangle, with a radius for each corner, in canvas units.</summary>
public abstract class RoundedGraphic : MeshGraphic
{
    [Setting] public float TopLeft { get; set => SetMesh(ref field, value); }
    [Setting] public float TopRight { get; set => SetMesh(ref field, value); }
    [Setting] public float BottomRight { get; set => SetMesh(ref field, value); }
    [Setting] public float BottomLeft { get; set => SetMesh(ref field, value); }

    /// <summary>A radius as it is drawn: at most half the shorter side.</summary>
    protected float Fitted(float radius) => MathF.Min(radius, MathF.Min(PixelArea.Width, PixelArea.Height) / 2);
}
