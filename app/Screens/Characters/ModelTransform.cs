namespace Kelvo.Main.Character.Model.View;

/// <summary>A model's tile. A click selects the model, and a second one takes it to Home.</summary>
public sealed class ModelTransform : PictureButtonTransform
{
    public static readonly Vector2 Size = new(88, 116);

    public ModelTransform() : base(
        new RawImage { [RawImage.TextureProperty] = Bind<ModelViewModel>(model => model.Thumbnail) },
        Size, gap: new(2), radius: 4)
    {
        Name = "Model";
        OnClick.Add(Choose);
    }

    private void Choose()
    {
        var model = ContextAs<ModelViewModel>();
        var character = model.Character;
        if (character.Main.IsLoadingNewModel)
            return;

        if (character.SelectedModel == model)
            character.Main.OpenSelectedModel();
        else
            character.SelectedModel = model;
    }
}
