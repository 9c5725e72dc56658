using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>
/// Something that an element draws, below its children. It takes hits on its whole rectangle, however transparent.
/// </summary>
public abstract class Graphic : UIComponent
{
    // Null on the many graphics that no control tints.
    private Fade? tint, opacity;

    /// <summary>Where it was last drawn upright; cleared when its element moves or changes.</summary>
    internal Spot Spot;

    [Setting]
    public Color Color
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            OnColorChanged();
        }
    } = Color.White;

    [Setting] public bool TakesHits { get; set; } = true;

    /// <summary>A full-screen material that an image is drawn by, at its size in pixels; its picture is "_MainTex".</summary>
    [Setting] public RenderMaterial? Material { get => field.OrNull(); set; }

    /// <summary>What controls multiply the colour with; the product is clamped, the tint is not.</summary>
    public Color Tint => Color.FromVector(TintFactors);

    internal Vector4 TintFactors => (tint?.Now ?? Vector4.One) * (opacity?.Now ?? Vector4.One);

    /// <summary>All that it may draw on, in its element's space.</summary>
    internal virtual Rect Extent => Rect.Area;

    /// <summary>Whether scaling it is the same as resizing it, so that it can stay on whole pixels.</summary>
    internal virtual bool IsPlainBox => false;

    public void FadeTint(Color target, float seconds) => (tint ??= new()).Begin(target.ToVector(), seconds);

    /// <summary>A factor on the tint's alpha that fades on its own, as a toggle's mark does.</summary>
    public void FadeOpacity(float target, float seconds) => (opacity ??= new()).Begin(new Vector4(1, 1, 1, target), seconds);

    private protected virtual void OnColorChanged()
    {
    }

    internal abstract void Paint(Painter painter);

    /// <summary>Clips to the graphic's shape; false where it has no outline and must be drawn to be known.</summary>
    internal virtual bool TryClip(Painter painter) => false;

    private sealed class Fade
    {
        private Vector4 start = Vector4.One, end = Vector4.One;
        private double endsAt;
        private float duration;

        public Vector4 Now =>
            duration > 0 && Time.RealNow < endsAt ? Vector4.Lerp(end, start, (float)(endsAt - Time.RealNow) / duration) : end;

        public void Begin(Vector4 target, float seconds)
        {
            start = Now;
            end = target;
            endsAt = Time.RealNow + seconds;
            duration = seconds;
        }
    }
}
