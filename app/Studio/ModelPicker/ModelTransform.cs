namespace Kelvo.Main.Studio.Model.View;

/// <summary>One cell of the model picker: the model's portrait in a circle.</summary>
public sealed class ModelTransform : Page<ModelViewModel>
{
    public const float Size = 30;

    public ModelTransform() => Build(
    [
        new LayoutElement { PreferredWidth = Size, PreferredHeight = Size },
        new Element
        {
            X = Fill(2, -2), Y = Fill(2, -2),
            Children =
            {
                new CornerRadius { Radius = Size / 2, Color = Gray10 },
                new Mask(),
                new Element
                {
                    Name = "Portrait", X = Fill(), Y = Fill(),
                    [IsActiveProperty] = Bind(entry => entry.HasThumbnailImage),
                    Children = { new RawImage { [RawImage.TextureProperty] = Bind(entry => entry.ThumbnailImage) } },
                },
            },
        },
        .. PointerShade.Over(new Button { OnClick = { OnClick } }, Size / 2),
    ]);

    /// <summary>Raised when the model has been chosen, which for another user's is after the terms were accepted.</summary>
    public event Action<ModelModel>? OnSelectModel;

    public void OnClick() => Model.SelectModel(OnSelectModel);
}
