/*
 * Checks how a character's list of models keeps its selection, and how pictures read from saved
 * files replace one another. The constructor gives each test case a character with one model, "a",
 * and SaveCharacter writes an account for "ann" that holds it, with or without pictures. The
 * picture tests then ask the character or the user to load, and step Host before they check what
 * was freed and which errors were reported.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Main.Character;
using Kelvo.Main.User;

namespace Kelvo.Tests;

public sealed class CharacterModelTests : StoreTest
{
    private static readonly Dictionary<string, byte[]> None = [];

    private readonly CharacterModel character;

    public CharacterModelTests()
    {
        character = CharacterModel.CreateNew(Store, CharacterType.Male, "Ken");
        character.CreateModelWithId("a", "Coat");
    }

    [Theory]
    [InlineData(0, "bc", "b")]
    [InlineData(2, "ab", "b")]
    public void Deleting_a_model_selects_the_next_or_else_the_last(int deleted, string left, string selected)
    {
        character.CreateModelWithId("b", "Suit");
        character.CreateModelWithId("c", "Robe");
        // Of a, b and c, deleting index 0 moves b into that place, so b is selected. Deleting
        // index 2 leaves nothing at that index, so the selection falls back to the last model
        // left, again b.
        character.selectedModelIndex = deleted;

        character.DeleteSelectedModel();

        Assert.Equal((left, selected), (string.Concat(character.models.Select(model => model.id)), character.SelectedModel!.id));
    }

    [Fact]
    public void A_duplicate_is_saved_with_a_file_of_its_own()
    {
        SaveCharacter(pictureWidth: 2);

        character.DuplicateSelectedModel("Copy");
        // SaveCharacter hands over bytes for model "a" alone, so the copy's file has to be made
        // from that model's content.
        SaveCharacter(pictureWidth: null);

        Restart();
        var copy = character.models[1].id;
        Assert.Equal(("Copy", "coat"), (Store.GetModelWithId(copy).Name, ModelText(copy)));
        Assert.Equal(2, NamesIn("models").Length);
    }

    [Fact]
    public void A_thumbnail_is_replaced_only_on_request_and_only_by_a_new_readable_one()
    {
        SaveCharacter(pictureWidth: 2);
        character.EnsureThumbnail(forceReload: false);
        var first = character.thumbnail!;

        // Nothing new is saved here, so even the forced reload keeps the first picture. The
        // picture of width 3 is then saved but not asked for, which must not replace it either.
        SaveCharacter(pictureWidth: null);
        character.EnsureThumbnail(forceReload: true);
        SaveCharacter(pictureWidth: 3);
        character.EnsureThumbnail(forceReload: false);
        Assert.Same(first, character.thumbnail);

        character.EnsureThumbnail(forceReload: true);
        Host.Step();
        Assert.Equal((false, 3), (first.IsAlive, character.thumbnail!.Width));

        SaveCharacter(pictureWidth: 4);
        // An empty file is no readable picture: the thumbnail of width 3 stays, and the failure is
        // reported once.
        File.WriteAllText(Store.GetThumbnailFullPathForCharacterId(character.id)!, "");
        character.EnsureThumbnail(forceReload: true);
        Host.Step();
        Assert.Equal(3, character.thumbnail!.Width);
        Assert.Single(Host.Errors);
    }

    [Fact]
    public void An_icon_is_freed_when_the_next_has_loaded_and_outlasts_a_broken_file()
    {
        SaveCharacter(pictureWidth: 2);
        var user = UserModel.CreateWithPersistencyState(Store, Store.AllState.Accounts[0].User);
        user.ReloadIcon();
        var first = user.image!;

        // This reload finds a good file and replaces the first icon. The one after it meets the
        // broken file and must leave the second icon alive.
        user.ReloadIcon();
        File.WriteAllText(Store.GetUserIconFullPathForUserId("ann")!, "broken");
        user.ReloadIcon();
        Host.Step();

        Assert.Equal((false, true), (first.IsAlive, user.image!.IsAlive));
        Assert.Single(Host.Errors);
    }

    /// <param name="pictureWidth">That of the new icon and thumbnail; null saves neither.</param>
    private void SaveCharacter(int? pictureWidth)
    {
        // The width is what tells one saved picture from another, so the height can stay at 1.
        var picture = pictureWidth is { } width ? new Picture(width, 1) : null;
        var fresh = Stored.Account.CreateNew(Stored.User.Create("ann", "Ann"));
        var account = Stored.Account.Create(
            fresh.User, [character.ToPersistencyState()], 0, null, fresh.ColorCollection, fresh.EyeColorSetCollection, 1,
            fresh.World, fresh.Tutorial);
        Store.SaveState(
            StateOf(account), "ann", picture?.EncodePng(), new Dictionary<string, byte[]> { ["a"] = [.. "coat"u8] }, None,
            picture is null ? None : new() { [character.id] = picture.EncodeJpeg() }, None, None);
    }
}
