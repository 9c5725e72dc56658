/*
 * Exposes the settings of the drawer component as bindable properties, each copied into the
 * component by its own callback. A slide moves Position and ViewportSize on the component alone,
 * so these properties can lag behind it. DrawerTransform therefore ends each refresh of its layout
 * with JumpTo, which writes to both.
 */
namespace Kelvo.Studio.UI.Drawer.View;

/// <summary>Puts a <see cref="Drawer.DrawerRect"/> on an element.</summary>
public sealed class DrawerRect : ComponentNode<Drawer.DrawerRect>
{
    public static readonly BindableProperty<UIRect?> ContentProperty =
        Mirror<UIRect?>(nameof(Content), null, (body, value) => body.Content = value);
    /// <summary>
    /// A changed Direction or Content stops a slide, whereas Anchor, Position and Size only place
    /// the content again.
    /// </summary>
    public static readonly BindableProperty<Axis> DirectionProperty =
        Mirror(nameof(Direction), Axis.X, (body, value) => body.Direction = value);
    public static readonly BindableProperty<float> AnchorProperty =
        Mirror(nameof(Anchor), 0f, (body, value) => body.Anchor = value);
    public static readonly BindableProperty<float> PositionProperty =
        Mirror(nameof(Position), 0f, (body, value) => body.Position = value);
    public static readonly BindableProperty<float> SizeProperty =
        Mirror(nameof(Size), 0f, (body, value) => body.Size = value);
    public static readonly BindableProperty<float> ViewportSizeProperty =
        Mirror(nameof(ViewportSize), 0f, (body, value) => body.ViewportSize = value);

    public UIRect? Content { get => GetValue(ContentProperty); set => SetValue(ContentProperty, value); }
    public Axis Direction { get => GetValue(DirectionProperty); set => SetValue(DirectionProperty, value); }
    public float Anchor { get => GetValue(AnchorProperty); set => SetValue(AnchorProperty, value); }
    public float Position { get => GetValue(PositionProperty); set => SetValue(PositionProperty, value); }
    public float Size { get => GetValue(SizeProperty); set => SetValue(SizeProperty, value); }
    public float ViewportSize { get => GetValue(ViewportSizeProperty); set => SetValue(ViewportSizeProperty, value); }

    /// <summary>Ends any animation at these values. The properties alone would not: they do not know what it has moved.</summary>
    public void JumpTo(float position, float viewportSize)
    {
        Position = position;
        ViewportSize = viewportSize;
        Copy(body =>
        {
            // This comes first, or a running slide would overwrite both values on its next step.
            body.StopSliding();
            body.Position = position;
            // After a slide from 0 to 103 the property still holds 0, so setting it to 0 again
            // would not bring the body back.
            body.ViewportSize = viewportSize;
        });
    }
}
