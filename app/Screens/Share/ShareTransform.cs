/*
 * Lists the receivers of the share view model under two headings, consumers before broadcasters,
 * with the character share as a single row at the end. Rows need no closing handler of their own,
 * because ReceiverViewModel.Send clears the overlay on each of its paths; only the close button
 * and the link to other consumers use Close.
 */
using Kelvo.Main.Share.Receiver.View;

namespace Kelvo.Main.View;

/// <summary>The sheet that lists where the character can be sent.</summary>
public sealed class ShareTransform : ColumnScreen
{
    public ShareTransform()
    {
        var close = IconButtons.Plain("Close", Glyphs.Close, Close);
        // Anchor and pivot 1 tie right edge to right edge; position -2 moves the button 2 units
        // inwards.
        close.X = Fixed(21, anchor: 1, position: -2, pivot: 1);
        BuildColumn(Bar(close), List(
        [
            ListRows.Heading(Bind(main => main.Messages.Main.View.ShareTransform.Consumers), top: 2, OtherConsumersLink()),
            ListRows.Of<ReceiverTransform>(Bind(main => main.Share.Consumers)),
            ListRows.Heading(Bind(main => main.Messages.Main.View.ShareTransform.Broadcasters), top: 11),
            ListRows.Of<ReceiverTransform>(Bind(main => main.Share.Broadcasters)),
            new Element
            {
                Children =
                {
                    new VerticalLayoutGroup { Padding = new(Top: 15, Bottom: 2) },
                    new ReceiverTransform
                    {
                        Name = "CharacterShare", [BindingContextProperty] = Bind(main => main.Share.CharacterShare),
                    },
                },
            },
        ]));
    }

    /// <summary>
    /// The click has two handlers, since showing the consumers and putting the sheet away are
    /// separate steps.
    /// </summary>
    private LinkTransform OtherConsumersLink() => new(
        new Label(Bind(main => main.Messages.Main.View.ShareTransform.OtherConsumers), 5, OrvaneBlue),
        new Button { OnClick = { () => Model.ShowConsumers(), Close } })
    {
        Name = "OtherConsumers",
    };

    private void Close() => Model.ActiveOverlay = Overlay.None;
}
