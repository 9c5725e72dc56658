namespace Kelvo.View;

/// <summary>A dot that pulses while something is awaited.</summary>
public sealed class LoadingIndicatorTransform : Element
{
    private const float Diameter = 18;

    public LoadingIndicatorTransform(Color? color = null) => Build(
        new LayoutElement { MinWidth = Diameter, MinHeight = Diameter },
        new Element
        {
            Name = "Dot", X = Fixed(Diameter), Y = Fixed(Diameter),
            Children =
            {
                new AnimatorNode
                {
                    [AnimatorNode.ControllerProperty] =
                        Bind<ViewModel>(model => model.Resources.LoadingIndicatorRuntimeAnimatorController),
                },
                new CornerRadius { Color = color ?? Gray60, Radius = Diameter / 2 },
            },
        });

    /// <summary>An indicator in the lower right corner of a screen that can only be waited for.</summary>
    public static LoadingIndicatorTransform InCorner(Color color) => new(color)
    {
        X = Fixed(Diameter, anchor: 1, position: -7, pivot: 1), Y = Fixed(Diameter, anchor: 0, position: 11, pivot: 0),
    };
}
