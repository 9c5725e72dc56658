/*
 * Links a logo to the photo's view model, which holds the selection; IsApplied is computed from
 * that, so UpdateIsApplied must announce changes.
 */
using Kelvo.Main.Studio.Logo;

namespace Kelvo.Main.Studio.Stage.Logo;

/// <summary>One logo of the preview's picker.</summary>
public sealed class LogoViewModel(PhotoViewModel photo, LogoModel model) : ViewModel(photo.Resources)
{
    public LogoModel Model { get; } = model;

    public Sprite Image => Model.image;

    public bool IsApplied => photo.SelectedLogo == Model;

    public void UpdateIsApplied() => OnPropertyChanged(nameof(IsApplied));

    public void Select() => photo.SelectLogo(Model);
}
