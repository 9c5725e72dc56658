/*
 * Tests the JSON format of the state file: reading, writing back, migration from versions 1 to 3,
 * and the messages of Verify. Nearly everything starts from Sample, a complete version 4 state,
 * which With changes by replacing text. Load puts such a text into the data folder as state-1.json
 * and restarts the store, so it passes through the same start as a real file.
 */
using Kelvo.Engine.Files;
using Kelvo.Main.Character;
using Kelvo.Main.World;
using Kelvo.Persistency.State;

namespace Kelvo.Tests;

public sealed class StateFileTests : StoreTest
{
    /// <summary>Every key of the format, in its order, with single quotes and line breaks for the reader.</summary>
    private static readonly string Sample = """
        {'_schemaVersion':4,'_accounts':[{'_user':{'_id':'u','_name':'あん','_iconRelativePath':''},
        '_characters':[{'_id':'c','_type':1,'_name':'Mia','_models':[{'_id':'m','_name':'Coat','_kelvoFileRelativePath':'m.kelvo',
        '_thumbnailRelativePath':'','_kelvoHubModelId':'hm','_needsKelvoHubUpload':false,
        '_lastKelvoHubUploadedApplicationVersion':'1.0','_kelvoHubPortraitThumbnailRelativePath':'',
        '_kelvoHubFullbodyThumbnailRelativePath':'','_saveState':2}],'_selectedModelIndex':0,'_thumbnailRelativePath':'',
        '_kelvoHubCharacterId':'hc','_isTemporary':true}],'_selectedCharacterIndex':0,
        '_editingModel':{'_id':'','_name':'','_kelvoFileRelativePath':'','_thumbnailRelativePath':'','_kelvoHubModelId':'',
        '_needsKelvoHubUpload':false,'_lastKelvoHubUploadedApplicationVersion':'','_kelvoHubPortraitThumbnailRelativePath':'',
        '_kelvoHubFullbodyThumbnailRelativePath':'','_saveState':0},
        '_colorCollection':{'_customColorItems':[{'_id':'k','_color':{'r':0.1,'g':0.33333334,'b':0,'a':1}}]},
        '_eyeColorSetCollection':{'_customColorItems':[],'_customColorSetItems':[{'_id':'e',
        '_leftEyeColor':{'r':1,'g':0,'b':0,'a':1},'_rightEyeColor':{'r':0,'g':0,'b':0.5,'a':1}}]},
        '_selectedQualityPresetIndex':3,'_world':{'_isTutorialCompleted':true,'_animationDataVersion':2,'_usedNewClips':['bow']},
        '_tutorial':{'_homeStudioActionButton':{'_isCompleted':true}}}],
        '_announcement':{'_articles':[{'_id':'n','_isUnread':true}]}}
        """.ReplaceLineEndings("").Replace('\'', '"');

    [Fact]
    public void A_file_is_written_back_as_it_was_read()
    {
        var account = Load(Sample).Accounts[0];
        // An editing model whose fields are all empty stands for none. It is read as null and must
        // be written back with the empty fields.
        Assert.Null(account.EditingModel);
        // 0.33333334 in Sample is the text of the float nearest to a third, so reading and writing
        // must not lose or add digits.
        Assert.Equal(new Color(0.1f, 1f / 3, 0), account.ColorCollection.CustomColorItems[0].Color);
        Assert.Equal(new Color(0, 0, 0.5f), account.EyeColorSetCollection.CustomColorSetItems[0].RightEyeColor);

        Store.SaveState(Store.AllState);

        // Bytes are compared, which also rules out a byte order mark, escaped Japanese letters and
        // a changed order of keys.
        Assert.Equal(System.Text.Encoding.UTF8.GetBytes(Sample), File.ReadAllBytes(At("appstate/state-2.json")));
    }

    /// <summary>
    /// Articles are kept from version 2 on, the tutorial hint from 3 and the used clips from 4.
    /// Sample has all these keys whatever version it claims, so the values must be dropped because
    /// of the number and not because a key is missing.
    /// </summary>
    [Theory]
    [InlineData(1, 0, false, 0)]
    [InlineData(2, 1, false, 0)]
    [InlineData(3, 1, true, 0)]
    [InlineData(4, 1, true, 1)]
    public void Older_versions_get_afresh_what_they_did_not_have(int version, int articles, bool hasSeenHint, int clips)
    {
        var migrated = Load(With("Version':4", $"Version':{version}"));
        Store.SaveState(migrated);
        // Reading the saved file again shows that the migrated state was stored as version 4, and
        // that a second start does not reset anything.
        Restart();

        var account = Store.AllState.Accounts[0];
        Assert.Equal((4u, articles), (Store.AllState.SchemaVersion, Store.AllState.Announcement.Articles.Length));
        Assert.Equal(hasSeenHint, account.Tutorial.HomeStudioActionButton.IsCompleted);
        Assert.Equal((clips, true), (account.World.UsedNewClips!.Length, account.World.IsTutorialCompleted));
        Assert.Equal("Coat", Store.GetModelWithId("m").Name);
    }

    [Fact]
    public void A_first_version_without_the_later_keys_loads()
    {
        // Cuts off the world, the tutorial and the announcement, then closes the account, the list
        // of accounts and the whole object. In version 1 these keys may be missing, while version
        // 4 without its clips is refused below.
        var state = Load(Sample[..Sample.IndexOf(",\"_world\"")].Replace("Version\":4", "Version\":1") + "}]}");

        Assert.False(state.Accounts[0].Tutorial.HomeStudioActionButton.IsCompleted);
        Assert.Empty(state.Accounts[0].World.UsedNewClips!);
        Assert.Empty(state.Announcement.Articles);
    }

    /// <summary>
    /// Each row breaks one rule. Renaming a key to x is the same as leaving it out, and the numbers
    /// lie just outside their range, such as quality 4 where Sample has a valid 3.
    /// </summary>
    [Theory]
    [InlineData("Version':4", "Version':0", "SchemaVersion is less than 1")]
    [InlineData("Version':4", "Version':5", "SchemaVersion is greater than the known latest one")]
    [InlineData("'m.kelvo'", "''", "No kelvo file for model (name = Coat, modelId = m)")]
    [InlineData("'_accounts'", "'x'", "accounts")]
    [InlineData("'_iconRelativePath'", "'x'", "icon")]
    [InlineData("CharacterIndex':0", "CharacterIndex':-1", "Character -1 of 1")]
    [InlineData("ModelIndex':0", "ModelIndex':1", "model 1 of 1")]
    [InlineData("'_type':1", "'_type':2", "type")]
    [InlineData("'_saveState':2", "'_saveState':3", "save state")]
    [InlineData("PresetIndex':3", "PresetIndex':4", "quality")]
    [InlineData("'r':0.1", "'r':1.0001", "0 to 1")]
    [InlineData("'b':0.5", "'b':'NaN'", "0 to 1")]
    [InlineData("'_usedNewClips'", "'x'", "clips")]
    [InlineData("'_id':'n'", "'_id':''", "article")]
    public void Verification_says_what_is_wrong(string good, string bad, string message) =>
        Assert.Contains(message, Assert.Throws<InvalidDataException>(Json.Read<All>(With(good, bad)).Verify).Message);

    [Fact]
    public void The_models_give_back_the_records_they_were_made_from_and_share_no_list_with_them()
    {
        var account = Load(Sample).Accounts[0];
        var world = WorldCommonModel.CreateWithPersistencyState(account.World);
        var written = world.ToPersistencyState();
        // Added after the record was written. If a list were shared, the wave would show up in the
        // written record or in the loaded one.
        world.usedNewClips.Add("wave");

        Assert.Equal(Json.Write(account.World), Json.Write(written));
        Assert.Equal(["bow"], written.UsedNewClips!);
        Assert.Equal(
            Json.Write(account.Characters[0]).Replace("m.kelvo", ""),
            Json.Write(CharacterModel.CreateWithPersistencyState(Store, account.Characters[0]).ToPersistencyState()));
    }

    /// <summary>
    /// Both patterns use single quotes like the source of Sample, and every match is replaced. A
    /// pattern without a match gives Sample unchanged.
    /// </summary>
    private static string With(string good, string bad) => Sample.Replace(good.Replace('\'', '"'), bad.Replace('\'', '"'));

    private All Load(string text)
    {
        // Sample names this file relative to the data folder. It may be empty, but without it the
        // model would have no file at the start.
        File.WriteAllText(At("m.kelvo"), "");
        File.WriteAllText(At("appstate/state-1.json"), text);
        Restart();
        Assert.Empty(Host.Errors);
        return Store.AllState;
    }
}
