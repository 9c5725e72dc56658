/*
 * Lays out one parameter's button: a glyph, a dot for wide layouts, another for tall ones, and a
 * pointer area over them. A press stores the button's own model as the photo's
 * SelectedPostProcessParameter.
 */
namespace Kelvo.Main.Studio.Stage.PostProcessParameter.View;

/// <summary>The button that opens a parameter's slider. It has a dot while the parameter changes the picture.</summary>
public sealed class PostProcessParameterTransform : Page<PostProcessParameterViewModel>
{
    private const float Side = 21;

    public PostProcessParameterTransform()
    {
        this[NameProperty] = Bind(parameter => parameter.Label);
        Build(
        [
            new LayoutElement { PreferredWidth = Side, PreferredHeight = Side },
            new Icon("", 11, Gray60) { [Text.ContentProperty] = Bind(parameter => parameter.Icon) },
            Dot(Bind(parameter => parameter.Photo.Stage.Studio.Main.SafeAreaIsWide),
                x: Fixed(2, anchor: 1, position: -1, pivot: 1), y: Fixed(2)),
            Dot(Bind(parameter => parameter.Photo.Stage.Studio.Main.SafeAreaIsTall),
                x: Fixed(2), y: Fixed(2, anchor: 0, position: 1, pivot: 0)),
            .. PointerShade.Over(new Button { OnClick = { () => Model.Photo.SelectedPostProcessParameter = Model } }, radius: 4),
        ]);
    }

    /// <summary>
    /// Two conditions must both hold for a dot to show, so two elements are nested: the outer
    /// follows the layout, the inner follows whether the value differs from its default. On a tall
    /// layout with a default value, the outer one is active and still no dot is seen.
    /// </summary>
    private static Element Dot(Binding isThisLayout, AxisLayout x, AxisLayout y) => new()
    {
        X = x, Y = y, [IsActiveProperty] = isThisLayout,
        Children =
        {
            new Element
            {
                Name = "Dot", X = Fill(), Y = Fill(), [IsActiveProperty] = Bind(parameter => parameter.IsCustomValue),
                Children = { new CornerRadius { Color = OrvaneBlue, Radius = 1 } },
            },
        },
    };
}
