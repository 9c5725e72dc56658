using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.View.ProgressBarTransform>;

namespace Kelvo.View;

/// <summary>A thin line that is filled from the left.</summary>
public sealed class ProgressBarTransform : Element
{
    public static readonly BindableProperty<float> ProgressProperty = Declare<float>(nameof(Progress));

    public ProgressBarTransform() => Build(new Element
    {
        X = Fill(), Y = Fixed(2),
        Children =
        {
            new Image { Color = Blue00 },
            new Element
            {
                Name = "Bar", X = new FillLayout { [FillLayout.AnchorMaxProperty] = Bind(this, bar => bar.Progress) }, Y = Fill(),
                Children = { new Image { Color = OrvaneBlue } },
            },
        },
    });

    /// <summary>The share that is done, from 0 to 1.</summary>
    public float Progress { get => GetValue(ProgressProperty); set => SetValue(ProgressProperty, value); }
}
