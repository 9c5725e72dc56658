/*
 * Signs in on the desktop against a locally started services host, once cancelled and once
 * completed, then opens an address as the signed-in user. The page, the sign-in and the services
 * share one connection, and the recording device holds the addresses that would go to a browser.
 * Callbacks arrive while the host steps, so the test steps until the second result is in.
 */
using Kelvo.Desktop;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Sheets;
using Kelvo.Util;
using KelvoSDK;
using KelvoSDK.OAuth;

namespace Kelvo.Tests;

public sealed class DesktopSignInTests : PageTest
{
    [Fact]
    public void After_a_cancelled_sign_in_the_next_one_stores_a_login_that_gets_tickets()
    {
        var formerRoot = Folders.Root;
        Folders.Root = Directory.CreateTempSubdirectory("kelvo-sign-in-").FullName;
        try
        {
            var device = RecordingDevice.Install();
            using var services = LocalServices.ServiceHost.Start(Folders.Cache);
            using var connection = new ServicesConnection(services.Address, services.Key);
            var sheets = new DeviceSheetsViewModel(Model.Resources, _ => { }, () => false);
            Show(new DeviceSheetsTransform { BindingContext = sheets });
            var signIn = new DesktopSignIn(connection);
            EnvironmentConfig.Use(() => connection.Origin);
            Authentication.Instance.Init(signIn.Configuration.AuthenticateMetaData);
            List<(bool, string)> results = [];

            signIn.Start((isSuccess, reason) => results.Add((isSuccess, reason)));
            Host.Step(20);
            Host.Press(Key.Escape);
            signIn.Start((isSuccess, reason) => results.Add((isSuccess, reason)));
            Host.Step(20);
            Host.Type("Ada");
            Host.Press(Key.Enter);
            Host.StepUntil(() => results.Count == 2);
            Assert.Equal([(false, AuthorizeFailReasons.CanceledLogin), (true, "")], results);

            WebBrowser.OpenWithLoginSession($"{connection.Origin}/news");
            Host.StepUntil(() => device.OpenedAddresses.Count > 0);
            Assert.Matches(@"/news\?ticket=.{16,}$", device.OpenedAddresses[0]);
        }
        finally
        {
            // The services are disposed on leaving the try block, before this runs. The folder
            // must go while Folders.Root still names it, since after the restore the same line
            // would delete the former root.
            Directory.Delete(Folders.Root, recursive: true);
            Folders.Root = formerRoot;
        }
    }
}
