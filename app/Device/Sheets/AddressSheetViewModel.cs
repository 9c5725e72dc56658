using Kelvo.Engine.Hosting;

namespace Kelvo.Sheets;

/// <summary>Shows an address that no browser took, so that the user can carry it to one.</summary>
public sealed class AddressSheetViewModel(Resources resources, Uri page, bool withLoginSession) : SheetViewModel(resources)
{
    private const int LongestShown = 120;

    private bool isCopied;

    public override string Title => Messages.Device.Address.Title;
    public override string Description => Messages.Device.Address.Description;
    public override string ConfirmationText => isCopied ? Messages.Device.Address.Copied : Messages.Device.Address.Copy;
    public override string CancelText => Messages.Device.Address.Close;

    public string Address => page.AbsoluteUri is { Length: > LongestShown } text ? text[..LongestShown] + "…" : page.AbsoluteUri;

    /// <summary>A ticket lasts only a minute and is never shown, so each copy gets a new one.</summary>
    public override void Confirm()
    {
        if (withLoginSession)
            LoginSession.AddTicket(page, Copy);
        else
            Copy(page);
    }

    private void Copy(Uri address)
    {
        Clipboard.Text = address.AbsoluteUri;
        isCopied = true;
        OnPropertyChanged(nameof(ConfirmationText));
    }
}
