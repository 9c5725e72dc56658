/*
 * Offers one picture button for each body type, and a click passes that type to CreateCharacter on
 * the main view model. While IsLoadingNewCharacter holds, a cover lies over the screen and going
 * back is ignored.
 */
namespace Kelvo.Main.View;

/// <summary>Where a new character begins: the choice between the two body types.</summary>
public sealed class CharacterTypeSelectorTransform : ColumnScreen
{
    public CharacterTypeSelectorTransform()
    {
        BuildColumn(
            TitleBar(Bind(main => main.Messages.Main.View.CharacterTypeSelectorTransform.Title)),
            new Element
            {
                Children =
                {
                    new LayoutElement { FlexibleHeight = 1 },
                    new HorizontalLayoutGroup
                    {
                        ChildAlignment = Alignment.MiddleCenter, Spacing = 24, ExpandsWidth = false, ExpandsHeight = false,
                    },
                    TypeButton(CharacterType.Male, Bind(main => main.Resources.CharacterTypeMale)),
                    TypeButton(CharacterType.Female, Bind(main => main.Resources.CharacterTypeFemale)),
                },
            });
        // Built after the column so that it lies above the buttons; otherwise a second click could
        // ask for another character during the load.
        Build(new LoadingCoverTransform(Bind(main => main.IsLoadingNewCharacter), new WhiteFade60()));
    }

    /// <summary>The cover stops the pointer, but not the keyboard.</summary>
    protected override void OnClickPrev()
    {
        // Ignored during a load, so that the user does not leave while the character is still
        // being made.
        if (!Model.IsLoadingNewCharacter)
            base.OnClickPrev();
    }

    private PictureButtonTransform TypeButton(CharacterType type, Binding sprite) =>
        new(new Image { [Image.SpriteProperty] = sprite }, size: new(66, 90), gap: new(2), radius: 4)
        {
            // The lambda captures the type, so each button creates its own kind.
            Name = type.ToString(), OnClick = { () => Model.CreateCharacter(type) },
        };
}
