/*
 * Fills the carousel with the main view model's characters, with the selected one's name and model
 * count above. Delete and Rename only set the active overlay, and Add moves on to the choice of
 * body type, so no handler here changes a character.
 */
using Kelvo.Main.Character.View;

namespace Kelvo.Main.View;

/// <summary>The account's characters, of which the one in the middle is the selected one.</summary>
public sealed class CharacterSelectorTransform : CarouselScreen
{
    /// <summary>
    /// The lines and the pager follow the same selection.
    /// </summary>
    public CharacterSelectorTransform() => BuildCarousel(
        [
            Headline(Bind(main => main.SelectedCharacter!.Name)),
            Caption(Bind(main => main.SelectedCharacter!.Models.Length, "{0} models")),
        ],
        Pager<CharacterTransform>(
            Bind(main => main.Characters), Bind(main => main.SelectedCharacterIndex), CharacterTransform.Size),
        canDelete: Bind(main => main.HasMultipleCharacters));

    protected override void OnClickDelete() => Model.ActiveOverlay = Overlay.DeleteCharacterConfirmation;

    protected override void OnClickRename() => Model.ActiveOverlay = Overlay.CharacterRenaming;

    protected override void OnClickAdd() => Model.PushMode(Mode.CharacterTypeSelection);
}
