/*
 * Keeps the logo picker in step with the stage, which holds the chosen logo. SelectLogo passes a
 * choice on at once, while the picker is still open; confirming therefore only closes the picker,
 * and discarding selects the logo that OpenLogoSelection remembered.
 */
using System.Collections.Immutable;
using Kelvo.Main.Studio.Logo;
using Kelvo.Main.Studio.Stage.Logo;

namespace Kelvo.Main.Studio.Stage;

// The logo in the photo's corner, and the preview's picker for it.
public sealed partial class PhotoViewModel
{
    /// <summary>
    /// Null is a real value here: it means that no logo was chosen when the picker opened, and
    /// discarding then clears the logo.
    /// </summary>
    private LogoModel? logoBeforePicking;

    public ImmutableArray<LogoViewModel> Logos { get; private set => Set(ref field, value); } = [];

    public LogoModel? SelectedLogo => studioModel.stage?.selectedLogo;

    public Sprite? SelectedLogoSprite => SelectedLogo?.image;

    public bool SelectedLogoIsNotNull => SelectedLogo is not null;

    public bool IsSelectingLogo { get; private set => Set(ref field, value); }

    public bool IsNotSelectingLogo => !IsSelectingLogo;

    public void SelectLogo(LogoModel? logo)
    {
        studioModel.stage?.SelectLogo(logo);
        UpdateAppliedLogo();
        // The three properties read through to the stage, so they are announced after it has been
        // given the logo.
        AnnounceSelectedLogo();
    }

    public void ClearLogo() => SelectLogo(null);

    public void OpenLogoSelection()
    {
        logoBeforePicking = SelectedLogo;
        SetSelectingLogo(true);
    }

    public void ConfirmLogoSelection() => SetSelectingLogo(false);

    public void DiscardLogoSelection()
    {
        SelectLogo(logoBeforePicking);
        SetSelectingLogo(false);
    }

    public void UpdateAppliedLogo()
    {
        foreach (var logo in Logos)
            logo.UpdateIsApplied();
    }

    /// <summary>The choice is kept by the stage, so the preview may still show that of the stage before.</summary>
    private void UpdateLogos()
    {
        Logos = [.. studioModel.Logos.Select(logo => new LogoViewModel(this, logo))];
        AnnounceSelectedLogo();
    }

    private void AnnounceSelectedLogo() =>
        Announce(nameof(SelectedLogo), nameof(SelectedLogoSprite), nameof(SelectedLogoIsNotNull));

    private void SetSelectingLogo(bool isSelecting)
    {
        IsSelectingLogo = isSelecting;
        OnPropertyChanged(nameof(IsNotSelectingLogo));
    }
}
