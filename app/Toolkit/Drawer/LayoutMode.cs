namespace Kelvo.Studio.UI.Drawer.View;

/// <summary>The side of the screen from which a drawer slides in.</summary>
public enum LayoutMode
{
    Left,
    Right,
    Top,
    Bottom,
}
