using Kelvo.Main.ModelEditor.Configuration.View;

namespace Kelvo.Main.View;

/// <summary>The sliders of one preset, such as the eyebrows. Both of its buttons keep what was changed.</summary>
public sealed class ModelConfiguratorTransform : EditorScreen
{
    public ModelConfiguratorTransform()
    {
        var scroll = new ScrollRect { VerticalVisibility = ScrollbarVisibility.AutoHide };
        var sliders = ScrollLists.Column(
            Bind(main => main.ModelEditor!.SelectedOption!.Parameters), new ParameterDataTemplateSelector(),
            new VerticalLayoutGroup { Spacing = 9, Padding = new(9, 9, 9, 9) }, scroll);
        var bar = NavigationBar(Glyphs.Back, Leave, Leave, new(Left: 5, Right: 5, Top: 4, Bottom: 4), buttonSize: 11);
        BuildFrame(
            [bar, HistoryColumn()],
            Panel("Parameters", new() { PreferredHeight = 100, FlexibleHeight = 0 }, default, sliders, ScrollbarOf(scroll)));
    }

    protected override void SetActionAreaSize(float height) => Model.SetModelConfiguratorActionAreaSize(height);

    private static Element ScrollbarOf(ScrollRect scroll)
    {
        var bar = new Scrollbar
        {
            Direction = TrackDirection.BottomToTop, Transition = ControlTransition.None,
            [Scrollbar.BodyProperty] = Bind(scroll, node => node.VerticalScrollbar),
        };
        var handle = new Element
        {
            X = Fill(), Y = Fixed(0), [BodyProperty] = Bind(bar, node => node.HandleRect),
            Children = { new CornerRadius { Radius = 14, Color = new BlackFade40 { Destination = GrayWhite } } },
        };
        return new Element
        {
            X = Fixed(1, anchor: 1, position: -3, pivot: 1), Y = Fill(7, -7),
            Children = { new LayoutElement { IgnoreLayout = true }, bar, handle },
        };
    }

    private void Leave()
    {
        if (Model.Mode == Mode.ModelConfiguration)
            Model.PopMode();
    }
}
