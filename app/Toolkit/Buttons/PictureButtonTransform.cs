namespace Kelvo.View;

/// <summary>A picture with round corners that can be pressed: a tile of a character, a model or a type.</summary>
public class PictureButtonTransform : AnimatedButtonTransform
{
    /// <param name="size">The room that the tile takes.</param>
    /// <param name="gap">What lies between the picture and the edge of that room.</param>
    public PictureButtonTransform(MarkupNode picture, Vector2 size, Vector2 gap, float radius)
    {
        this[RuntimeAnimatorControllerProperty] =
            Bind<ViewModel>(model => model.Resources.DefaultButtonRuntimeAnimatorController);
        var inner = size - 2 * gap;
        Build(
            new LayoutElement { MinWidth = size.X, MinHeight = size.Y, PreferredWidth = size.X, PreferredHeight = size.Y },
            new CornerRadius { Radius = radius + gap.X },
            new Element
            {
                Name = "Foreground", X = Fixed(inner.X), Y = Fixed(inner.Y),
                Children =
                {
                    new CornerRadius { Radius = radius },
                    new Mask(),
                    new Element { X = Fill(), Y = Fill(), Children = { picture } },

                    // The picture hides the ground, whose colour shows the pointer on other buttons.
                    new Element
                    {
                        Name = "Shade", X = Fill(), Y = Fill(), Children = { new Image { Color = new Color32(11, 37, 64, 0) } },
                    },
                },
            });
    }
}
