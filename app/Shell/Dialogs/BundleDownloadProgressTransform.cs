/*
 * Lays out a description above a thin progress bar, both bound to the view model, so the card
 * follows BundleDownloadProgress.Progress without code of its own. It has no button, and
 * OnCloseOverlay ignores attempts to dismiss it.
 */
namespace Kelvo.Main.View;

/// <summary>The card that shows how far the download has come.</summary>
public sealed class BundleDownloadProgressTransform : DialogTransform
{
    public BundleDownloadProgressTransform() => Build(DialogParts.Column(
        top: 12, bottom: 12, spacing: 7,
        DialogParts.Paragraph(
            Bind<MainViewModel>(main => main.Messages.Main.View.BundleDownloadProgressTransform.Description), 7),
        new ProgressBarTransform
        {
            Name = "Progress", Children = { new LayoutElement { PreferredHeight = 2 } },
            [ProgressBarTransform.ProgressProperty] = Bind<MainViewModel>(main => main.BundleDownloadProgress.Progress),
        }));
}
