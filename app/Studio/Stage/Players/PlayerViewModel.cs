using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.Player;

namespace Kelvo.Main.Studio.Player;

/// <summary>A model on the stage, with what is known of its origin.</summary>
public sealed class PlayerModel(SceneObject vrmObject)
{
    public readonly SceneObject vrmObject = vrmObject;
    public readonly ModelInfo? modelInfo = vrmObject.GetComponent<ModelInfo>();
}

/// <summary>A model's entry in the list of those on the stage. It owns its thumbnail.</summary>
public sealed class PlayerViewModel : ViewModel
{
    private readonly StageViewModel stage;

    public PlayerViewModel(Resources resources, PlayerModel model, StageViewModel stage) : base(resources)
    {
        this.stage = stage;
        VrmObject = model.vrmObject;
        Name = model.modelInfo?.Name;
        model.modelInfo?.LoadThumbnailImage(TakeThumbnail);
    }

    /// <summary>The entry's key, which stays when the model has been destroyed.</summary>
    public SceneObject VrmObject { get; set => Set(ref field, value); }

    public Texture2D? ThumbnailImage { get => field.OrNull(); set => Set(ref field, value); }

    public string? Name { get; set => Set(ref field, value); }

    /// <summary>Whether the user controls this model. Setting it asks the stage to hand the control over.</summary>
    public bool IsSelected
    {
        get;
        set
        {
            if (!VrmObject.IsAlive)
                return;

            field = value;
            if (value)
                stage.SelectModel(VrmObject);

            IsInteractable = !value;
            Announce(nameof(IsSelected), nameof(ShowCloseButton));
        }
    }

    public bool IsInteractable { get; set => Set(ref field, value); } = true;

    public bool ShowCloseButton => !IsSelected;

    public void DeleteModel() => stage.DeleteModel(VrmObject);

    public void DestroyThumbnailImage() => ThumbnailImage?.Destroy();

    private void TakeThumbnail(Texture2D? thumbnail)
    {
        if (!VrmObject.IsAlive)
            thumbnail?.Destroy();
        else if (thumbnail is not null)
            ThumbnailImage = thumbnail;
    }
}
