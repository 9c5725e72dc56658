using Kelvo.Engine.Scenes;

namespace Kelvo;

/// <summary>
/// Tells how many pixels its element covers. That also changes while the element's own size does not: a window that grows
/// evenly only gets larger units.
/// </summary>
public sealed class PixelSizeEmitter : UIComponent, IUpdate
{
    private Vector2 lastSize;

    public Signal<Vector2>? OnSizeChange { get; set; }

    void IUpdate.Update()
    {
        if (lastSize != Vector2.Zero)
            Report();
    }

    protected override void OnResized() => Report();

    private void Report()
    {
        var size = Vector2.Round(Rect.WorldArea.Size);
        if (size == lastSize)
            return;

        lastSize = size;
        OnSizeChange?.Invoke(size);
    }
}
