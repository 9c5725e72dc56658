using Kelvo.Engine.Drawing;
using Kelvo.Main.Studio.Stage;

namespace Kelvo.Main.Studio.Model;

/// <summary>One entry of the model picker. It owns the portrait that it has downloaded.</summary>
public sealed class ModelViewModel : ViewModel
{
    private readonly ModelModel model;
    private readonly StageViewModel stage;
    private bool isReleased;

    public ModelViewModel(ModelModel model, StageViewModel stage) : base(stage.Resources)
    {
        this.model = model;
        this.stage = stage;
        if (model.ModelInDevice is { } saved)
            ThumbnailImage = saved.Thumbnail;
        else
            model.LoadThumbnailImage(OnThumbnailLoaded);
    }

    public Texture2D? ThumbnailImage
    {
        get => field.OrNull();
        set
        {
            Set(ref field, value);
            OnPropertyChanged(nameof(HasThumbnailImage));
        }
    }

    public bool HasThumbnailImage => ThumbnailImage is not null;

    /// <summary>Hands the model on: the user's own at once, any other when its terms of use have been accepted.</summary>
    public void SelectModel(Action<ModelModel>? onSelectModel)
    {
        if (model.IsOwned)
            onSelectModel?.Invoke(model);
        else if (model.KelvoHubCharacterModel is { } record)
            stage.OpenTermsOfUseDialog(record.license, () => onSelectModel?.Invoke(model), null, null);
    }

    /// <summary>Destroys the downloaded portrait, also one that is still on its way.</summary>
    public void Release()
    {
        isReleased = true;
        if (model.ModelInDevice is null)
            ThumbnailImage?.Destroy();

        ThumbnailImage = null;
    }

    private void OnThumbnailLoaded(Texture2D? texture)
    {
        if (isReleased)
            texture?.Destroy();
        else if (texture is not null)
            ThumbnailImage = texture;
    }
}
