using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.View.TitledClosableDialogTransform>;

namespace Kelvo.View;

/// <summary>A card with a title, and a cross that can be hidden.</summary>
public class TitledClosableDialogTransform : DialogTransform
{
    private const float HeaderHeight = 21, EmptyHeaderHeight = 7;

    /// <summary>
    /// What the cross and the keyboard's ring take of the header. The title keeps clear of them on both sides, to stay in
    /// the middle.
    /// </summary>
    private const float CrossWidth = 18;

    public static readonly BindableProperty<string?> TitleProperty =
        Declare<string?>(nameof(Title), changed: dialog => dialog.FitHeader());
    public static readonly BindableProperty<bool> ShowCloseButtonProperty =
        Declare<bool>(nameof(ShowCloseButton), true, dialog => dialog.FitHeader());

    private readonly LayoutElement headerSize = new() { PreferredHeight = HeaderHeight };

    public TitledClosableDialogTransform() => Build(new Element
    {
        Children =
        {
            new VerticalLayoutGroup { ChildAlignment = Alignment.UpperRight, ExpandsWidth = false },
            headerSize,
            new Element
            {
                X = Fill(CrossWidth, -CrossWidth), Y = Fill(),
                Children =
                {
                    new LayoutElement { IgnoreLayout = true },
                    new Label(Bind(this, dialog => dialog.Title), 7, Gray90, Fonts.Bold)
                    {
                        Alignment = Alignment.MiddleCenter, Wraps = false, BestFit = true, MinSize = 5, MaxSize = 7,
                    },
                },
            },
            new CloseTransform
            {
                Id = "close", Name = "Close", [IsActiveProperty] = Bind(this, dialog => dialog.ShowCloseButton),
                Children =
                {
                    new Button
                    {
                        OnClick = { OnClose }, Colors = new() { Highlighted = Gray40, Selected = Gray40, Pressed = Gray60 },
                        [Button.TargetGraphicProperty] = BindNamed<CloseTransform>("close", close => close.Glyph.Body),
                    },
                },
            },
        },
    });

    /// <summary>Raised by the cross, and by the "OK" or Cancel button of a derived dialog.</summary>
    public Signal OnClose { get; } = new();

    public string? Title { get => GetValue(TitleProperty); set => SetValue(TitleProperty, value); }
    public bool ShowCloseButton { get => GetValue(ShowCloseButtonProperty); set => SetValue(ShowCloseButtonProperty, value); }

    private protected DefaultTextButtonTransform CancelButton() => new()
    {
        Name = "Cancel", OnClick = { OnClose },
        [TextButtonTransform.TextProperty] = Bind<ViewModel>(model => model.Messages.Common.Cancel),
    };

    private void FitHeader() =>
        headerSize.PreferredHeight = ShowCloseButton || !string.IsNullOrEmpty(Title) ? HeaderHeight : EmptyHeaderHeight;
}
