namespace Kelvo.Main.Studio;

/// <summary>The one dialog of the stage screen that is open.</summary>
public enum Overlay
{
    None,
    Exit,
    Reconnect,
    CriticalError,
    Share,
    TermsOfUseConfirmation,
    UploadKelvoHubComplete,
}
