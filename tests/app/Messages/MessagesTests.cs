/*
 * Checks how texts are chosen by language code, how they survive the table's quoting, and how
 * startup derives language and formats from the user's culture. Language code and cultures are
 * process or thread state, so each test starts by saving the cultures and ends in Dispose, which
 * puts them back and returns the texts to English.
 */
using System.Globalization;
using Kelvo.Engine.Hosting;

namespace Kelvo.Tests;

public sealed class MessagesTests : IDisposable
{
    private readonly TestHost host = new();
    /// <summary>
    /// xUnit builds a new instance for every case, so this holds the cultures from just before that
    /// case.
    /// </summary>
    private readonly (CultureInfo, CultureInfo, CultureInfo?, CultureInfo?) cultures = Cultures;

    private static (CultureInfo, CultureInfo, CultureInfo?, CultureInfo?) Cultures
    {
        // The getter and the setter must list the four cultures in the same order. The last two
        // are null until someone sets a default.
        get => (CultureInfo.CurrentCulture, CultureInfo.CurrentUICulture,
            CultureInfo.DefaultThreadCurrentCulture, CultureInfo.DefaultThreadCurrentUICulture);
        set => (CultureInfo.CurrentCulture, CultureInfo.CurrentUICulture,
            CultureInfo.DefaultThreadCurrentCulture, CultureInfo.DefaultThreadCurrentUICulture) = value;
    }

    public void Dispose()
    {
        Cultures = cultures;
        Texts.CurrentCrowdinLanguageCode = "en";
        host.Dispose();
    }

    /// <summary>
    /// Codes match exactly: ja-JP is not cut down to ja but gives English, with nothing logged. A
    /// null code gives English too, and leaves two errors.
    /// </summary>
    [Theory]
    [InlineData("ja", "キャンセル", "<b>フィルターを使う</b>\r\nフ", 0)]
    [InlineData("en", "Cancel", "<b>Use filters</b>\r\n Press", 0)]
    [InlineData("ja-JP", "Cancel", "<b>Use filters</b>", 0)]
    [InlineData(null, "Cancel", "<b>Use filters</b>", 2)]
    public void The_code_chooses_the_language_and_only_a_missing_one_is_logged(
        string? code, string cancel, string page, int errors)
    {
        var viewModel = new PlainViewModel();
        Texts.CurrentCrowdinLanguageCode = code;

        Assert.Equal(cancel, viewModel.Messages.Common.Cancel);
        Assert.StartsWith(page, Texts.CurrentDictionary["Studio.World.Tutorial.DialogData.ArdelMain_3.Message"]);
        Assert.Equal(errors, host.Errors.Count);
    }

    [Fact]
    public void Texts_come_out_of_the_table_with_their_quotes_commas_blanks_and_escapes()
    {
        var main = Texts.Fallback.Main.View.MainTransform;
        var drawer = Texts.All["ja"].Main.View.Studio.Stage.ModelsDrawerTransform;

        Assert.StartsWith("In order to use \"Shoot Together\" mode, everyone", main.UpdateApplicationConfirmation.Description);
        Assert.Equal("You will log out of Kelvo. \r\n Proceed?", main.LogoutConfirmation.Description);
        Assert.Equal(("\uE033", ""), (drawer.HasNoHeartedModelsHeartFirstLineWide, drawer.HasNoHeartedModelsHeartSecondLineWide));
        // The invariant culture keeps the decimal point, so 1.5 does not become 1,5 on some
        // machines.
        Assert.EndsWith(
            "(1.5 MB)", string.Format(CultureInfo.InvariantCulture, main.BundleDownloadConfirmation.Description, 1.5, "MB"));
    }

    /// <summary>
    /// The text code is shortened to ja while the formats keep the full ja-JP. German has no texts
    /// here, so formats turn to en-US along with the language. The empty name is the invariant
    /// culture and ends the same way.
    /// </summary>
    [Theory]
    [InlineData("ja-JP", "ja", "ja-JP")]
    [InlineData("de-DE", "en", "en-US")]
    [InlineData("", "en", "en-US")]
    public void The_program_speaks_the_users_language_if_it_can_and_formats_to_match(string user, string code, string culture)
    {
        CultureInfo.CurrentUICulture = new CultureInfo(user);
        Initializer.Initialize();

        Assert.Equal(code, Texts.CurrentCrowdinLanguageCode);
        Assert.Equal((culture, culture), (CultureInfo.CurrentCulture.Name, CultureInfo.DefaultThreadCurrentUICulture?.Name));
    }

    private sealed class PlainViewModel() : ViewModel(new Resources());
}
