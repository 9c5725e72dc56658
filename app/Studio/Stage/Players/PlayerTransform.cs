/*
 * Builds one row of the model list, bound to a PlayerViewModel, in three calls to Build that lay
 * the content over the toggle. A click on the row sets IsSelected through the toggle, and the view
 * model then asks the stage to hand over control. The cross goes to DeleteModel instead.
 */
namespace Kelvo.Main.Studio.Player.View;

/// <summary>A model's row: a click hands it the control, and the cross deletes it.</summary>
public sealed class PlayerTransform : Page<PlayerViewModel>
{
    private const float ThumbnailSize = 15, DeleteSize = 21;

    public PlayerTransform()
    {
        // The view model makes itself non-interactable once selected, so a second click on the
        // selected row cannot switch it off and leave no model in control.
        var toggle = new Toggle
        {
            [Toggle.IsOnProperty] = Bind(player => player.IsSelected),
            [Toggle.InteractableProperty] = Bind(player => player.IsInteractable),
        };
        Name = "Player";
        Build(
            new HorizontalLayoutGroup
            {
                ChildAlignment = Alignment.MiddleCenter, Spacing = 2, PaddingLeft = 4,
                ExpandsWidth = false, ExpandsHeight = false,
            },
            new Image { Color = Gray10, [Image.EnabledProperty] = Bind(player => player.IsSelected) });
        // The toggle's shade comes before the picture, name and cross, so the cross lies above it
        // and takes its own clicks.
        Build(PointerShade.Over(toggle, radius: 0));
        Build(
            ListRows.Picture(
                new RawImage { [RawImage.TextureProperty] = Bind(player => player.ThumbnailImage) },
                ThumbnailSize, ThumbnailSize / 2),
            new Element
            {
                Children =
                {
                    new LayoutElement { PreferredWidth = 0, FlexibleWidth = 1 },
                    Lines.Of(Bind(player => player.Name), 7, Gray90, Fonts.Bold),
                },
            },
            DeleteArea());
    }

    private Element DeleteArea()
    {
        var button = IconButtons.Plain("Delete", Glyphs.Close, () => Model.DeleteModel(), DeleteSize);
        // Only the button is hidden on the selected row. The area around it keeps its 21 by 21, so
        // the name's width does not jump when the selection moves.
        button[IsActiveProperty] = Bind(player => player.ShowCloseButton);
        return new Element
        {
            Children =
            {
                new LayoutElement { MinWidth = DeleteSize, MinHeight = DeleteSize, FlexibleWidth = 0 },
                new VerticalLayoutGroup(),
                button,
            },
        };
    }
}
