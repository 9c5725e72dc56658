/*
 * Lays out one tile and binds it to its EmotionViewModel: the preview picture fills a rounded 29
 * by 39 foreground, and a small dot shows while IsNewClip is true. A click only calls Play on the
 * view model, which clears the mark and announces the change, so the dot goes out through its
 * binding.
 */
namespace Kelvo.Main.Studio.Emotion.View;

/// <summary>The tile of an emote or a pose; a click plays it. Its list gives it its size.</summary>
public sealed class EmotionTransform : AnimatedButtonTransform
{
    /// <summary>
    /// Half of MarkSize, 1.5, is the dot's corner radius, which turns the square of 3 into a
    /// circle.
    /// </summary>
    private const float MarkSize = 3, MarkInset = 6;

    public EmotionTransform()
    {
        Name = "Emotion";
        this[RuntimeAnimatorControllerProperty] =
            Bind<ViewModel>(model => model.Resources.DefaultButtonRuntimeAnimatorController);
        // The context is read at the click, so the tile plays the clip it is bound to by then.
        OnClick.Add(() => ContextAs<EmotionViewModel>().Play());
        Build(
            new CornerRadius { Radius = 6 },
            new Element
            {
                Name = "Foreground", X = Fixed(29), Y = Fixed(39),
                Children =
                {
                    new CornerRadius { Radius = 4 },
                    new Mask(),
                    new Element
                    {
                        X = Fill(), Y = Fill(),
                        Children = { new RawImage { [RawImage.TextureProperty] = Bind<EmotionViewModel>(tile => tile.Preview) } },
                    },
                },
            },
            new Element
            {
                Name = "NewMark",
                X = Fixed(MarkSize, anchor: 0, position: MarkInset), Y = Fixed(MarkSize, anchor: 1, position: -MarkInset),
                [IsActiveProperty] = Bind<EmotionViewModel>(tile => tile.IsNewClip),
                Children = { new CornerRadius { Color = Assertive, Radius = MarkSize / 2 } },
            });
    }
}
