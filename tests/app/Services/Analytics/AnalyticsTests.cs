/*
 * Checks the analytics calls and the start-up of the cloud services against a recording device.
 * TestHost runs the queued work whenever a test calls Step, so nothing reaches the device before
 * that. The static analytics utility takes calls both before and after Initialize, and the
 * recorded entries show which of them survived.
 */
using Kelvo.Desktop;
using Kelvo.Engine.Hosting;
using Kelvo.Main;
using Kelvo.Util;

namespace Kelvo.Tests;

public sealed class AnalyticsTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly RecordingDevice device = RecordingDevice.Install();

    public void Dispose() => host.Dispose();

    [Fact]
    public void Before_the_start_a_click_is_lost_but_a_screen_and_a_link_wait()
    {
        AnalyticsUtil.LogClickEvent("welcome_start", "Welcome", "OnClickStart");
        AnalyticsUtil.SetCurrentMode(Mode.Welcome);
        AnalyticsUtil.LogOpenDeepLink("kelvo://a");
        AnalyticsUtil.Initialize(MainThread.Context!);
        AnalyticsUtil.SetOrvaneUserId("");
        // By now Initialize has run, yet the device is still empty: delivery happens in the next
        // Step, in the order of the calls.
        AnalyticsUtil.LogLoginFailEvent(
            MainModel.AuthorizeType.AuthorizeWithExistAccount, AnalyticsUtil.LoginFailStep.PrepareUser, null, null);
        Assert.Empty(device.Analytics);
        host.Step();

        Assert.Equal(
            [
                "Event view screen_name=Welcome item_id=", "Screen Welcome", "Event deeplink_open url=kelvo://a",
                "Event login_fail auth_type=AuthorizeWithExistAccount step=PrepareUser reason= login_browser_name=null",
            ],
            device.Analytics.Select(entry => entry.ToString()));
        Assert.Equal(2, host.Errors.Count);
    }

    [Theory]
    [InlineData(true, 2, 0)]
    [InlineData(false, 0, 1)]
    public void Handlers_added_before_or_after_the_check_run_only_if_it_succeeds(bool works, int expectedRuns, int errors)
    {
        device.HasAnalytics = works;
        var runs = 0;
        using var services = new CloudServicesInitializer();
        // The first handler is added before the check has run and the second after it, as each
        // round ends with a Step. A working device gives 2 runs, a failing one no runs and a
        // single error.
        for (var i = 0; i < 2; i++)
        {
            services.AddInitializationSucceededHandler(() => runs++);
            host.Step();
        }

        Assert.Equal((expectedRuns, errors), (runs, host.Errors.Count));
        // The first instance is still undisposed here, and a second one beside it is refused.
        Assert.Throws<InvalidOperationException>(() => new CloudServicesInitializer());
    }
}
