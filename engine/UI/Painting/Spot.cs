using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>Where an element lies on the painter's canvas.</summary>
internal struct Spot
{
    /// <summary>
    /// The shift, the scale and the screen's height that it was worked out for; zero where it holds for nothing.
    /// </summary>
    public Vector4 Basis;

    /// <summary>The box lies on whole pixels, unless the element is turned or scaled.</summary>
    public SKRect Box;

    public SKRect ExactBox;

    /// <summary>The size in canvas units.</summary>
    public Vector2 Size;
}
