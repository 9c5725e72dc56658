/*
 * Checks how the terms of a licence are put into words and colours by the two kinds of sample, the
 * Canvas panel's model and the MVC renderer. A case sets one field of an otherwise empty licence
 * by its name, then reads the same row from both. It needs neither scene nor services, so the
 * class does not derive from SampleTest.
 */
using KelvoSDK.Example;
using KelvoSDK.Examples.CharacterModelExample;
using KelvoSDK.Examples.Core;

namespace KelvoSDK.Samples.Tests;

public sealed class LicenseTests
{
    private const string Green = "#B1CC29", Grey = "#ADADAD", Dark = "#5C5C5C";

    /// <summary>
    /// Row is the place of the term in both panels, counted from 0. The value is compared by exact
    /// case: allow gives OK, Allow gives NG.
    /// </summary>
    [Theory]
    [InlineData("characterization_allowed_user", "everyone", 0, "OK", "YES", Green)]
    [InlineData("characterization_allowed_user", "allow", 0, "NG", "NO", Grey)]
    [InlineData("violent_expression", "allow", 1, "OK", "YES", Green)]
    [InlineData("sexual_expression", "default", 2, "未設定", "DEFAULT", Grey)]
    [InlineData("corporate_commercial_use", "allow", 3, "OK", "YES", Green)]
    [InlineData("personal_commercial_use", "profit", 4, "OK", "YES - For-profit use (donations)", Green, "profit")]
    [InlineData("personal_commercial_use", "nonprofit", 4, "OK", "YES - Individual non-profit use", Green, "non-profit")]
    [InlineData("personal_commercial_use", "default", 4, "未設定", "DEFAULT", Grey, "non-profit")]
    [InlineData("personal_commercial_use", "disallow", 4, "NG", "NO", Grey)]
    [InlineData("modification", "allow", 5, "OK", "YES", Green)]
    [InlineData("modification", "Allow", 5, "NG", "NO", Grey)]
    [InlineData("redistribution", "allow", 6, "OK", "YES", Green)]
    [InlineData("credit", "necessary", 7, "必要", "Necessary", "#FD3737", "", "#FF2B00")]
    [InlineData("credit", null, 7, "不要", "Unnecessary", Dark)]
    public void A_term_gets_its_verdict_in_both_kinds_of_panel(
        string term, string? value, int row, string canvasWord, string mvcWord, string color, string marker = "",
        string? mvcColor = null)
    {
        // SetValue writes into the object it is given. A struct has to stay boxed until the field
        // is set, or only a copy would change.
        object boxed = new CharacterLicense();
        typeof(CharacterLicense).GetField(term)!.SetValue(boxed, value);
        var license = (CharacterLicense)boxed;

        // The labels are the row numbers, so the text also proves the order: modification with
        // allow reads 5, then OK in green.
        var canvas = new CharacterLicenseModel("0", "1", "2", "3", "4", "5", "6", "7");
        canvas.SetLicenseInfo(new CharacterModel { license = license });
        var personal = canvas.CanUsePersonalCommercialProperty;
        Assert.Equal($"{row}<b><color={color}>{canvasWord}</color></b>", canvas.Rows[row].Text.Get());
        // The two flags belong to personal use alone and must stay off for other terms. For the
        // value default the non-profit flag is on, though the verdict reads DEFAULT.
        Assert.Equal(marker == "profit", personal.CanUsePersonalCommercialProfitOk.Get());
        Assert.Equal(marker == "non-profit", personal.CanUsePersonalCommercialNonProfitOk.Get());

        // The language is static state, so it has to be set before the English verdict is read.
        Translator.ChangeTo(Translator.Locales.EN);
        var text = CharacterModelDetailRenderer.LicenseTypeText(CharacterModelDetailRenderer.Conditions(license)[row].Verdict);
        // The colours are the same in both panels except for a necessary credit, which passes its
        // own.
        Assert.Equal($"<b><color={mvcColor ?? color}>{mvcWord}</color></b>", text);
    }
}
