/*
 * Stacks a title bar, a message and the list of accounts. The message is active only while
 * main.Users.IsEmpty, and each user gets a UserTransform row, whose own button starts a deletion,
 * so this screen holds no handlers.
 */
using Kelvo.Main.User.View;

namespace Kelvo.Main.View;

/// <summary>The accounts whose data this machine keeps.</summary>
public sealed class AccountsTransform : ColumnScreen
{
    public AccountsTransform() => BuildColumn(
        TitleBar(Bind(main => main.Messages.Main.View.AccountsTransform.Title)),
        new Element
        {
            Name = "Empty", [IsActiveProperty] = Bind(main => main.Users.IsEmpty),
            Children =
            {
                new Label(Bind(main => main.Messages.Main.View.AccountsTransform.Empty), 5, TextOnWhite.Medium)
                {
                    Alignment = Alignment.MiddleCenter,
                },
            },
        },
        List([ListRows.Of<UserTransform>(Bind(main => main.Users), new() { PaddingTop = 3 })]));
}
