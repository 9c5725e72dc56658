using Kelvo.Main.ModelEditor;

namespace Kelvo.Main.View;

/// <summary>
/// The frame of the editor's five screens. Above is the model area, through which the character shows: it takes the camera's
/// gestures and reports its height, so that the character is framed in it. Below is the screen's own panel.
/// </summary>
public abstract class EditorScreen : Page<MainViewModel>
{
    /// <summary>The screen keeps to the safe area, but its grounds reach this far beyond, to the edges of any window.</summary>
    private const float Overhang = 2000;

    /// <summary>The ground of what floats over the character.</summary>
    protected static readonly Color FloatingGround = new WhiteFade60 { Destination = Gray10 };

    /// <summary>The tints of the undo and redo glyphs; the multiplier makes up for the dark grey of a plain text.</summary>
    public static readonly StateColors ButtonColors = new()
    {
        Normal = new TextMediumEmphasis { Destination = FloatingGround },
        Highlighted = new TextHighEmphasis { Destination = FloatingGround },
        Pressed = new TextHighEmphasis { Destination = FloatingGround },
        Selected = new TextHighEmphasis { Destination = FloatingGround },
        Disabled = new TextDisable { Destination = FloatingGround },
        Multiplier = 5,
        FadeSeconds = 0,
    };

    protected ModelEditorViewModel Editor => Model.ModelEditor!;

    /// <summary>Tells the main view model how high this screen's model area is.</summary>
    protected abstract void SetActionAreaSize(float height);

    /// <param name="overModel">The rows of the model area, from the top.</param>
    protected void BuildFrame(MarkupNode[] overModel, Element panel)
    {
        this[FrameProperty] = Bind(main => main.SafeArea);
        Build(new VerticalLayoutGroup { ExpandsHeight = false }, ModelArea(overModel), panel, BottomCover(), LoadingOverlay());
    }

    /// <summary>A white panel, whose ground goes on to both sides of the window.</summary>
    protected static Element Panel(string name, LayoutElement size, Padding padding, params MarkupNode[] rows) => new()
    {
        Name = name,
        Children =
        {
            size,
            new VerticalLayoutGroup { ExpandsHeight = false, Padding = padding },
            new Element
            {
                X = Fill(-Overhang, Overhang), Y = Fill(),
                Children = { new LayoutElement { IgnoreLayout = true }, new Image { Color = GrayWhite } },
            },
            rows,
        },
    };

    /// <summary>The way back at the left, and the tick that confirms at the right.</summary>
    /// <param name="buttonSize">The room that a button takes in the bar; it can be pressed within 21 by 21 in any case.</param>
    /// <param name="startsAtConfirm">Whether the keyboard is at the tick when the screen appears.</param>
    protected static Element NavigationBar(
        string backGlyph, Action onBack, Action onConfirm, Padding padding, float buttonSize = 21,
        bool startsAtConfirm = true) => new()
        {
            Name = "NavigationBar",
            Children =
            {
                new HorizontalLayoutGroup { ExpandsWidth = false, ExpandsHeight = false, Padding = padding },
                new Square(buttonSize, IconButtons.Plain("Cancel", backGlyph, onBack)),
                Spacers.Wide(),
                new Square(buttonSize, IconButtons.Plain(
                    "Confirm", new Icon(Glyphs.Check, 11, OrvaneBlue),
                    new Button { IsFirstFocus = startsAtConfirm, OnClick = { onConfirm } })),
            },
        };

    /// <summary>Undo above redo, in the lower right corner of the room that the column is given.</summary>
    protected Element HistoryColumn() => new()
    {
        Children =
        {
            new LayoutElement { FlexibleHeight = 1 },
            new VerticalLayoutGroup
            {
                Padding = new(Right: 6, Bottom: 9), Spacing = 3, ChildAlignment = Alignment.LowerRight,
                ExpandsWidth = false, ExpandsHeight = false,
            },
            HistoryButton("Undo", Bind(main => main.ModelEditor!.CanUndo), OnClickUndo, scaleX: -1),
            HistoryButton("Redo", Bind(main => main.ModelEditor!.CanRedo), OnClickRedo, scaleX: 1),
        },
    };

    /// <summary>A row of round colour cells.</summary>
    protected static Element SwatchRow(string name, Binding items, DataTemplate cells, float height)
    {
        var row = ScrollLists.Row(
            items, cells, new() { Padding = new(Left: 6, Right: 6), ExpandsWidth = false },
            new() { MinHeight = height, PreferredHeight = height });
        row.Name = name;
        return row;
    }

    private static Element HistoryButton(string name, Binding canMove, Action onClick, float scaleX)
    {
        var button = new Button { Colors = ButtonColors, OnClick = { onClick }, [Button.InteractableProperty] = canMove };
        var glyph = new Icon(Glyphs.Reload, 11, new Color32(50, 50, 50))
        {
            [Text.BodyProperty] = Bind(button, node => node.TargetGraphic),
        };
        return new Element
        {
            Name = name,
            Children =
            {
                button,
                new CornerRadius { Radius = 10.5f, Color = FloatingGround },
                Shadows.Low(),
                new LayoutElement { PreferredWidth = 21, PreferredHeight = 21 },
                new Element { X = Fill(), Y = Fill(), LocalScale = new Vector3(scaleX, 1, 1), Children = { glyph } },
            },
        };
    }

    private Element ModelArea(MarkupNode[] rows) => new()
    {
        Name = "ModelArea",
        Children =
        {
            new VerticalLayoutGroup { ExpandsHeight = false },
            new DimensionChangeEventEmitterNode { OnDimensionChange = { area => SetActionAreaSize(area.Size.Y) } },
            new Element
            {
                X = Fill(-Overhang, Overhang), Y = Fill(),
                Children =
                {
                    new LayoutElement { IgnoreLayout = true },
                    new Image { Color = Color.Clear },
                    new TransformGestureNode
                    {
                        OnSetDelta = { delta => Model.Camera.HandleDelta(delta) },
                        OnSetPan = { delta => Model.Camera.HandlePan(delta) },
                        OnSetPinch = { pinch => Model.Camera.HandlePinch(pinch) },
                    },
                },
            },
            rows,
        },
    };

    private static Element BottomCover() => new()
    {
        Name = "BottomSafeAreaCover", X = Fill(-Overhang, Overhang),
        Y = new FixedLayout { Anchor = 0, Pivot = 1, [FixedLayout.SizeProperty] = Bind(main => main.SafeArea.Y) },
        Children = { new LayoutElement { IgnoreLayout = true }, new Image { Color = GrayWhite } },
    };

    /// <summary>It takes no taps: the screens decide what is ignored meanwhile.</summary>
    private static Element LoadingOverlay() => new()
    {
        Name = "Loading", X = Fill(), Y = Fill(), [IsActiveProperty] = Bind(main => main.ModelEditor!.IsLoading),
        Children =
        {
            new LayoutElement { IgnoreLayout = true },
            new CanvasGroup { BlocksRaycasts = false },
            new LoadingIndicatorTransform { X = Fixed(18), Y = Fixed(18) },
        },
    };

    private void OnClickUndo()
    {
        if (Editor is { IsLoading: false, CanUndo: true })
            Editor.Undo(() => { }, Log.Exception);
    }

    private void OnClickRedo()
    {
        if (Editor is { IsLoading: false, CanRedo: true })
            Editor.Redo(() => { }, Log.Exception);
    }
}
