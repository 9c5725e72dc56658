using Kelvo.Main.User.View;

namespace Kelvo.Main.View;

/// <summary>The accounts whose data this machine keeps.</summary>
public sealed class AccountsTransform : ColumnScreen
{
    public AccountsTransform() => BuildColumn(
        TitleBar(Bind(main => main.Messages.Main.View.AccountsTransform.Title)),
        List([ListRows.Of<UserTransform>(Bind(main => main.Users), new() { PaddingTop = 3 })]));
}
