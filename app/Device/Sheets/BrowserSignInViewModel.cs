/*
 * Opens the authorize page in the browser and keeps a sheet up until the redirect arrives or the
 * user cancels. Start listens first and then opens the page; the button opens it again.
 */
using Kelvo.Desktop;
using Kelvo.Engine.Hosting;
using Kelvo.Util;

namespace Kelvo.Sheets;

/// <summary>Waits while the user signs in to shared services in the browser. It owns <paramref name="redirect"/>.</summary>
public sealed class BrowserSignInViewModel(Resources resources, LoopbackRedirect redirect, SignInRequest request)
    : SheetViewModel(resources)
{
    public override string Title => Messages.Device.BrowserSignIn.Title;
    public override string Description => Messages.Device.BrowserSignIn.Description;
    public override string ConfirmationText => Messages.Device.BrowserSignIn.OpenAgain;

    public override void Confirm() => WebBrowser.OpenWithLoginSession(request.AuthorizeUrl);

    public override void Cancel()
    {
        Close();
        request.OnCancel();
    }

    public override void Close()
    {
        // Cancel, the redirect and a newer sheet of this kind all end here, so the listener is
        // released each time.
        redirect.Dispose();
        DeviceSheetsViewModel.Current?.Address?.Close();
        base.Close();
    }

    internal void Start()
    {
        // Expect comes before Confirm, so that the handler is in place when the browser can first
        // answer.
        redirect.Expect(request.AuthorizeUrl, address =>
        {
            Close();
            WindowHost.Current?.Raise();
            request.OnRedirect(address);
        });
        Confirm();
    }
}
