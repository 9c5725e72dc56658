namespace Kelvo.Main.User.View;

/// <summary>An account's row: its icon, its name and the button that deletes its data.</summary>
public sealed class UserTransform : Page<UserViewModel>
{
    private const float IconSize = 22;

    public UserTransform() => Build(
        new VerticalLayoutGroup(),
        ListRows.Cells(
            bottom: 4,
            ListRows.Picture(new RawImage { [RawImage.TextureProperty] = Bind(user => user.Image) }, IconSize, IconSize / 2),
            ListRows.Title(Bind(user => user.Name)),
            IconButtons.Plain("Trash", Glyphs.Trash, () => Model.ShowDeletionConfirmationDialog(), IconSize)),
        ListRows.Divider(inset: IconSize + 2 * ListRows.Margin));
}
