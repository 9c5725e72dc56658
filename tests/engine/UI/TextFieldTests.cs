/*
 * Checks typing, composing, selecting, pasting and leaving a text field through the same input
 * events a window would send. The constructor clicks the field, so each test starts with the
 * keyboard in it, and its listener collects each reported text in changes. The field is 50 units
 * wide with a font size of 10, which gives five full-width characters to a line; several expected
 * values rest on that.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Engine.UI;
using static Kelvo.Testing.Elements;

namespace Kelvo.Engine.Tests.UI;

public sealed class TextFieldTests : UITest
{
    private readonly TextField field = new();
    private readonly TextGraphic label = new() { FontSize = 10 }, placeholder = new() { Text = "Name" };
    private readonly List<string> changes = [];

    public TextFieldTests()
    {
        Child(Box(Root, 0, 0, 50, 40, field, label), placeholder).Fill();
        field.Label = label;
        field.Placeholder = placeholder;
        field.Changed.AddListener(changes.Add);
        Host.Click(field.Rect);
        Host.Step(30);
    }

    [Fact]
    public void Unfinished_japanese_is_shown_at_the_caret_but_is_never_the_text()
    {
        Host.Type("ab");
        Host.Press(Key.Left);
        Host.Do(new TextComposed("にほん", 3));
        Assert.Equal(("aにほんb", "ab"), (label.Text, field.Text));
        // Three kana take 30 units and the letter a little over 5, so the caret stands near 36
        // units, or 72 pixels.
        Assert.InRange(TextInput.CaretArea!.Value.X, 70, 74);

        // While text is being composed, Backspace and Escape belong to the composition: the field
        // keeps its text and focus, and no back key is reported.
        Host.Press(Key.Backspace);
        Host.Do(new KeyChanged(Key.Escape, IsDown: true), new TextComposed("", 0));
        Assert.Equal(("ab", true, false), (label.Text, field.HasFocus, UIInput.BackPressed));

        Host.Do(new TextComposed("にほん", 3), new TextComposed("日本", 0, 2));
        Host.Type("日本");
        Assert.Equal(["ab", "a日本b"], changes);
    }

    [Fact]
    public void A_press_elsewhere_keeps_the_unfinished_text_and_ends_the_edit()
    {
        field.EditEnded.AddListener(text => changes.Add($"ended {text}"));
        Host.Do(new TextComposed("みく", 2));
        Assert.False(placeholder.Enabled);

        // Clicking away first takes the composed text over as a change and then ends the edit, in
        // that order.
        Host.Click(new Vector2(300));

        Assert.Equal(["みく", "ended みく"], changes);
        Assert.False(TextInput.IsActive);
    }

    [Fact]
    public void A_button_that_appears_below_the_field_has_the_keyboard_only_after_it()
    {
        var button = new ButtonControl { IsFirstFocus = true };
        // Sibling index 0 puts the larger button beneath the field, so its first focus must not
        // take the keyboard from the running edit.
        Box(Root, 0, 0, 300, 300, button, Solid()).Owner.SiblingIndex = 0;
        Host.Step();
        Host.Type("ab");
        Assert.Equal("ab", field.Text);

        // The focus passes on at once; no step is needed before the check.
        field.Owner.IsActive = false;

        Assert.True(button.HasFocus);
    }

    [Fact]
    public void Escape_first_leaves_the_field_and_then_is_the_back_key_for_one_frame()
    {
        Host.Type("kept");
        Host.Press(Key.Escape);
        Assert.Equal((false, false, "kept"), (field.HasFocus, UIInput.BackPressed, field.Text));

        Host.Press(Key.Escape);
        Assert.True(UIInput.BackPressed);
        Host.Step();
        Assert.False(UIInput.BackPressed);
    }

    /// <summary>
    /// A limit of 0 means none. With a limit of 4, the last character of the second case needs two
    /// UTF-16 units and is left out whole, not halved. A line break becomes one blank, tags stay
    /// plain text, and a full-width digit turns into an ordinary one.
    /// </summary>
    [Theory]
    [InlineData(FieldContent.Any, 4, "abcdef", "abcd")]
    [InlineData(FieldContent.Any, 4, "abc𠮷", "abc")]
    [InlineData(FieldContent.Any, 0, "a\r\nb\0<b>c</b>", "a b<b>c</b>")]
    [InlineData(FieldContent.DecimalNumber, 0, "-1x.2.-３", "-1.23")]
    [InlineData(FieldContent.WholeNumber, 0, "1.5", "15")]
    public void A_field_takes_only_what_it_may_hold(FieldContent content, int limit, string pasted, string expected)
    {
        field.Content = content;
        field.CharacterLimit = limit;
        Clipboard.Text = pasted;

        Host.Press(Key.V, KeyModifiers.Control);

        Assert.Equal((expected, expected), (field.Text, label.Layout.VisibleText));
    }

    // ^ is Control, + is Shift; the result shows the selection in brackets.
    [Theory]
    [InlineData("a𠮷か\u3099", "Backspace Backspace", "a[]")]
    [InlineData("a𠮷b", "Home Right Delete", "a[]b")]
    [InlineData("one two ", "^Backspace", "one []")]
    [InlineData("one two", "+Left +Left ^X Home ^V", "wo[]one t")]
    [InlineData("one two", "^A Left ^+Right", "[one] two")]
    [InlineData("one", "^A Delete ^Z", "[one]")]
    [InlineData("one", "Backspace ^Z ^Y", "on[]")]
    [InlineData("あいうえおかき", "Up +Home", "[あい]うえおかき")]
    [InlineData("あいう、えおかき", "+Home", "あいう、え[おかき]")]
    [InlineData("あい", "Left Enter Up +Down", "[あ\n]い")]
    public void Keys_edit_whole_characters_words_and_lines(string text, string keys, string expected)
    {
        field.IsMultiline = true;
        Host.Type(text);

        // Each word is one key press; for example, ^+Right gives Right with Control and Shift.
        foreach (var key in keys.Split(' '))
            Host.Press(Enum.Parse<Key>(key.Trim('^', '+')),
                (key.Contains('^') ? KeyModifiers.Control : 0) | (key.Contains('+') ? KeyModifiers.Shift : 0));

        // The closing bracket goes in first, because inserting at Start would shift End by one.
        Assert.Equal(expected, field.Text.Insert(field.Selection.End, "]").Insert(field.Selection.Start, "["));
    }

    [Fact]
    public void The_mouse_selects_in_a_text_that_has_scrolled_to_its_caret()
    {
        Host.Type("あいうえおカキク");

        // Eight characters scroll the field by three, so pixel 2 is before index 3, and pixel 39,
        // nearly 20 units, is before index 5.
        Host.Drag(new(2, 70), new(39, 70));
        Assert.Equal((3, 5), field.Selection);

        Host.Click(new Vector2(70));
        // The second click selects the word under it, the katakana from 5 to 8, and stops where
        // the hiragana ends.
        Host.Click(new Vector2(70));
        Assert.Equal((5, 8), field.Selection);
    }

    [Fact]
    public void What_a_page_writes_into_the_label_afterwards_is_not_shown()
    {
        field.Text = "Mine";
        label.Text = "New Text";
        placeholder.Enabled = true;

        Host.Step();

        Assert.Equal(("Mine", false), (label.Text, placeholder.Enabled));
    }

    [Fact]
    public void A_listener_may_rewrite_the_text_that_it_hears()
    {
        // Setting the text raises Changed again from inside the listener. It ends there because
        // the upper-case text equals itself and is not reported twice.
        field.Changed.AddListener(text => field.Text = text.ToUpperInvariant());

        Host.Type("a");
        Host.Type("b");
        // Null is taken as empty text, is reported as such and brings the placeholder back without
        // a step.
        field.Text = null;

        Assert.Equal(["a", "A", "Ab", "AB", ""], changes);
        Assert.True(placeholder.Enabled);
    }
}
