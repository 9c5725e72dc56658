/*
 * Checks how a licence turns into the rows of the terms of use. Each test fills a licence with
 * chosen settings, builds the view model from it with the page's resources, and reads the rows by
 * position. One test covers the wording and type of each kind of row, the other which setting
 * feeds which row.
 */
using Kelvo.Main.Studio.Model;
using KelvoSDK;

namespace Kelvo.Tests;

public sealed class TermsOfUseTests : PageTest
{
    /// <summary>
    /// "Allow" gives the same rows as null: settings are matched by exact case, and an unknown one
    /// reads as NO, NO, YES - Non-profit and Optional.
    /// </summary>
    [Theory]
    [InlineData("default", "Undefined|Undefined|Undefined|Undefined", "Default|Default|Default|Default")]
    [InlineData("everyone", "YES|NO|YES - Non-profit|Optional", "Approval|Disapproval|Approval|Default")]
    [InlineData("allow", "NO|YES|YES - Non-profit|Optional", "Disapproval|Approval|Approval|Default")]
    [InlineData("disallow", "NO|NO|NO|Optional", "Disapproval|Disapproval|Disapproval|Default")]
    [InlineData("profit", "NO|NO|YES - For-profit|Optional", "Disapproval|Disapproval|Approval|Default")]
    [InlineData("necessary", "NO|NO|YES - Non-profit|Required", "Disapproval|Disapproval|Approval|Important")]
    [InlineData("Allow", "NO|NO|YES - Non-profit|Optional", "Disapproval|Disapproval|Approval|Default")]
    [InlineData(null, "NO|NO|YES - Non-profit|Optional", "Disapproval|Disapproval|Approval|Default")]
    public void Each_kind_of_row_reads_a_setting_in_its_own_way(string? setting, string values, string types)
    {
        var items = Terms(new CharacterLicense
        {
            characterization_allowed_user = setting, violent_expression = setting, personal_commercial_use = setting,
            credit = setting,
        }).Items;
        // Picks the rows fed by the four fields set above, in the order in which the expected
        // values are written.
        TermsOfUseItemViewModel[] rows = [items[0], items[1], items[4], items[7]];
        Assert.Equal(values.Split('|'), rows.Select(row => row.License));
        Assert.Equal(types.Split('|'), rows.Select(row => $"{row.Type}"));
    }

    [Theory]
    [InlineData("characterization_allowed_user", 0, "Avatar use")]
    [InlineData("violent_expression", 1, "Violence")]
    [InlineData("sexual_expression", 2, "Sexual acts")]
    [InlineData("corporate_commercial_use", 3, "Commercial use by corporates")]
    [InlineData("personal_commercial_use", 4, "Commercial use by individuals")]
    [InlineData("modification", 5, "Alterations")]
    [InlineData("redistribution", 6, "Redistribution")]
    [InlineData("credit", 7, "Credits")]
    public void Each_condition_has_its_own_row(string condition, int index, string label)
    {
        // Kept boxed, because reflection would otherwise set the field on a temporary copy of the
        // struct.
        object license = default(CharacterLicense);
        typeof(CharacterLicense).GetField(condition)!.SetValue(license, "default");
        // The other fields stay null, which never reads as "Undefined", so exactly one such row
        // shows where the setting went.
        var row = Assert.Single(Terms((CharacterLicense)license).Items.Index(), row => row.Item.License == "Undefined");
        Assert.Equal((index, label), (row.Index, row.Item.Terms));
    }

    private TermsOfUseViewModel Terms(CharacterLicense license) => new(Model.Resources, license, null, null, null);
}
