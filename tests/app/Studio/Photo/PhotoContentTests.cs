/*
 * Loads the filters and the logos by address in the started program and checks a few known entries
 * of each.
 */
using Kelvo.Engine.Files;
using Kelvo.Main.Studio.Logo;
using Kelvo.Studio.PostProcessing;

namespace Kelvo.Tests;

public sealed class PhotoContentTests : ProgramTest
{
    [Fact]
    public void The_program_gets_filters_and_logos_by_their_addresses()
    {
        StartAtHome();
        var filters = AddressLoader.LoadAsset<FilterList>(FilterList.Address);
        var logos = AddressLoader.LoadAsset<LogoModelList>(LogoModelList.Address);
        // Both loads run over several frames; waiting until neither is in progress also ends on a
        // failure, which the checks of Result then show.
        Host.StepUntil(() => filters.Status != LoadStatus.InProgress && logos.Status != LoadStatus.InProgress);

        Assert.Equal("Soft film", filters.Result!.Filters[1].Name);
        Assert.Equal(1024, filters.Result.Filters[1].Get<LUT>()!.lutTexture.Value!.Width);
        Assert.Equal(3, logos.Result!.Logos.Length);
    }
}
