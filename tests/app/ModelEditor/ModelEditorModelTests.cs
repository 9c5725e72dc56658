/*
 * Tests the editor's model without any screen: how it is created, what it saves, how it brings
 * older documents up to date and how it reports a failed load. The content comes from a bundle
 * storage opened for each test, and the documents from the inherited Store, into which SaveModel
 * puts one under the id "a". Results arrive through a pair of callbacks, which Host.Await turns
 * into a return value, while the test of failures passes its own to count the errors.
 */
using Kelvo.Desktop;
using Kelvo.Main.ModelEditor;
using KelvoCore.AssetStorage;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Editing;

namespace Kelvo.Tests;

public sealed class ModelEditorModelTests : StoreTest
{
    private readonly IBundleAssetStorage storage = ContentFolder.Open(LocalServicesConnection.BuiltContentFolder);

    /// <summary>
    /// The test framework makes a new instance for each test, so each one opens its own storage and
    /// has to close it here.
    /// </summary>
    public override void Dispose()
    {
        storage.Dispose();
        base.Dispose();
    }

    [Fact]
    public void A_new_character_is_dressed_has_no_history_and_saves_only_what_is_committed()
    {
        var session = NewCharacter(CharacterType.Female);
        Assert.Equal((null, null, Stored.ModelSaveState.NewCharacter), (session.CharacterId, session.Name, session.SaveState));
        Assert.Matches("^[0-9a-f]{32}$", session.ModelId);
        // Read before editing begins, as the measure of what may be saved while an edit is open.
        var committed = session.Context.Serialize();

        session.BeginEditing();
        Assert.False(session.CanUndo);
        Assert.NotNull(session.Context.GetTransferableGroupIdOfType("TransferableGroupType.F00.Level1.Tops"));
        // This change stays uncommitted, so the files written next must still hold the earlier
        // bytes; only CommitEditions lets it into the document.
        session.Context.SetHairSetColor(Color.White, Color.White, Color.White);
        var files = new Dictionary<string, byte[]>();
        session.ToPersistencyState(files);
        Assert.Equal(committed, files[session.ModelId]);

        session.CommitEditions(null!);
        Assert.False(session.IsActive);
        Assert.NotEqual(committed, session.Context.Serialize());
    }

    /// <summary>
    /// The version decides which steps run: 1 runs both, 2 only MigrateV3, and 3 neither. The log
    /// must match in full, including what was found out about the socks.
    /// </summary>
    [Theory]
    [InlineData(CharacterType.Female, 1, null, "Execute MigrateV2, Execute MigrateV3, wearingUniformSocks: False")]
    [InlineData(CharacterType.Female, 2, "F00/100", "Skip MigrateV2, Execute MigrateV3, wearingUniformSocks: True")]
    [InlineData(CharacterType.Male, 1, "M00/101", "Execute MigrateV2, Execute MigrateV3, wearingUniformSocks: True")]
    [InlineData(CharacterType.Male, 3, "M00/101", "Skip MigrateV2, Skip MigrateV3")]
    public void An_older_document_is_migrated_and_keeps_its_socks_and_its_skin(
        CharacterType type, int version, string? socks, string log)
    {
        var context = NewCharacter(type).Context;
        var green = new Color(0, 1, 0);
        context.BeginEditing();
        // The character may come with socks, so they are taken off first and only those of the
        // case are worn. Without a name the search is for "Socks//", which is meant to match no
        // group and leave the feet bare.
        Host.Await((done, fail) =>
            context.RemoveTransferablesWithType([TransferableType.Of(context.ModelType, "Socks")], done, fail));
        var groups = storage.AssetCatalog.TransferableGroupEntries;
        foreach (var pair in groups.Where(it => it.resourceName.Contains($"Socks/{socks}/")))
            Host.Await((done, fail) => context.LoadAndReplaceTransferableGroup(pair.id, done, fail));

        context.SetColorParameter(Worn(context, "Level0.Skin")!, [new("Level0Skin_MainColor", green)]);
        // The document is made in the present format and only labelled as older, which is enough
        // to set off the migration when it is loaded.
        context.ActiveModel.Header.SpecificFormatVersion = version;
        context.CommitAndEndEditing();
        SaveModel(context.Serialize());
        // Drops what making the character logged, because the whole log is compared after the
        // load.
        Host.ClearLog();

        var loaded = Host.Await<ModelEditorModel>((done, fail) =>
            ModelEditorModel.CreateNewModel(storage, Store, type, "of-a", "a", done, fail));

        Assert.Equal(log, string.Join(", ", Host.Entries.Select(entry => entry.Text)));
        Assert.Equal(3, loaded.Context.ActiveModel.Header.SpecificFormatVersion);
        Assert.Equal(socks is null, Worn(loaded.Context, "Level1.Socks") is null);
        Assert.Equal(green, loaded.Context.GetColorParameter(Worn(loaded.Context, "Level0.Skin")!, "Level0Skin_MainColor"));
        Assert.Equal(("of-a", Stored.ModelSaveState.NewModel), (loaded.CharacterId, loaded.SaveState));
        // The new model starts from the document of "a" but must get an id of its own, or saving
        // it would overwrite the one it came from.
        Assert.NotEqual("a", loaded.ModelId);
    }

    /// <summary>
    /// Four loads go wrong in four ways: an unknown id, bytes that can't be read, a file that is
    /// gone and a character type that doesn't exist. Each has to reach the error callback once, and
    /// the success callback fails the test.
    /// </summary>
    [Fact]
    public void A_model_that_is_unknown_damaged_or_gone_is_reported_once_and_never_thrown()
    {
        var errors = new List<Exception>();
        void Load(string id, CharacterType type = CharacterType.Female) =>
            ModelEditorModel.LoadSerializedModelContext(storage, Store, type, id, _ => Assert.Fail("It loaded."), errors.Add);

        SaveModel([255, 255, 255]);
        Load("unknown");
        Load("a");
        File.Delete(Store.GetKelvoFileFullPathForId("a")!);
        Load("a");
        ModelEditorModel.CreateNewCharacter(storage, Store, (CharacterType)7, _ => Assert.Fail("It was made."), errors.Add);
        // Gives late callbacks a few frames to arrive, so that a second report of the same failure
        // would be counted too.
        Host.Step(3);

        Assert.Equal(4, errors.Count);
        // An impossible type is the caller's mistake here and is thrown at once, unlike in
        // CreateNewCharacter, which reports it through the callback.
        Assert.Throws<ArgumentException>(() => Load("a", (CharacterType)7));
    }

    private static string? Worn(Context context, string slot) =>
        context.GetTransferableGroupIdOfType(TransferableGroupType.Of(context.ModelType, slot));

    private ModelEditorModel NewCharacter(CharacterType type) =>
        Host.Await<ModelEditorModel>((done, fail) => ModelEditorModel.CreateNewCharacter(storage, Store, type, done, fail));

    /// <summary>
    /// Stores the bytes as the model "a" of the account "ann" without looking at them, so a test
    /// can save a damaged document as well.
    /// </summary>
    private void SaveModel(byte[] file)
    {
        Dictionary<string, byte[]> none = [];
        Store.SaveState(
            StateOf(AccountOf("ann", "a")), "ann", null, new Dictionary<string, byte[]> { ["a"] = file }, none, none, none, none);
    }
}
