/*
 * Builds the controls of the samples' screens: buttons, tab headers, text fields, check boxes,
 * dropdowns and a progress bar. A method first creates the control and its graphics, then puts
 * them on a child of the given rectangle, and links the two through properties such as
 * TargetGraphic, Label, Mark or Fill. The public button methods differ only in the colours that
 * they hand to the private Button. The returned control is what the caller keeps to listen to,
 * fill or show.
 */
namespace KelvoSDK.Samples;

// These are the elements that take input, and the progress bar.
public static partial class Ui
{
    private const float ControlHeight = 42;

    public static ButtonControl Button(this UIRect parent, string text, Action onClick) =>
        parent.Button(text, onClick, Accent, Color.White);

    public static ButtonControl PlainButton(this UIRect parent, string text, Action onClick) =>
        parent.Button(text, onClick, Pale, ink: null);

    /// <summary>The text of a button or of a check box.</summary>
    public static TextGraphic Caption(this Control control) => control.Owner.GetComponentInTree<TextGraphic>(true)!;

    /// <summary>A tab's header has two looks, of which one is shown at a time.</summary>
    public static (UIRect Selected, UIRect NotSelected) TabHeader(this UIRect parent, string text, Action onClick)
    {
        // Both looks stand in one row and run the same action. The selected one starts hidden, and
        // a click switches neither, so the caller must show one and hide the other.
        var header = parent.Row().Width(110);
        return (header.Button(text, onClick).Rect.Show(false), header.PlainButton(text, onClick).Rect);
    }

    public static TextField Field(this UIRect parent, string name, int lines = 1)
    {
        var ground = Box(Pale);
        var field = new TextField { IsMultiline = lines > 1, TargetGraphic = ground };
        // One line gives a height of 42; three give 42 + 2 * 25 = 92.
        var size = new LayoutOverride { MinHeight = ControlHeight + (lines - 1) * 25, FlexibleWidth = 1 };
        var label = parent.Child(name, ground, field, size).Label();
        label.Rect.Span(Axis.X, 12, -12).Span(Axis.Y, 8, -8);
        field.Label = label;
        // A single line keeps the middle-left alignment that Label sets.
        if (lines > 1)
            label.Alignment = Alignment.UpperLeft;

        return field;
    }

    public static ToggleControl CheckBox(this UIRect parent, string text = "")
    {
        var ground = Box(Steel);
        var mark = Box(Accent);
        var toggle = new ToggleControl { TargetGraphic = ground, Mark = mark };
        // The toggle sits on the row and not on the box, so that Caption, which searches below the
        // control's own object, finds the text.
        var row = parent.Child("Check box", toggle, Stack(isVertical: false));
        row.Child("Box", ground, new LayoutOverride { MinWidth = 26, MinHeight = 26 }).Child("Mark", mark).Fill(5);
        row.Label(text);
        return toggle;
    }

    public static DropdownControl Dropdown(this UIRect parent, params string[] options)
    {
        var ground = Box(Pale);
        var dropdown = new DropdownControl { Options = options, TargetGraphic = ground };
        var box = parent.Child("Dropdown", ground, dropdown, Stack(isVertical: false, new Padding(12, 12)), ControlSize());
        dropdown.Caption = box.Column().Label();
        box.Label("▼", size: 12);

        var itemGround = new ImageGraphic { Color = Steel };
        // The template hangs below the dropdown's own box and is hidden, so it is not seen as an
        // item itself.
        dropdown.ItemTemplate = new ButtonControl { TargetGraphic = itemGround };
        box.Child("Item", itemGround, dropdown.ItemTemplate).Show(false).Label().Rect.Span(Axis.X, 12, -12).Span(Axis.Y);
        return dropdown;
    }

    /// <summary>A hidden slider that only shows its value.</summary>
    public static SliderControl ProgressBar(this UIRect parent)
    {
        var slider = new SliderControl { Interactable = false };
        var track = parent.Child("Progress", Box(Pale), slider, new LayoutOverride { MinHeight = 14 });
        slider.Fill = track.Child("Fill", Box(Accent)).Fill();
        // Show acts on the slider's object, which also holds the track, so track and fill are
        // hidden together.
        return slider.Show(false);
    }

    private static LayoutOverride ControlSize() => new() { MinHeight = ControlHeight, FlexibleWidth = 1, FlexibleHeight = 0 };

    /// <summary>
    /// A null ink leaves the label the colour that a new TextGraphic has.
    /// </summary>
    private static ButtonControl Button(this UIRect parent, string text, Action onClick, Color color, Color? ink)
    {
        var ground = Box(color);
        var button = new ButtonControl { TargetGraphic = ground };
        button.Clicked.AddListener(onClick);
        parent.Child("Button", ground, button, Stack(isVertical: true, new Padding(16, 16)), ControlSize())
            .Label(text, color: ink).Alignment = Alignment.MiddleCenter;
        return button;
    }
}
