/*
 * Joins a label, a pill and a toggle into one tab whose state is IsSelected. The owner binds that
 * property to its source, and any change of it raises OnSelectionChanged.
 */
using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.Main.View.Studio.Stage.ModelsDrawerTabItemTransform>;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>One tab of the model picker: a pill that shows behind its label while it is selected.</summary>
public sealed class ModelsDrawerTabItemTransform : Element
{
    private const float Radius = 7;

    /// <summary>
    /// TwoWay lets a tap travel back to the source bound here. The signal also comes when the tab
    /// is deselected, so listeners have to read IsSelected.
    /// </summary>
    public static readonly BindableProperty<bool> IsSelectedProperty =
        Declare(nameof(IsSelected), false, tab => tab.OnSelectionChanged.Invoke(), BindingMode.TwoWay);

    public ModelsDrawerTabItemTransform(Element label)
    {
        // Serves as the toggle's mark, which ties its visibility to the toggle, and comes first
        // among the children to lie behind the label.
        var pill = new CornerRadius { Radius = Radius, Color = Gray10 };
        var toggle = new Toggle
        {
            [Toggle.IsOnProperty] = Bind(this, tab => tab.IsSelected), [Toggle.MarkProperty] = Bind(pill, node => node.Body),
        };
        Build(
        [
            pill,
            new VerticalLayoutGroup
            {
                ChildAlignment = Alignment.MiddleCenter, Padding = new(Left: 7, Right: 7, Top: 4, Bottom: 4),
                ExpandsWidth = false, ExpandsHeight = false,
            },
            label,
            .. PointerShade.Over(toggle, Radius),
        ]);
    }

    public Signal OnSelectionChanged { get; } = new();

    public bool IsSelected { get => GetValue(IsSelectedProperty); set => SetValue(IsSelectedProperty, value); }
}
