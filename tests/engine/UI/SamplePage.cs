/*
 * Builds a page that shows text, buttons, a toggle, a slider, text fields, shapes, masks and a
 * scrolling grid of tiles together. The constructor makes a vertical stack and fills it section by
 * section, so the order of the calls is the order down the page. Most sections ask for a fixed or
 * least height, and the tiles take what is left. Name and Caption stay reachable so that callers
 * can type into them or set their text.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.UI;
using static Kelvo.Testing.Elements;

namespace Kelvo.Engine.Tests.UI;

/// <summary>One page with every kind of graphic and control, to be looked at.</summary>
internal sealed class SamplePage
{
    private static readonly Color Accent = new Color32(0, 150, 250), Pale = new Color32(233, 245, 254);
    private static readonly Color Field = new Color32(245, 245, 245);

    private readonly UIRect page;

    public SamplePage(UIRect root)
    {
        var column = new StackLayout { IsVertical = true, ExpandsHeight = false, Spacing = 6, Padding = Padding.All(8) };
        page = Child(root, new ImageGraphic(), column).Fill();
        Child(page, new TextGraphic { Text = "Components　コンポーネント", Font = Font.Bold, FontSize = 9 });
        Child(page, Label("Plain, <b>bold</b>, <i>italic</i>, <color=#0096fa>coloured</color> and <size=9>larger</size> " +
                        "words wrap at blanks. 日本語の文章は「句読点」を行頭に置かずに、折り返します。 Ελληνικά ✓"));
        // Nine copies make 261 characters in a space 8 units high, far more than fits, so the
        // ellipsis has to appear.
        Child(page, new TextGraphic
        {
            Text = string.Concat(Enumerable.Repeat("A name that is far too long. ", 9)), FontSize = 6,
            Ellipsis = true
        }, Tall(8));
        AddButtons();
        AddSlider();
        Name = AddField("Character name", isMultiline: false);
        Caption = AddField("Caption", isMultiline: true);
        AddShapes();
        AddTiles();
    }

    public TextField Name { get; }

    public TextField Caption { get; }

    private static TextGraphic Label(string text, Alignment alignment = default) =>
        new() { Text = text, FontSize = 6, Alignment = alignment };

    /// <summary>
    /// Rows do not widen their children, so square parts pass both values, as in Tall(21, 21);
    /// parts that span the page leave the width out.
    /// </summary>
    private static LayoutOverride Tall(float height, float width = -1) =>
        new() { MinHeight = height, PreferredHeight = height, MinWidth = width };

    private UIRect Row(float height) => Child(page, new StackLayout { Spacing = 4, ExpandsWidth = false },
        new LayoutOverride { MinHeight = height, FlexibleHeight = 0 });

    private void AddButtons()
    {
        var row = Row(21);
        foreach (var (text, interactable) in new[] { ("保存 Save", true), ("Disabled", false) })
        {
            var pill = new RoundedBox(88) { Color = Accent };
            var label = new TextGraphic
            {
                Text = text, Font = Font.Bold, FontSize = 7, Color = Color.White,
                Alignment = Alignment.MiddleCenter
            };
            // The pill carries its own stack layout, so its width follows the label plus the
            // padding. The same pill object must be both drawn and named as TargetGraphic for the
            // button to tint what is seen.
            Child(Child(row, pill, new ButtonControl { TargetGraphic = pill, Interactable = interactable },
                new StackLayout { Padding = new(12, 12) }), label);
        }

        var mark = new RoundedBox(88) { Color = Accent };
        var lift = new DropShadow { Color = new Color32(11, 37, 64, 41), Offset = new(0, -1), Blur = 2 };
        // The mark is a child of the toggle as well as its Mark; an inset of 6 leaves 21 - 12 = 9
        // units for it.
        Child(Child(row, new RoundedBox(88), lift, Tall(21, 21), new ToggleControl { IsOn = true, Mark = mark }), mark).Fill(6);
    }

    private void AddSlider()
    {
        var slider = new SliderControl { Value = 0.6f };
        // The clear image draws nothing but still takes hits, so the whole height of 10 can be
        // grabbed although the track is 1 high. The inset of 5 is half the knob's width, which
        // keeps the knob inside at both ends.
        var track =
            Child(Child(page, slider, new ImageGraphic { Color = Color.Clear }, Tall(10))).Span(Axis.X, 5, -5).Fix(Axis.Y, 1);
        track.Owner.AddComponent(new ImageGraphic { Color = new Color32(173, 173, 173) });
        slider.Fill = Child(track, new ImageGraphic { Color = Accent }).Fill();
        // The slider moves this plain rectangle; the round knob hangs from it with a fixed size of
        // 10, and its inner disc, inset by 0.75, leaves a thin coloured rim.
        slider.Handle = Child(track).Fill();
        Child(Child(slider.Handle, new RoundedBox(5) { Color = Accent }).Fix(Axis.X, 10).Fix(Axis.Y, 10),
            new RoundedBox(5)).Fill(0.75f);
    }

    private TextField AddField(string hint, bool isMultiline)
    {
        var (ground, alignment) = (new RoundedBox(4) { Color = Field }, isMultiline ? Alignment.UpperLeft : Alignment.MiddleLeft);
        var (label, placeholder) = (Label("", alignment), Label(hint, alignment));
        placeholder.Color = new Color32(173, 173, 173);
        var field = new TextField { IsMultiline = isMultiline, Label = label, Placeholder = placeholder, TargetGraphic = ground };
        var box = Child(page, ground, field, new StackLayout { Padding = Padding.All(4) },
            new LayoutOverride { MinHeight = 17, FlexibleHeight = 0 });
        // The stack lays out the label alone. The placeholder is the label's child and fills it,
        // so the hint stands exactly where typed text will.
        Child(Child(box, label), placeholder).Fill();
        return field;
    }

    private void AddShapes()
    {
        var row = Row(21);
        var (blue, red) = ((Color32)Accent, new Color32(255, 64, 96));
        // Red grows by 8 with each column and green by 8 with each row, at most 31 * 8 = 248,
        // which still fits a byte. Pixel 33 is column 1, row 1: (8, 8, 250).
        var picture = new Picture(
            32, 32, [.. Enumerable.Range(0, 32 * 32).Select(i => new Color32((byte)(i % 32 * 8), (byte)(i / 32 * 8), 250))]);
        // Borders of 12 leave 32 - 24 = 8 pixels in the middle for the sliced image to stretch.
        var sprite = new Sprite(new Texture2D(picture) { Wrap = TextureWrap.Clamp }) { Border = Padding.All(12) };
        Child(row, Polygon.Ring(blue, (Color32)Pale), Tall(21, 21));
        Child(row, new Polygon([new(new(0, 0), blue), new(new(0.5f, 1), red), new(new(1, 0), blue)], [0, 1, 2]), Tall(21, 21));
        // The layout places the outer cell, and the turned box inside keeps its own inset. Its
        // side of 15 turned by 30 degrees spans about 20.5, just within 21.
        Child(Child(row, Tall(21, 21)), new RoundedBox(2) { Color = red }).Fill(3).LocalEulerAngles = new Vector3(0, 0, 30);
        Child(Child(row, new RoundedBox(88), new ShapeMask { ShowsGraphic = false }, Tall(21, 21)),
            new ImageGraphic { Sprite = sprite }).Fill();
        Child(row, new ImageGraphic { Sprite = sprite, Mode = ImageMode.Sliced }, Tall(21, 21));
        Child(
            row,
            new ImageGraphic { Sprite = sprite, Mode = ImageMode.Filled, FillOrigin = FillOrigin.Clockwise, FillAmount = 0.7f },
            Tall(21, 21));
        var glyph = new TextGraphic
        {
            Text = "あ", Font = Font.Bold, FontSize = 21, Alignment = Alignment.MiddleCenter,
            AlignByGeometry = true
        };
        // The glyph is the mask and is not drawn itself, so the picture shows in the shape of the
        // character.
        var mask = Child(row, glyph, new ShapeMask { ShowsGraphic = false }, Tall(21, 21));
        Child(mask, new ImageGraphic { Sprite = sprite }).Fill();
    }

    private void AddTiles()
    {
        var (scroll, bar) = (new ScrollView { Horizontal = false, VerticalSpacing = 2 },
            new ScrollbarControl { Direction = TrackDirection.BottomToTop });
        var frame = Child(page, scroll, new ImageGraphic(), new LayoutOverride { FlexibleHeight = 1 });
        scroll.Viewport = Child(frame, new RectClip()).Fill();
        // The height of 0 is a start value that the fitter replaces with what the grid needs; the
        // pivot at the top makes it grow downwards.
        scroll.Content = Child(scroll.Viewport, new GridLayout { CellSize = new(39), Spacing = new(4) },
            new ContentFitter { Vertical = ContentFit.Preferred })
            .Span(Axis.X).Fix(Axis.Y, 0, anchor: 1, pivot: 1);
        // The bar hangs from the frame and not from the viewport, so it is neither clipped nor
        // scrolled with the tiles.
        bar.Handle = Child(Child(frame, bar).Fix(Axis.X, 2, anchor: 1, pivot: 1).Span(Axis.Y),
            new RoundedBox(1) { Color = new Color32(173, 173, 173) }).Fill();
        scroll.VerticalScrollbar = bar;
        for (var i = 1; i <= 60; i++)
        {
            var tile = new RoundedBox(4) { Color = Pale };
            Child(Child(scroll.Content, tile, new ButtonControl { TargetGraphic = tile }),
                Label($"{i}", Alignment.MiddleCenter)).Fill();
        }
    }
}
