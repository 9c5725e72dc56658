/*
 * Shows the captured texture through bindings to the stage's photo, inside a margin on all four
 * sides. The picture and its logo share one element fitted to the photo's ratio, so the logo is
 * laid out against the photo and not the page around it.
 */
namespace Kelvo.Main.View.Studio.Stage;

/// <summary>The photo that was taken, with its logo, whole and as large as its parent allows.</summary>
public sealed class CapturedPhotoTransform : Page<MainViewModel>
{
    public CapturedPhotoTransform(float margin)
    {
        X = Fill(margin, -margin);
        Y = Fill(margin, -margin);
        // A child of its own, because the fitter resizes the element it sits on and the page must
        // keep its margins.
        Build(new Element
        {
            Name = "Photo",
            Children =
            {
                new AspectRatioFitter
                {
                    // A ratio of 2 in a space of 100 by 100 gives 100 by 50.
                    Mode = AspectFit.InsideParent,
                    [AspectRatioFitter.RatioProperty] = Bind(main => main.Studio.Stage.Photo.CapturedRTAspectRatio),
                },
                new RawImage
                {
                    [RawImage.TextureProperty] = Bind(main => main.Studio.Stage.Photo.CapturedRT),
                    [RawImage.MaterialProperty] = Bind(main => main.Resources.ShrinkMaterial),
                },
                new PhotoPreviewLogoTransform
                {
                    [IsActiveProperty] = Bind(main => main.Studio.Stage.Photo.SelectedLogoIsNotNull),
                    [PhotoPreviewLogoTransform.FrameWidthProperty] =
                        Bind(main => main.Studio.Stage.Photo.FramePostProcessParameter!.Parameter),
                },
            },
        });
    }
}
