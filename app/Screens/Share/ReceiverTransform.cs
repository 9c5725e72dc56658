using static Kelvo.View.ListRows;

namespace Kelvo.Main.Share.Receiver.View;

/// <summary>A row of the share sheet, which sends the character to its receiver.</summary>
public sealed class ReceiverTransform : Page<ReceiverViewModel>
{
    private const float IconSize = 11;

    public ReceiverTransform()
    {
        Name = "Receiver";
        var icon = new Image { [Image.SpriteProperty] = Bind(receiver => receiver.Image) };
        Build(
        [
            new VerticalLayoutGroup(),
            Cells(bottom: 4, Picture(icon, IconSize, radius: 2), Title(Bind(receiver => receiver.Name))),
            Divider(inset: IconSize + 2 * Margin),
            .. Pressable(() => Model.Send()),
        ]);
    }
}
