/*
 * Keeps one RGBHSV state and shows it as grip positions, dots, a shader's hue and a hexadecimal
 * text. A pointer on either area, or a typed text, ends in Take, which replaces the state, writes
 * the colour to the bound property and calls ShowState. A colour that arrives through the binding
 * takes the other way, OnColorChanged, which updates the state without writing the colour back.
 * Both change handlers first compare with the state, which must therefore be set before either
 * property is written. Confirm and Cancel both end in Leave.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Main.ModelEditor.ColorItem;
using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.Main.View.ColorPickerTransform>;

namespace Kelvo.Main.View;

/// <summary>
/// Picks any colour for the editor's new colour item, on a square of saturation and value and a bar of hues. The character
/// shows it at once; Cancel drops the item and takes its colour back.
/// </summary>
public sealed partial class ColorPickerTransform : EditorScreen
{
    /// <summary>
    /// One step of an eight-bit channel. Colours closer than this in each channel count as equal,
    /// and a saturation or value below it as none.
    /// </summary>
    private const float ColorEpsilon = 1f / 255;
    private const float Side = 70, GripSize = 9;

    public static readonly BindableProperty<Color> ColorProperty =
        Declare(nameof(Color), Color.Black, picker => picker.OnColorChanged(), BindingMode.TwoWay);
    public static readonly BindableProperty<string?> ColorHexCodeProperty =
        Declare<string?>(nameof(ColorHexCode), "000000", picker => picker.OnColorHexCodeChanged(), BindingMode.TwoWay);

    private readonly FixedLayout hueLayout = Fixed(GripSize), saturationLayout = Fixed(GripSize), valueLayout = Fixed(GripSize);
    private readonly CornerRadius colorDot = new(), hueDot = new();
    private readonly Image shades = new(), hues = new();
    private RGBHSV state;
    /// <summary>
    /// The item whose run of writes has been opened, and the one that Cancel was clicked for.
    /// Keeping the item and not a flag lets the next item start afresh.
    /// </summary>
    private ColorItemViewModel? pickedFor, cancelled;

    public ColorPickerTransform()
    {
        this[ColorProperty] = Bind(main => main.ModelEditor!.ColorItem!.Color) with { KeepsLastValue = true };
        // Both functions read the state at the time of the pick, so a hue chosen on the bar
        // survives a pick on the square, and the other way round.
        var square = PickingArea("SaturationValue", Side, 2.5f, shades, Grip(saturationLayout, valueLayout, colorDot), share =>
            RGBHSV.ReplaceV(RGBHSV.ReplaceS(state, share.X), share.Y));
        var bar = PickingArea("Hue", 4, 2, hues, Grip(Fixed(GripSize), hueLayout, hueDot), share =>
            RGBHSV.ReplaceH(state, share.Y));
        var row = new Element
        {
            Children =
            {
                new LayoutElement { FlexibleHeight = 1 },
                new HorizontalLayoutGroup
                {
                    Padding = new(Left: 6, Right: 6), Spacing = 6, ChildAlignment = Alignment.MiddleCenter, ExpandsWidth = false,
                },
                Cell(Side, square),
                Cell(10, bar),
                Cell(50, Buttons()),
            },
        };
        BuildFrame(
            [Spacers.Tall()],
            Panel("Picker", new() { MinHeight = 100, PreferredHeight = 100, FlexibleHeight = 0 }, default, row));
        // The first colour may be black, which equals the initial state and is skipped by
        // OnColorChanged, so the grips are placed here.
        ShowState();
    }

    public Color Color { get => GetValue(ColorProperty); set => SetValue(ColorProperty, value); }

    /// <summary>The colour as six hexadecimal digits; a text that is none changes nothing.</summary>
    public string? ColorHexCode { get => GetValue(ColorHexCodeProperty); set => SetValue(ColorHexCodeProperty, value); }

    protected override void SetActionAreaSize(float height) => Model.SetColorPickerActionAreaSize(height);

    protected override void OnBindingContextChanged()
    {
        base.OnBindingContextChanged();
        if (BindingContext is not ViewModel model)
            return;

        // The materials come from the view model's resources, so they have to wait for it; a later
        // change of context keeps those already made. ShowState follows because the hue could not
        // be set while there was no material.
        shades.Material ??= new RenderMaterial(model.Resources.ColorPickerSaturationValueMaterial);
        hues.Material ??= new RenderMaterial(model.Resources.ColorPickerHueMaterial);
        ShowState();
    }

    protected override void OnDestroyed()
    {
        // The picker made these materials and so destroys them, after taking each from its image.
        // They are null if no view model ever came.
        foreach (var image in (Image[])[shades, hues])
        {
            var copy = image.Material;
            image.Material = null;
            copy?.Destroy();
        }

        base.OnDestroyed();
    }

    private static Element Cell(float width, Element content) =>
        new() { Children = { new LayoutElement { MinWidth = width, PreferredWidth = width }, content } };

    /// <summary>
    /// The layouts and the dot belong to the caller, so that ShowState can move and colour the grip
    /// through them.
    /// </summary>
    private static Element Grip(AxisLayout x, AxisLayout y, CornerRadius dot)
    {
        dot.Radius = 3.5f;
        return new Element
        {
            Name = "Grip", X = x, Y = y,
            Children =
            {
                new CornerRadius { Radius = GripSize / 2 },
                Shadows.Low(),
                new Square(7, dot),
            },
        };
    }

    /// <param name="pick">Gives the state for a place in the area, from (0, 0) at its lower left to (1, 1).</param>
    private Element PickingArea(string name, float width, float corner, Image image, Element grip, Func<Vector2, RGBHSV> pick)
    {
        var area = new Element { Name = name, X = Fixed(width), Y = Fixed(Side) };
        // The grip stands beside the masked element, not in it; otherwise it would be clipped at
        // the edges, and on the bar, which is narrower than the grip, at every place.
        area.Children.Add(
        [
            new EventTrigger { OnPointerDown = { PickAt }, OnDrag = { PickAt } },
            new Element
            {
                X = Fill(), Y = Fill(),
                Children =
                {
                    new CornerRadius { Radius = corner },
                    new Mask(),
                    new Element { X = Fill(), Y = Fill(), Children = { image } },
                },
            },
            grip,
        ]);
        return area;

        // Local positions count from the centre: on the square, (17.5, 21) / 70 + 0.5 gives (0.75,
        // 0.8). Clamping lets a drag go on outside the area, with the grip held at its edge.
        void PickAt(PointerEvent pointer) => Pick(pick(Vector2.Clamp(
            area.Body!.ScreenToLocal(pointer.Position) / area.Body.Size + new Vector2(0.5f), Vector2.Zero, Vector2.One)));
    }

    /// <summary>
    /// Confirm needs only to leave, as the picked colours have already been written to the item.
    /// </summary>
    private Element Buttons() => new()
    {
        X = Fill(), Y = Fixed(Side),
        Children =
        {
            new VerticalLayoutGroup { Spacing = 4, ChildAlignment = Alignment.LowerCenter, ExpandsHeight = false },
            Pill("Confirm", Bind(main => main.Messages.Common.OK), OrvaneBlue, GrayWhite, Leave),
            Pill(
                "Cancel", Bind(main => main.Messages.Common.Cancel), Gray10, new TextMediumEmphasis { Destination = Gray10 },
                OnClickCancel),
        },
    };

    private static Element Pill(string name, Binding text, Color ground, Color ink, Action onClick) => new()
    {
        Name = name,
        Children =
        {
            new LayoutElement { PreferredHeight = 15 },
            new CornerRadius { Radius = 10, Color = ground },
            new Element
            {
                X = Fill(), Y = Fill(), Children = { new Label(text, 7, ink, Fonts.Bold) { Alignment = Alignment.MiddleCenter } },
            },
            PointerShade.Over(new Button { OnClick = { onClick } }, 10),
        },
    };

    private void Pick(RGBHSV picked)
    {
        // Cancel undoes a run of colours only if it has more than one, so the run opens with the colour that the item has.
        if (Editor.ColorItem is { } item && item != pickedFor && picked.GetColor() != Color)
        {
            pickedFor = item;
            // Not idle: the setter reports unchanged colours too. One pick of red on a blue item
            // thus sends blue and then red, which is enough for the test in
            // ColorSettingTarget.CancelColor.
            item.Color = item.Color;
        }

        Take(picked);
    }

    private void Take(RGBHSV next)
    {
        // Has to come before the write, or OnColorChanged could take the picker's own colour for a
        // foreign one and derive the state from it.
        state = next;
        WriteBack(ColorProperty, state.GetColor());
        ShowState();
    }

    private void ShowState()
    {
        WriteBack(ColorHexCodeProperty, state.GetColorHexCode());
        colorDot.Color = state.GetColor();
        hueDot.Color = state.GetHueVividColor();
        shades.Material?.SetFloat("_Hue", state.H);
        // The reverse of PickAt: shares from 0 to 1 become offsets from -35 to 35 around the
        // centre.
        hueLayout.Position = (state.H - 0.5f) * Side;
        saturationLayout.Position = (state.S - 0.5f) * Side;
        valueLayout.Position = (state.V - 0.5f) * Side;
    }

    /// <summary>A colour that comes from the item is only shown: writing it back would be an edit.</summary>
    private void OnColorChanged()
    {
        var difference = Vector3.Abs(Color.ToVector().AsVector3() - state.GetColor().ToVector().AsVector3());
        if (Vector3.LessThanAll(difference, new Vector3(ColorEpsilon)))
            return;

        state = RGBHSV.FromRGB(state, Color);
        ShowState();
    }

    private void OnColorHexCodeChanged()
    {
        // An unfinished text such as "12F" does not parse and leaves the state alone. Small
        // letters differ from the state's text, so they are taken and rewritten as capitals.
        if (ColorHexCode != state.GetColorHexCode() && RGBHSV.FromColorHexCode(state, ColorHexCode) is { } typed)
            Take(typed);
    }

    private void OnClickCancel()
    {
        if (Editor.ColorItem is not { } item)
            Leave();
        else if (item != cancelled)
        {
            // Further clicks for the same item are ignored from here on. A failed undo is logged
            // and still closes the picker.
            cancelled = item;
            item.CancelColor(Leave, error =>
            {
                Log.Exception(error);
                Leave();
            });
        }
    }

    private void Leave()
    {
        // Cancelling can report success twice; the check keeps the second call from popping the
        // mode beneath the picker.
        if (Model.Mode == Mode.ColorPicker)
            Model.PopMode();
    }
}
