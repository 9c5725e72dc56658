/*
 * Builds a fixed page for looking at the toolkit's controls side by side. The constructor lays a
 * grey ground, a column of controls 330 wide on the left and two columns of dialogs to its right.
 * Controls stacks the rows of the left column; States, Row, Cell, Picture, Glyph and CheckBox make
 * their parts, and At places a dialog. Everything is made anew for each page, and nothing is kept
 * but the page's size.
 */
using Kelvo.Engine.Animation;

namespace Kelvo.Tests;

/// <summary>
/// Every control in every state on one page of 650 by 340 units. A button's name is the state that it is there to show.
/// </summary>
public sealed class ControlGallery : Element
{
    public static readonly Vector2 Size = new(650, 340);

    public ControlGallery()
    {
        X = Fixed(Size.X);
        Y = Fixed(Size.Y);
        // Children are listed from back to front, with the ground first. The dialogs stand in two
        // columns centred at 410 and 568, with their tops at 10, 95 and 215. The left column has
        // English texts and the right one Japanese, so both scripts are seen in cards of the same
        // width.
        Build(
            new Image { Color = new Color32(157, 168, 179) },
            new Element { X = Fixed(330, anchor: 0, pivot: 0), Y = Fill(), Children = { new Image(), Controls() } },
            At(410, 10, new AlertDialogTransform { Title = "Saved", Description = "Your photo is in the album." }),
            At(410, 95, new DangerConfirmationDialogTransform
            {
                Title = "Delete this character?", ConfirmationText = "Delete",
                Description = "All of its models are deleted with it. This <b>cannot</b> be undone.",
            }),
            At(410, 215, new InputFieldDialogTransform
            {
                Title = "Name", ConfirmationText = "Save", Placeholder = "A name for your character, as long as you like",
            }),
            At(568, 10, new AlertPrimaryDialogTransform { Title = "お知らせ", Description = "写真を保存しました。", ShowCloseButton = false }),
            At(568, 95, new PrimaryConfirmationDialogTransform
            {
                Title = "ダウンロード", ConfirmationText = "ダウンロードする", Alignment = Alignment.MiddleCenter,
                Description = "追加のデータ (12 MB) をダウンロードします。よろしいですか？",
            }),
            At(568, 215, new InputFieldDialogTransform { Name = "Filled", Title = "名前", ConfirmationText = "保存" }));
    }

    /// <summary>
    /// The rows keep their own heights, since the group doesn't expand them, so a new row pushes
    /// down those below it and must still fit into the page's 340. Sliders and progress bars are
    /// shown at 0, 0.4 and 1, both ends and a point between. The icon text reads the public fields
    /// of UI.Icons by reflection, so an icon added there appears without a change here. The last
    /// text is repeated four times to be certain to overflow and show its ellipsis.
    /// </summary>
    private static Element Controls() => new()
    {
        X = Fill(), Y = Fill(),
        Children =
        {
            new VerticalLayoutGroup { Padding = Padding.All(8), Spacing = 4, ExpandsHeight = false },
            States(() => new DefaultTextButtonTransform { Text = "Cancel" }),
            States(() => new PrimaryTextButtonTransform { Text = "はじめる" }),
            States(() => new PrimaryTextButtonTransform
            {
                Text = "Delete", RuntimeAnimatorController = AnimatorController.Load("DangerButtonRuntimeAnimatorController"),
            }),
            States(() => new TextButtonTransform
            {
                RuntimeAnimatorController = AnimatorController.Load("FactoryButtonRuntimeAnimatorController"),
                Children = { Row(0, Picture("ButtonFactory", 30), Picture("ButtonArrow", 7)) },
            }),
            Row(12,
                States(() => new DefaultActionButtonTransform { Children = { Glyph(Glyphs.Share, Gray60) } }),
                States(() => new PrimaryActionButtonTransform { Children = { Glyph(Glyphs.Camera, White) } })),
            Row(12, CheckBox("On", isOn: true), CheckBox("Off", isOn: false),
                new LoadingIndicatorTransform(), new CloseTransform(),
                Cell(21, 21, new PrevTransform { X = Fill(), Y = Fill() }),
                Cell(30, 30, new Image { Color = Gray50 }, new DrawerCloserButtonTransform { X = Fixed(7), Y = Fixed(18) }),
                Cell(30, 21, new Border { Radius = 4, Width = 1.6f, Color = OrvaneBlue }),
                Cell(30, 21, new Border
                {
                    TopLeft = 10, BottomRight = 10, Width = 0.5f, Color = Gray40, FillEnabled = true, FillColor = Blue00,
                })),
            Row(14,
                Cell(95, 12, new ParameterSliderTransform { Value = 0.25f }),
                Cell(95, 12, new ParameterSliderTransform { Value = 0.25f, Bidirectional = true }),
                Cell(95, 12, new ParameterSliderTransform { MinValue = -1, Value = 0.8f, Bidirectional = true })),
            Row(14,
                [.. new[] { 0, 0.4f, 1 }.Select(value =>
                    Cell(95, 7, new SliderTransform { X = Fill(), Y = Fill(), Value = value }))]),
            Row(14,
                [.. new[] { 0, 0.4f, 1 }.Select(value =>
                    Cell(95, 8, new ProgressBarTransform { X = Fill(), Progress = value }))]),
            Row(12,
                Cell(12, 44, new ParameterSliderTransform { Value = 0.7f, Vertical = true }),
                Cell(7, 44, new SliderTransform { X = Fill(), Y = Fill(), Value = 0.3f, Direction = TrackDirection.BottomToTop }),
                Cell(7, 44, new SliderTransform { X = Fill(), Y = Fill(), Value = 0.3f, Direction = TrackDirection.TopToBottom }),
                Cell(240, 44, new Text
                {
                    Content = string.Concat(typeof(UI.Icons).GetFields().Select(icon => $"{icon.GetValue(null)} ")),
                    Color = Gray60, FontSize = 11, [Text.FontProperty] = Fonts.Icons,
                })),
            Cell(0, 20, new TextWithEllipsis
            {
                Content = string.Concat(Enumerable.Repeat("A text that is too long for its place. 場所に収まらない文章です。", 4)),
                FontSize = 7, [TextWithEllipsis.FontProperty] = Bind<ViewModel>(model => model.Resources.RegularFont),
            }),
        },
    };

    /// <summary>
    /// Makes one button for each value of ControlState, in the order of the enum's values, so a new
    /// state adds a button to every such row. It takes a function and not a button because each
    /// state needs an element of its own.
    /// </summary>
    private static Element States(Func<AnimatedButtonTransform> make) => Row(6, [.. Enum.GetValues<ControlState>().Select(state =>
    {
        var button = make();
        button.Name = state.ToString();
        // Disabled is the one state that is set here. The others are only named, and whoever shows
        // the page has to bring the buttons into them, finding them by name.
        button.Interactable = state != ControlState.Disabled;
        return button;
    })]);

    private static Element Row(float spacing, params Element[] cells) => new()
    {
        Children =
        {
            new HorizontalLayoutGroup
            {
                // Without expansion the cells keep their preferred sizes and stay together at the
                // left, where otherwise they would be spread over the row's width.
                Spacing = spacing, ChildAlignment = Alignment.MiddleLeft, ExpandsWidth = false, ExpandsHeight = false,
            },
            cells,
        },
    };

    /// <summary>
    /// Gives a preferred size to content that has none of its own. A slider that fills its parent,
    /// for instance, becomes 95 by 7 in a cell of that size, where a row that doesn't expand would
    /// otherwise give it no room.
    /// </summary>
    private static Element Cell(float width, float height, params MarkupNode[] nodes) =>
        new() { Children = { new LayoutElement { PreferredWidth = width, PreferredHeight = height }, nodes } };

    /// <summary>
    /// The height is the same 7 for each picture, so the width alone sets its shape: 30 for the
    /// factory's name, 7 for the arrow.
    /// </summary>
    private static Element Picture(string name, float width) => Cell(width, 7, new Image { Sprite = Resources.LoadSprite(name) });

    /// <summary>
    /// Fills the button and centres the icon in it. The icon is a character of the icon font, so
    /// the font has to be set along with the content.
    /// </summary>
    private static Element Glyph(string icon, Color color) => new()
    {
        X = Fill(), Y = Fill(),
        Children =
        {
            new Text
            {
                Content = icon, Color = color, FontSize = 11, Alignment = Alignment.MiddleCenter,
                [Text.FontProperty] = Fonts.Icons,
            },
        },
    };

    private static CheckBoxTransform CheckBox(string label, bool isOn) =>
        new() { IsOn = isOn, Children = { new Element { Children = { new Text { Content = label, FontSize = 7 } } } } };

    private static Element At(float x, float top, DialogTransform dialog)
    {
        // The position is that of the card's middle: 141 wide at 410, it reaches from 339.5 to
        // 480.5, clear of the left column, and at 568 it ends at 638.5, inside the page's 650.
        dialog.X = Fixed(141, anchor: 0, position: x);
        // Held by its top edge, so a card with a longer text grows downwards, towards the next one
        // in its column.
        dialog.Y = Fixed(0, anchor: 1, position: -top, pivot: 1);
        return dialog;
    }
}
