/*
 * Sends a typed or known name to the exchange and passes the redirect on to the request. Start
 * fetches the known names while the sheet is already usable. Confirm and the rows meet in SignIn,
 * which ends in Finish, closing the sheet, or in Fail, leaving it open with an error for another
 * try.
 */
using Kelvo.Desktop;

namespace Kelvo.Sheets;

/// <summary>Signs in to private services, under a name that is known here or under a new one.</summary>
public sealed class PrivateSignInViewModel(Resources resources, PrivateSignIn exchange, SignInRequest request)
    : SheetViewModel(resources)
{
    /// <summary>
    /// Set while the exchange works on a name. Only Fail clears it, because success closes the
    /// sheet.
    /// </summary>
    private bool isWaiting;

    public override string Title => Messages.Device.SignIn.Title;
    public override string Description => Messages.Device.SignIn.Description;
    public override string ConfirmationText => Messages.Device.SignIn.Confirm;
    public override bool CanConfirm => !isWaiting && !string.IsNullOrWhiteSpace(Name);

    public IReadOnlyList<KnownNameViewModel> KnownNames { get; private set; } = [];
    public bool HasKnownNames => KnownNames.Count > 0;
    public string Placeholder => HasKnownNames ? Messages.Device.SignIn.NewName : Messages.Device.SignIn.YourName;

    public string? Name
    {
        get;
        set
        {
            // A new text makes the last error stale. The field is set before CanConfirm is
            // announced, since CanConfirm reads it.
            Set(ref field, value);
            Error = "";
            OnPropertyChanged(nameof(CanConfirm));
        }
    } = "";

    public string Error
    {
        get;
        private set
        {
            Set(ref field, value);
            OnPropertyChanged(nameof(HasError));
        }
    } = "";

    public bool HasError => Error != "";

    public override void Confirm() => SignIn(Name ?? "");

    public override void Cancel()
    {
        Close();
        request.OnCancel();
    }

    /// <summary>Without the list one can still type a name, so its failure is only logged.</summary>
    internal void Start() => exchange.ListNames(names =>
    {
        // KnownNames does not announce itself, and HasKnownNames and Placeholder are derived from
        // it, so all three are announced after it is replaced.
        KnownNames = [.. names.Select(name => new KnownNameViewModel(this, name))];
        OnPropertyChanged(nameof(KnownNames));
        OnPropertyChanged(nameof(HasKnownNames));
        OnPropertyChanged(nameof(Placeholder));
    }, error => Log.Warning($"The known names could not be listed: {error.Message}"));

    internal void SignIn(string name)
    {
        // Rows do not look at CanConfirm, so this check is what stops a second request, or one
        // from a sheet that is fading out.
        if (isWaiting || !IsOpen)
            return;

        Error = "";
        SetWaiting(true);
        exchange.SignIn(request.AuthorizeUrl, name, Finish, Fail);
    }

    private void Finish(string redirect)
    {
        // A sheet cancelled during the exchange has already run OnCancel. Dropping the late
        // redirect keeps to one callback for each request.
        if (!IsOpen)
            return;

        Close();
        request.OnRedirect(redirect);
    }

    private void Fail(Exception error)
    {
        // A refused name is for the user to mend and is not logged; other errors are.
        if (error is not NameRefusedException)
            Log.Warning($"The sign-in failed: {error.Message}");

        SetWaiting(false);
        var texts = Messages.Device.SignIn;
        // Any error but a refusal gives null here and so falls to the general text.
        Error = (error as NameRefusedException)?.Fault switch
        {
            NameFault.Empty => texts.Empty,
            NameFault.TooLong => texts.TooLong,
            NameFault.Unprintable => texts.Unprintable,
            NameFault.Reserved => texts.Reserved,
            _ => texts.Failed,
        };
    }

    private void SetWaiting(bool value)
    {
        isWaiting = value;
        OnPropertyChanged(nameof(CanConfirm));
    }
}

/// <summary>A name that has signed in here before.</summary>
public sealed class KnownNameViewModel(PrivateSignInViewModel sheet, string name) : ViewModel(sheet.Resources)
{
    public string Name => name;

    public void SignIn() => sheet.SignIn(name);
}
