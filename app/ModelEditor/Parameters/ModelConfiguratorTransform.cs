/*
 * Lays out a navigation bar and the history column above a scrolling panel of sliders. The sliders
 * come from the editor's SelectedOption, which ConfigureTransferableGroup sets before it pushes
 * this mode. Edits reach the document as the sliders move, so leaving has nothing to save.
 */
using Kelvo.Main.ModelEditor.Configuration.View;

namespace Kelvo.Main.View;

/// <summary>The sliders of one preset, such as the eyebrows. Both of its buttons keep what was changed.</summary>
public sealed class ModelConfiguratorTransform : EditorScreen
{
    public ModelConfiguratorTransform()
    {
        var scroll = new ScrollRect();
        var sliders = ScrollLists.Column(
            Bind(main => main.ModelEditor!.SelectedOption!.Parameters), new ParameterDataTemplateSelector(),
            new VerticalLayoutGroup { Spacing = 9, Padding = new(9, 9, 9, 9) }, scroll);
        var bar = NavigationBar(Glyphs.Back, Leave, Leave, new(Left: 5, Right: 5, Top: 4, Bottom: 4), buttonSize: 11);
        BuildFrame(
            [bar, HistoryColumn()],
            Panel("Parameters", new() { PreferredHeight = 100, FlexibleHeight = 0 }, default, sliders, ScrollLists.Bar(scroll)));
    }

    protected override void SetActionAreaSize(float height) => Model.SetModelConfiguratorActionAreaSize(height);

    private void Leave()
    {
        // Pops only while this mode is on top, so a second tap after the screen has been left
        // can't close the screen beneath it.
        if (Model.Mode == Mode.ModelConfiguration)
            Model.PopMode();
    }
}
