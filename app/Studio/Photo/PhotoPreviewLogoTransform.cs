using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.Main.View.Studio.Stage.PhotoPreviewLogoTransform>;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>Shows the selected logo over the photo that it fills, just where the shader will stamp it into the file.</summary>
public sealed class PhotoPreviewLogoTransform : Page<MainViewModel>
{
    public static readonly BindableProperty<float> FrameWidthProperty = Declare(nameof(FrameWidth), 0f, logo => logo.Update());

    private readonly Element square;
    private float shorterSide;

    public PhotoPreviewLogoTransform()
    {
        X = Fill();
        Y = Fill();
        var image = new Image
        {
            PreserveAspect = true, [Image.SpriteProperty] = Bind(main => main.Studio.Stage.Photo.SelectedLogoSprite),
        };

        // A picture that keeps its shape moves towards its element's pivot, and the square's is a corner.
        square = new Element { Name = "Stamp", Children = { new Element { X = Fill(), Y = Fill(), Children = { image } } } };
        Build(new DimensionChangeEventEmitterNode { OnDimensionChange = { OnDimensionChange } }, square);
        Update();
    }

    /// <summary>The photo's frame, from 0 to 1.</summary>
    public float FrameWidth { get => GetValue(FrameWidthProperty); set => SetValue(FrameWidthProperty, value); }

    private void OnDimensionChange(UIRect photo)
    {
        shorterSide = MathF.Min(photo.Size.X, photo.Size.Y);
        Update();
    }

    private void Update()
    {
        var size = 0.25f * shorterSide;
        var inset = 0.125f * size + shorterSide * (FrameWidth * 0.1f);
        square.X = Fixed(size, anchor: 1, position: -inset, pivot: 1);
        square.Y = Fixed(size, anchor: 0, position: inset, pivot: 0);
    }
}
