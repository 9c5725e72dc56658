/*
 * Lays out the tab bar over two panels, tall and wide, which are both built once and shown in turn
 * as the main view model reports the window's shape. Both read the same ModelsViewModel through
 * FromPicker bindings, whose flags choose between list, retry button, hint and loading text.
 * Loading and reloading go back to that view model, while a pick travels from the cell through
 * OnSelectModel to the drawer. The safe area is set from outside and passed on to the tabs and the
 * viewports.
 */
using Kelvo.Main.Studio.Model;
using Kelvo.Main.Studio.Model.View;
using Kelvo.Main.Studio.Stage;
using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.Main.View.Studio.Stage.ModelsDrawerContentTransform>;
using static Kelvo.Main.View.Studio.Stage.PickerParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>
/// The model picker: the tabs, and under them the selected list or what stands in its place. In a tall window the list is
/// one row that scrolls sideways, in a wide one two columns. What a pick means is up to the drawer.
/// </summary>
public sealed partial class ModelsDrawerContentTransform : Page<MainViewModel>
{
    public static readonly BindableProperty<Rect> InnerSafeAreaProperty = Declare(nameof(InnerSafeArea), default(Rect));

    /// <summary>
    /// Each panel has a scroll node of its own, kept in a field so that ScrollToStart can reach it
    /// after the panels are built.
    /// </summary>
    private readonly ScrollRect tallScroll = new() { Vertical = false };
    private readonly ScrollRect wideScroll = new() { Horizontal = false };

    public ModelsDrawerContentTransform() => Build(
        new VerticalLayoutGroup { ExpandsHeight = false },
        new ModelsDrawerTabTransform
        {
            [ModelsDrawerTabTransform.InnerSafeAreaProperty] = Bind(this, page => page.InnerSafeArea),
            OnTabSelected = { ScrollToStart },
        },
        Panel(isTall: true, TallList(), TallHint()),
        Panel(isTall: false, WideList(), WideHint()));

    public event Action<ModelModel>? OnSelectModel;

    /// <summary>The part of the drawer that lies in the screen's safe area.</summary>
    public Rect InnerSafeArea { get => GetValue(InnerSafeAreaProperty); set => SetValue(InnerSafeAreaProperty, value); }

    /// <summary>
    /// Goes through the page's Model at each call, so it serves the click handlers; the elements
    /// built in the constructor use FromPicker bindings instead.
    /// </summary>
    private ModelsViewModel Picker => Model.Studio.Stage.Models;

    public void OnClickLoadMore() => Picker.LoadNext();

    /// <summary>
    /// Serves both the retry button and the round reload button. The scroll goes back too, since
    /// the old position belonged to the old list.
    /// </summary>
    public void OnClickReload()
    {
        Picker.ReloadModels();
        ScrollToStart();
    }

    public void OnClickKelvoHub() => Picker.OpenKelvoHub();

    public void OnClickSelectModel(ModelModel model) => OnSelectModel?.Invoke(model);

    /// <summary>
    /// Returns the element it was given, so that it can wrap a child in place. It sets
    /// IsActiveProperty, so the element should not carry another binding for that.
    /// </summary>
    private static T ShownWhile<T>(Binding isShown, T element) where T : Element
    {
        element[IsActiveProperty] = isShown;
        return element;
    }

    private static DefaultTextButtonTransform TextButton(string name, Binding text, Action onClick, Binding isShown) => new()
    {
        Name = name, OnClick = { onClick }, [TextButtonTransform.TextProperty] = text, [IsActiveProperty] = isShown,
    };

    private static Element LoadingText(int size) => new()
    {
        Name = "Loading", X = Fill(), Y = Fill(), [IsActiveProperty] = FromPicker(picker => picker.IsLoading),
        Children =
        {
            new Label(PickerText(texts => texts.IsLoading), size, Gray60, Fonts.Bold) { Alignment = Alignment.MiddleCenter },
        },
    };

    /// <summary>
    /// Resets both lists although one is hidden, so that the other does not open at an old position
    /// when the window changes shape. A scroll without a body is passed over.
    /// </summary>
    private void ScrollToStart()
    {
        tallScroll.Body?.ReturnToStart();
        wideScroll.Body?.ReturnToStart();
    }

    /// <summary>The mask spans the drawer and the viewport only its safe part, so cells scroll on to the screen's edge.</summary>
    private Element Panel(bool isTall, Element list, Element hint)
    {
        var scroll = isTall ? tallScroll : wideScroll;
        list.Name = "List";
        // Ties the list's body to the scroll node as its content, just as the viewport's body is
        // tied below. The scroll node has no other link to either.
        list[BodyProperty] = Bind(scroll, node => node.Content);
        hint.Name = "Hint";
        hint.X = Fill();
        hint.Y = Fill();
        // With a safe area at X 40 and 300 wide, the viewport runs from 40 to 340, while the mask
        // of the panel around it keeps the full width.
        var viewport = new Element
        {
            X = new FixedLayout
            {
                Anchor = 0, Pivot = 0,
                [FixedLayout.PositionProperty] = Bind(this, page => page.InnerSafeArea.X),
                [FixedLayout.SizeProperty] = Bind(this, page => page.InnerSafeArea.Width),
            },
            Y = Fill(), [BodyProperty] = Bind(scroll, node => node.Viewport),
            Children =
            {
                new Image { Color = Color.Clear },
                ShownWhile(FromPicker(picker => picker.ShowModels), list),
                RetryButton(),
                ShownWhile(FromPicker(picker => picker.HasNoModels), hint),
                LoadingText(isTall ? TextSize : 4),
            },
        };
        // FlexibleHeight lets the panel take the height that the tabs leave, as the page's layout
        // group does not stretch its children by itself.
        return new Element
        {
            Name = isTall ? "Tall" : "Wide",
            [IsActiveProperty] = isTall ? Bind(main => main.SafeAreaIsTall) : Bind(main => main.SafeAreaIsWide),
            Children = { new LayoutElement { FlexibleHeight = 1 }, new RectMask(), scroll, viewport },
        };
    }

    /// <summary>
    /// The width of 0 is only a start: the size fitter sets it to what the row needs, so it grows
    /// with the cells and gives the scroll its range.
    /// </summary>
    private Element TallList() => new()
    {
        X = Fixed(0, anchor: 0, pivot: 0), Y = Fill(),
        Children =
        {
            new HorizontalLayoutGroup
            {
                ChildAlignment = Alignment.MiddleLeft, PaddingRight = 7, ExpandsWidth = false, ExpandsHeight = false,
            },
            new ContentSizeFitter { Horizontal = ContentFit.Preferred },
            Grid(GridConstraint.FixedRows, 1),
            MoreButton(),
            LinkRow(),
        },
    };

    /// <summary>
    /// The counterpart of TallList: here the width fills the viewport and the fitter sets the
    /// height.
    /// </summary>
    private Element WideList() => new()
    {
        X = Fill(), Y = Fixed(0, anchor: 1, pivot: 1),
        Children =
        {
            new VerticalLayoutGroup
            {
                ChildAlignment = Alignment.UpperCenter, PaddingBottom = 7, Spacing = 2, ExpandsWidth = false,
                ExpandsHeight = false,
            },
            new ContentSizeFitter { Vertical = ContentFit.Preferred },
            Grid(GridConstraint.FixedColumns, 2),
            MoreButton(),
            LinkButton(),
            ReloadButton(),
        },
    };

    private Element Grid(GridConstraint constraint, int count) => new()
    {
        Name = "Models", ItemTemplate = new DataTemplate(NewCell), [ItemsSourceProperty] = FromPicker(picker => picker.Models),
        Children =
        {
            new GridLayoutGroup
            {
                // Two columns need 7 + 30 + 4 + 30 + 7 = 78 across, and a single row of three
                // models 7 + 3 * 30 + 2 * 4 + 7 = 112.
                CellSize = new Vector2(ModelTransform.Size), Spacing = new Vector2(4), Padding = new(Left: 7, Right: 7),
                Constraint = constraint, ConstraintCount = count,
            },
        },
    };

    /// <summary>
    /// Connects each new cell to the page, so that the drawer has one event to listen to, however
    /// many cells the template makes.
    /// </summary>
    private ModelTransform NewCell()
    {
        var cell = new ModelTransform();
        cell.OnSelectModel += OnClickSelectModel;
        return cell;
    }

    /// <summary>
    /// Makes new buttons at each call, because the list and the hint of the tall panel both hold
    /// such a row.
    /// </summary>
    private Element LinkRow() => CenteredRow(spacing: 2, LinkButton(), ReloadButton());

    private DefaultTextButtonTransform MoreButton() => TextButton(
        "More", PickerText(texts => texts.More), OnClickLoadMore, FromPicker(picker => picker.CanLoadMoreKelvoHubCharacterModel));

    private DefaultTextButtonTransform LinkButton() => TextButton(
        "Link", PickerText(texts => texts.LinkToKelvoHub), OnClickKelvoHub, FromPicker(picker => picker.ShowKelvoHubLink));

    private DefaultTextButtonTransform RetryButton()
    {
        var button = TextButton(
            "Retry", PickerText(texts => texts.Reload), OnClickReload, FromPicker(picker => picker.HasModelListLoadError));
        // The button lies directly in the viewport, which has no layout group to size it, so it
        // brings its own size.
        button.X = Fixed(64);
        button.Y = Fixed(24);
        return button;
    }

    /// <summary>
    /// Radius 9 is half of 18, which makes the button a circle. It has no condition of its own and
    /// shows wherever the list or hint around it does.
    /// </summary>
    private Square ReloadButton() => new(
        18,
        [
            new CornerRadius { Radius = 9, Color = new BlackFade10 { Destination = GrayWhite } },
            new Square(12, new Image { [Image.SpriteProperty] = Bind(main => main.Resources.ButtonReload) }),
            .. PointerShade.Over(new Button { OnClick = { OnClickReload } }, radius: 9),
        ])
    {
        Name = "Reload",
    };
}
