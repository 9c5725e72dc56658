/*
 * Shows dialogs and works them by click and key, checking their layout, their buttons and the
 * rules of the text field. What a dialog reports goes into the events list, so one comparison
 * covers both what was called and in which order. The tests of the input dialog start from
 * ShowInput, which leaves the field focused and ready for Host.Type.
 */
using Kelvo.Engine.Hosting;

namespace Kelvo.Tests;

public sealed class DialogTests : PageTest
{
    private readonly List<string> events = [];

    [Fact]
    public void A_long_message_makes_the_card_taller_and_never_wider()
    {
        var dialog = Show(new AlertDialogTransform { Title = "Note", Description = "Short." });
        var before = dialog.Body!.Size;

        dialog.Description = string.Concat(Enumerable.Repeat("A much longer message. ", 8));
        Host.Step();

        Assert.Equal((141, 141), (before.X, dialog.Body.Size.X));
        Assert.True(dialog.Body.Size.Y > before.Y + 30);
        // The button spans the card's 141 less 11 on either side.
        Assert.Equal(119, All<TextButtonTransform>(dialog).Single().Body!.Size.X);
        // Both sides are trimmed because the repeated sentence ends in a space.
        Assert.Equal(dialog.Description.Trim(), TextsOf(dialog)[2].Trim());
    }

    [Fact]
    public void A_confirmation_tells_its_buttons_apart_and_can_hide_its_cross()
    {
        var dialog = Show(new DangerConfirmationDialogTransform
        {
            Title = "Sure?", Description = "Gone for good.", ConfirmationText = "Delete",
            OnConfirm = { () => events.Add("confirm") }, OnClose = { () => events.Add("close") },
        });
        // The cross is found by its place, 60 right of the middle and 10.5 below the top, so that
        // the same spot can be clicked again after the cross is hidden.
        var crossAt = PointOf(dialog, x: 60, y: dialog.Body!.Size.Y / 2 - 10.5f);
        Assert.Equal(crossAt, PointOf(All<CloseTransform>(dialog).Single()));

        All<TextButtonTransform>(dialog).ForEach(Click);
        Host.Click(crossAt);
        dialog.ShowCloseButton = false;
        Host.Click(crossAt);

        // Confirm, Cancel and the cross give one event each. The click on the hidden cross adds
        // none.
        Assert.Equal(["confirm", "close", "close"], events);
        Assert.Equal(["Sure?", "Gone for good.", "Delete", "Cancel"], TextsOf(dialog));
    }

    [Fact]
    public void Escape_and_Cancel_keep_the_text_and_confirm_hands_it_over_untrimmed_and_then_clears_it()
    {
        var (dialog, confirm, cancel) = ShowInput();
        // Added after the listener from ShowInput and so called after it. It still reads 3/32,
        // which shows that the field is cleared only when the listeners are done.
        dialog.OnConfirm.AddListener(_ => events.Add(Counter(dialog)));
        Host.Type(" a ");

        Host.Press(Engine.Hosting.Key.Escape);
        Click(cancel);
        Click(confirm);

        Assert.Equal(["close", "close", " a ", "3/32"], events);
        Assert.Equal(("0/32", false), (Counter(dialog), confirm.Interactable));
        // With the field empty the placeholder is back, cut short because it is longer than the
        // field.
        Assert.EndsWith("…", TextsOf(dialog)[1]);
    }

    [Fact]
    public void Blanks_alone_are_accepted_only_where_they_are_allowed()
    {
        var (dialog, confirm, _) = ShowInput();
        Assert.False(confirm.Interactable);

        // The middle character is the ideographic space, which counts as a blank like the other
        // two.
        Host.Type(" \u3000 ");
        Assert.True(confirm.Interactable);

        // The rule applies at once to the text already in the field, without another key.
        dialog.AllowWhitespaceOnly = false;
        Assert.False(confirm.Interactable);

        Host.Type("a");
        Assert.True(confirm.Interactable);
    }

    [Theory]
    [InlineData(-58)]
    [InlineData(58)]
    public void A_click_at_either_end_of_the_fields_ground_starts_typing(float x)
    {
        var (dialog, _, _) = ShowInput();
        // ShowInput has focused the field already, so without this the typing would succeed even
        // if the click missed.
        Focus.Set(null);
        Host.Click(PointOf(All<InputField>(dialog).Single().Parent!, x));
        Host.Type("a");

        Assert.Equal("1/32", Counter(dialog));
    }

    [Fact]
    public void Enter_confirms_the_field_once_it_has_a_text_but_not_while_it_is_still_held_from_opening_the_dialog()
    {
        ShowInput();
        Host.Press(Engine.Hosting.Key.Enter);
        Host.Type("Ada");
        // A repeat stands for a key that went down earlier and is still held. It must not confirm,
        // though the field now has a text.
        Host.Do(new Engine.Hosting.KeyChanged(Engine.Hosting.Key.Enter, IsDown: true, IsRepeat: true));
        Assert.Empty(events);

        Host.Press(Engine.Hosting.Key.Enter);

        Assert.Equal(["Ada"], events);
    }

    [Fact]
    public void Unfinished_input_is_not_counted_and_typing_stops_at_the_limit()
    {
        var (dialog, confirm, _) = ShowInput();
        // Text still being composed by an input method is neither counted nor enough to confirm.
        Host.Do(new TextComposed("さくら", 3, 0));
        Assert.Equal(("0/32", false), (Counter(dialog), confirm.Interactable));

        Host.Type(new string('桜', 31));
        // 31 characters leave room for one more: "a" is taken as the 32nd and "b" is dropped.
        Host.Type("ab");
        Assert.Equal("32/32", Counter(dialog));

        Click(confirm);
        Assert.Equal([new string('桜', 31) + "a"], events);
    }

    [Fact]
    public void What_a_host_adds_to_the_content_stands_between_field_and_buttons()
    {
        var (dialog, confirm, _) = ShowInput();
        dialog.Content.Children.Add(new Text { Content = "Others can see this name.", FontSize = 6 });
        Host.Step();

        var area = dialog.Content.Body!.WorldArea;
        // Y grows upwards, so the added text lies above the buttons and below the field's ground.
        Assert.True(area.Height > 0 && area.Y > confirm.Body!.WorldArea.YMax);
        Assert.True(area.YMax < All<InputField>(dialog).Single().Parent!.Body!.WorldArea.Y);
    }

    /// <summary>
    /// Finds the counter by its ending, so it works only with a limit of 32, and Single throws
    /// unless exactly one text matches.
    /// </summary>
    private static string Counter(Element dialog) =>
        All<Text>(dialog).Single(text => text.Content?.EndsWith("/32") == true).Body!.Text;

    private (InputFieldDialogTransform Dialog, TextButtonTransform Confirm, TextButtonTransform Cancel) ShowInput()
    {
        var dialog = Show(new InputFieldDialogTransform
        {
            ShowCloseButton = false, Title = "Name", Placeholder = "A name for your character, as long as you like",
            OnConfirm = { events.Add }, OnClose = { () => events.Add("close") },
        });
        // Focuses the field by its ground, so that typing reaches it.
        Click(All<InputField>(dialog).Single().Parent!);
        return (dialog, All<TextButtonTransform>(dialog)[0], All<TextButtonTransform>(dialog)[1]);
    }
}
