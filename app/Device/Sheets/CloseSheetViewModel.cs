using Kelvo.Desktop;

namespace Kelvo.Sheets;

/// <summary>Asks whether the program is to end although an edit has changes.</summary>
public sealed class CloseSheetViewModel(Resources resources) : SheetViewModel(resources)
{
    public override string Title => Messages.Main.View.MainTransform.CancelDialog.Title;
    public override string Description => Messages.Main.View.MainTransform.CancelDialog.Description;
    public override string ConfirmationText => Messages.Main.View.MainTransform.CancelDialog.ConfirmationText;

    public override void Confirm() => Device.Current.Quit();
}
