/*
 * Lays out the screen on which a pair of eye colours is edited: tabs that choose the eye, the
 * preset swatches, a header with the switch for deleting, and the custom swatches. The panel's
 * binding context is the eye colour collection, so bindings inside it start there, while those of
 * the frame around it start at the main view model. The view keeps no state of its own; the tabs
 * and the delete mode are flags of the collection. Both ways out pass through one method that
 * checks the mode and tidies up first.
 */
using System.Linq.Expressions;
using Kelvo.Main.ModelEditor.ColorItem.View;
using Kelvo.Main.ModelEditor.EyeColorSet;

namespace Kelvo.Main.View;

/// <summary>Composes a pair of eye colours, for one eye or both at once. Both of its buttons keep what was changed.</summary>
public sealed class EyeColorSetCollectionConfiguratorTransform : EditorScreen
{
    private static readonly Color Caption = new TextMediumEmphasis { Destination = GrayWhite };

    public EyeColorSetCollectionConfiguratorTransform()
    {
        // The row height of 18 is twice Swatch.Radius, the full width of a round cell.
        var presets = SwatchRow("PresetColors", BindEyes(eyes => eyes.PresetColorItems), new ColorItemDataTemplateSelector(), 18);

        // Only what scrolls: the white that the row's ends fade into must stay opaque.
        presets.Children.OfType<Element>().First().Children.Add(FadedWhileDeleting());
        // The rows ask for 21 + 18 + 24 + 18 = 81 of the 100, which leaves 19 over. A flexible
        // height of 0 keeps the panel from claiming spare room.
        var panel = Panel(
            "EyeColors", new() { MinHeight = 100, PreferredHeight = 100, FlexibleHeight = 0 }, default,
            EyeTabs(),
            presets,
            CustomHeader(),
            SwatchRow("CustomColors", BindEyes(eyes => eyes.CustomColorItems), new ColorItemDataTemplateSelector(), 18));
        // Must be set on the panel itself: every BindEyes path below it is resolved against this
        // object. The path given here still starts at the main view model.
        panel[BindingContextProperty] = Bind(main => main.ModelEditor!.EyeColorSetCollection);
        // Editor is read inside the lambdas, so at the click and not while the screen is being
        // built.
        var bar = NavigationBar(
            Glyphs.Close, () => Leave(Editor.DismissColorPresetConfiguration),
            () => Leave(Editor.ConfirmColorPresetConfiguration), new(Left: 1, Right: 1, Top: 1.5f, Bottom: 1.5f));
        BuildFrame([bar, HistoryColumn()], panel);
    }

    protected override void SetActionAreaSize(float height) => Model.SetEyeColorSetCollectionActionAreaSize(height);

    /// <summary>
    /// Names the view model type for the lambda, so that paths can start at the collection instead
    /// of the main view model, as they do with plain Bind here.
    /// </summary>
    private static Binding BindEyes(Expression<Func<EyeColorSetCollectionViewModel, object?>> path) => Bind(path, null);

    /// <summary>What is faded still takes taps.</summary>
    private static CanvasGroup FadedWhileDeleting() =>
        new() { Alpha = 0.32f, [CanvasGroup.EnabledProperty] = BindEyes(eyes => eyes.IsCustomColorEditMode) };

    /// <summary>
    /// The tabs share no toggle group; that one is on at a time comes from the collection's mode.
    /// The exclamation marks only quiet the compiler, and the collection's constructor has already
    /// selected a set. The wide spacer parts the tab for both eyes from the other two.
    /// </summary>
    private static Element EyeTabs() => Row(
        new(Left: 6, Right: 6),
        FadedWhileDeleting(),
        Tab(
            "LeftEye", BindEyes(eyes => eyes.IsLeftEyeEditEnabled), BindEyes(eyes => eyes.LeftEyeTextColor),
            BindEyes(eyes => eyes.Messages.Main.View.EyeColorSetCollectionConfiguratorTransform.LeftEye), Fonts.Bold,
            Dot(BindEyes(eyes => eyes.SelectedColorSet!.LeftEyeColor))),
        Tab(
            "RightEye", BindEyes(eyes => eyes.IsRightEyeEditEnabled), BindEyes(eyes => eyes.RightEyeTextColor),
            BindEyes(eyes => eyes.Messages.Main.View.EyeColorSetCollectionConfiguratorTransform.RightEye), Fonts.Bold,
            Dot(BindEyes(eyes => eyes.SelectedColorSet!.RightEyeColor))),
        Spacers.Wide(),
        Tab(
            "BothEyes", BindEyes(eyes => eyes.IsBulkEditEnabled), BindEyes(eyes => eyes.BulkEditTextColor),
            BindEyes(eyes => eyes.Messages.Main.View.EyeColorSetCollectionConfiguratorTransform.BulkEdit), Fonts.Regular));

    /// <summary>
    /// The two buttons are bound to opposite flags, so one takes the other's place when the delete
    /// mode changes.
    /// </summary>
    private Element CustomHeader()
    {
        var title = BindEyes(eyes => eyes.Messages.Main.View.EyeColorSetCollectionConfiguratorTransform.CustomColor);
        return Row(
            new(Left: 8, Right: 6, Top: 3),
            new Element { Children = { new Label(title, 6, Caption, Fonts.Bold) } },
            Spacers.Wide(),
            WordButton(
                "EditColors", BindEyes(eyes => eyes.Messages.Main.View.EyeColorSetCollectionConfiguratorTransform.Edit),
                BindEyes(eyes => eyes.IsNotCustomColorEditMode), () => Editor.EyeColorSetCollection.EnterCustomColorEditMode()),
            WordButton(
                "EndEditColors", BindEyes(eyes => eyes.Messages.Main.View.EyeColorSetCollectionConfiguratorTransform.Exit),
                BindEyes(eyes => eyes.IsCustomColorEditMode), () => Editor.EyeColorSetCollection.ExitCustomColorEditMode()));
    }

    /// <summary>
    /// The top padding is added to the height so that the content keeps its 21: the header with a
    /// top of 3 becomes 24 high. A bottom padding is not added, and would come out of the 21.
    /// </summary>
    private static Element Row(Padding padding, params MarkupNode[] parts) => new()
    {
        Children =
        {
            new LayoutElement { PreferredHeight = 21 + padding.Top, FlexibleHeight = 0 },
            new HorizontalLayoutGroup
            {
                Padding = padding, ChildAlignment = Alignment.MiddleLeft, ExpandsWidth = false, ExpandsHeight = false,
            },
            parts,
        },
    };

    private static Element Tab(string name, Binding isOn, Binding color, Binding text, Binding font, params MarkupNode[] after)
    {
        // The bound colour takes over from the caption colour, so the text can show whether its
        // tab is on.
        var label = new Label(text, 6, Caption, font) { [Text.ColorProperty] = color };
        return Word(name, label, [.. after, .. PointerShade.Over(new Toggle { [Toggle.IsOnProperty] = isOn }, 4)]);
    }

    /// <summary>
    /// The flag goes on the outer element, so that text and button appear and vanish together.
    /// </summary>
    private static Element WordButton(string name, Binding text, Binding isShown, Action onClick)
    {
        var button = Word(name, new Label(text, 6, Caption), PointerShade.Over(new Button { OnClick = { onClick } }, 4));
        button[IsActiveProperty] = isShown;
        return button;
    }

    private static Element Word(string name, Label label, MarkupNode[] after) => new()
    {
        Name = name,
        Children =
        {
            new LayoutElement { PreferredHeight = 18 },
            new HorizontalLayoutGroup
            {
                Padding = new(Left: 2, Right: 2), Spacing = 2, ChildAlignment = Alignment.MiddleLeft,
                ExpandsWidth = false, ExpandsHeight = false,
            },
            new Element { Children = { label } },
            after,
        },
    };

    /// <summary>
    /// A radius of 1.5 on a side of 5 makes a rounded square; a full circle would need 2.5.
    /// </summary>
    private static Element Dot(Binding color) => new()
    {
        Children =
        {
            new LayoutElement { PreferredWidth = 5, PreferredHeight = 5 },
            new CornerRadius { Radius = 1.5f, [CornerRadius.ColorProperty] = color },
        },
    };

    private void Leave(Action pop)
    {
        // A tap that arrives while another screen is current does nothing, so pop cannot close the
        // wrong one.
        if (Model.Mode != Mode.EyeColorSetCollectionConfiguration)
            return;

        // The collection outlives this visit, so a delete mode left on would still be on when the
        // screen is next opened.
        Editor.EyeColorSetCollection.ExitCustomColorEditMode();
        pop();
    }
}
