namespace Kelvo.Main.View;

/// <summary>What is seen from the start until the first screen has been chosen.</summary>
public sealed class SplashTransform : SkyScreen
{
    public SplashTransform() => Build(new Element
    {
        [FrameProperty] = Bind(main => main.SafeArea),
        Children =
        {
            new Element
            {
                Name = "Logo", X = Fill(), Y = Fixed(0, pivot: 0.85f),
                Children = { new ContentSizeFitter { Vertical = ContentFit.Preferred }, new Icon(Glyphs.Logo, 84, White) },
            },
            LoadingIndicatorTransform.InCorner(White),
        },
    });
}
