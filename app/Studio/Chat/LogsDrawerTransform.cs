/*
 * Puts a scrolling list of lines above an input field. The list holds an inactive template line,
 * which the Logs component copies for each message, and that component is handed to the stage,
 * through which lines are added. What is typed lives in the stage's MessageDraft, bound to the
 * field, and submitting passes it to OnEndEditInputField, which refuses, drops or sends it.
 */
using System.Globalization;
using Kelvo.Studio.UI.View;
using Kelvo.Studio.World.Network;
using static Kelvo.Main.View.Studio.Stage.StageParts;
using LogLine = Kelvo.Studio.UI.View.Log;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>
/// The room's chat, and a field to write in it. Only Enter sends: what is left half typed waits in the field, as does what is
/// too long. One's own line appears when the room has sent it back.
/// </summary>
public sealed class LogsDrawerTransform : ColumnDrawerTransform
{
    private static readonly Color Ink = new Color32(50, 50, 50);

    private readonly InputField input = new()
    {
        IsFirstFocus = true, Colors = TextFields.GroundColors,
        [InputField.TextProperty] = OfStage(stage => stage.MessageDraft),
    };

    public LogsDrawerTransform()
    {
        // The draft is read at the moment of submitting, not when the listener is added.
        input.OnSubmit.AddListener(() => OnEndEditInputField(Stage.MessageDraft));
        Hold(new VerticalLayoutGroup { Padding = new(4, 4, 4, 4), Spacing = 4, ExpandsHeight = false }, Lines(), InputRow());
    }

    private static Element Lines()
    {
        // The same node goes into the template and into the binding of LogOrigin, so it is made
        // before both.
        var origin = new LogLine();
        var list = ScrollLists.Column(
            new VerticalLayoutGroup { Spacing = 4, ExpandsWidth = false, ExpandsHeight = false }, LineTemplate(origin));
        // This must be on the scroll view's own element: the component looks for the view there
        // and throws if there is none.
        list.Children.Add(new Logs
        {
            [Logs.BodyProperty] = OfStage(stage => stage.Logs), [Logs.LogOriginProperty] = Bind(origin, line => line.Body),
        });
        return list;
    }

    /// <summary>
    /// The labels give their bodies to origin, through which Logs fills in a copy before it
    /// activates it.
    /// </summary>
    private static Element LineTemplate(LogLine origin)
    {
        var sender = new Label("", 4, Ink) { IsRich = false, [Text.BodyProperty] = Bind(origin, line => line.UserTextComponent) };
        var message = new Label("", 5, Ink)
        {
            IsRich = false, LineSpacing = 1.42f, [Text.BodyProperty] = Bind(origin, line => line.MessageTextComponent),
        };
        return new Element
        {
            Name = "Line", IsActive = false,
            Children =
            {
                origin,
                new CornerRadius { Radius = 4, Color = Gray10 },
                new VerticalLayoutGroup { Padding = new(4, 4, 4, 4), ExpandsWidth = false, ExpandsHeight = false },
                new Element { Children = { sender } },
                new Element { Children = { message } },
            },
        };
    }

    private Element InputRow() => new()
    {
        Name = "Field",
        Children =
        {
            new LayoutElement { MinHeight = 14, PreferredHeight = 14, FlexibleHeight = 0 },
            new HorizontalLayoutGroup { Padding = new(Left: 6, Right: 4) },
            TextFields.OnGround(input, radius: 4),
            TextFields.Content(input, 7, Ink, Words(texts => texts.LogsDrawerTransform.Input), Ink with { A = 0.5f }),
        },
    };

    /// <summary>After a message the field keeps the keyboard; an empty one gives it back to the avatar.</summary>
    private void OnEndEditInputField(string message)
    {
        // A message of just the longest length still passes. Length counts UTF-16 units, so an
        // emoji such as 😀 counts as two.
        if (message.Length > KelvoMobileChatClient.LongestMessage)
        {
            var main = Stage.Main;
            var notice = main.Messages.Main.View.Studio.Stage.LogsDrawerTransform.TooLong;
            main.Toast.ShowWarningAndForget(
                string.Format(CultureInfo.CurrentCulture, notice, KelvoMobileChatClient.LongestMessage));
            // Returning before the draft is cleared is what keeps the text for shortening.
            input.Body!.FocusAtEnd();
            return;
        }

        // Cleared ahead of the check for blanks, so that a few spaces do not stay in the field;
        // the message itself is safe in the parameter.
        Stage.MessageDraft = "";
        if (string.IsNullOrWhiteSpace(message))
            return;

        Stage.SendMessage(message);
        Focus.Set(input.Body);
    }
}
