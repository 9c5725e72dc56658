using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>Something that an element draws, below its children. It takes hits on its whole rectangle, however transparent.</summary>
public abstract class Graphic : UIComponent
{
    private Fade tint = new(Vector4.One), opacity = new(Vector4.One);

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
    public Color Tint => Color.FromVector(tint.Now * new Vector4(1, 1, 1, opacity.Now.W));

    /// <summary>All that it may draw on, in its element's space.</summary>
    internal virtual Rect Extent => Rect.Area;

    /// <summary>Whether scaling it is the same as resizing it, so that it can stay on whole pixels.</summary>
    internal virtual bool IsPlainBox => false;

    public void FadeTint(Color target, float seconds) => tint = tint.Towards(target.ToVector(), seconds);

    /// <summary>A factor on the tint's alpha that fades on its own, as a toggle's mark does.</summary>
    public void FadeOpacity(float target, float seconds) => opacity = opacity.Towards(new Vector4(target), seconds);

    private protected virtual void OnColorChanged()
    {
    }

    internal abstract void Paint(Painter painter);

    /// <summary>Clips to the graphic's shape; false where it has no outline and must be drawn to be known.</summary>
    internal virtual bool TryClip(Painter painter) => false;

    private readonly record struct Fade(Vector4 To, Vector4 From = default, double Start = 0, float Seconds = 0)
    {
        public Vector4 Now => Time.RealNow >= Start + Seconds || Seconds <= 0
            ? To
            : Vector4.Lerp(From, To, (float)(Time.RealNow - Start) / Seconds);

        public Fade Towards(Vector4 target, float seconds) => new(target, Now, Time.RealNow, seconds);
    }
}
