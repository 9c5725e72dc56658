namespace Kelvo.Main.Character.View;

/// <summary>A character's round tile. A click selects the character, and a second one opens its models.</summary>
public sealed class CharacterTransform : PictureButtonTransform
{
    public static readonly Vector2 Size = new(88, 88);

    public CharacterTransform() : base(
        new RawImage { [RawImage.TextureProperty] = Bind<CharacterViewModel>(character => character.Thumbnail) },
        Size, gap: new(2), radius: 42)
    {
        Name = "Character";
        OnClick.Add(Choose);
    }

    private void Choose()
    {
        var character = ContextAs<CharacterViewModel>();
        if (character.Main.SelectedCharacter == character)
            character.Main.PushMode(Mode.ModelSelection);
        else
            character.Main.SelectedCharacter = character;
    }
}
