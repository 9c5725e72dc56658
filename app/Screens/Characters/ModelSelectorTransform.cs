using Kelvo.Main.Character.Model.View;

namespace Kelvo.Main.View;

/// <summary>The models of the selected character. While a new one is being made, nothing here can be used.</summary>
public sealed class ModelSelectorTransform : CarouselScreen
{
    public ModelSelectorTransform()
    {
        BuildCarousel(
            [
                Caption(Bind(main => main.SelectedCharacter!.Name)),
                Headline(Bind(main => main.SelectedCharacter!.SelectedModel!.Name)),
            ],
            Pager<ModelTransform>(
                Bind(main => main.SelectedCharacter!.Models), Bind(main => main.SelectedCharacter!.SelectedModelIndex),
                ModelTransform.Size),
            canDelete: Bind(main => main.SelectedCharacter!.HasMultipleModels));
        Build(new LoadingCoverTransform(Bind(main => main.IsLoadingNewModel), Color.Clear));
    }

    protected override void OnClickPrev() => UnlessLoading(Model.PopMode);

    protected override void OnClickDelete() => UnlessLoading(() => Model.ActiveOverlay = Overlay.DeleteModelConfirmation);

    protected override void OnClickRename() => UnlessLoading(() => Model.ActiveOverlay = Overlay.ModelRenaming);

    protected override void OnClickAdd() => UnlessLoading(Model.AddModelToCurrentCharacter);

    /// <summary>The cover stops the pointer, but not the keyboard.</summary>
    private void UnlessLoading(Action action)
    {
        if (!Model.IsLoadingNewModel)
            action();
    }
}
