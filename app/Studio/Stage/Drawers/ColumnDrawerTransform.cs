using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.UI.Drawer.View;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>A white drawer of the stage screen, whose rows keep to the safe area.</summary>
public abstract class ColumnDrawerTransform : DrawerTransform
{
    protected StageViewModel Stage => ContextAs<MainViewModel>().Studio.Stage;

    /// <summary>What lies behind the rows, and on to the window's edges.</summary>
    protected Image Ground { get; } = new();

    protected void Hold(VerticalLayoutGroup column, params MarkupNode[] rows)
    {
        Content.Children.Add(Ground);
        Content.Children.Add(
            new Element { [FrameProperty] = Bind(this, drawer => drawer.InnerSafeArea), Children = { column, rows } });
    }
}
