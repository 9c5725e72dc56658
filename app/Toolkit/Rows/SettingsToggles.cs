using static Kelvo.View.ListRows;

namespace Kelvo.Main.View;

/// <summary>A row that shows whether something is on.</summary>
public abstract class SettingsFlagRowTransform : SettingsRowTransform
{
    public static readonly BindableProperty<bool> IsOnProperty =
        PropertiesOf<SettingsFlagRowTransform>.Declare<bool>(nameof(IsOn), mode: BindingMode.TwoWay);

    public bool IsOn { get => GetValue(IsOnProperty); set => SetValue(IsOnProperty, value); }
}

/// <summary>A row that a click checks and unchecks.</summary>
public sealed class SettingsToggleTransform : SettingsFlagRowTransform
{
    public SettingsToggleTransform() => Build(
    [
        .. Ruled(LabelCell(), Check(Bind(this, row => row.IsOn))),
        .. PointerShade.Over(new Toggle { [Toggle.IsOnProperty] = Bind(this, row => row.IsOn) }, radius: 0),
    ]);
}

/// <summary>A row with a switch. A click only raises <see cref="OnClick"/>: whoever hears it decides.</summary>
public sealed class SettingsSlideToggleTransform : SettingsFlagRowTransform
{
    public SettingsSlideToggleTransform()
    {
        var on = Track("On", OrvaneBlue, knobAt: 1);
        on[IsActiveProperty] = Bind(this, row => row.IsOn);
        var size = new LayoutElement { MinWidth = 12, PreferredWidth = 12, PreferredHeight = 7 };
        var slide = new Element { Children = { size, Track("Off", Gray40, knobAt: 0), on } };
        Build([.. Ruled(LabelCell(), slide), .. Pressable(OnClick.Invoke)]);
    }

    public Signal OnClick { get; } = new();

    private static Element Track(string name, Color color, float knobAt) => new()
    {
        Name = name, X = Fill(), Y = Fill(),
        Children =
        {
            new CornerRadius { Color = color, Radius = 3.5f },
            new Element
            {
                X = Fixed(5, anchor: knobAt, position: 1 - 2 * knobAt, pivot: knobAt), Y = Fixed(5),
                Children = { new CornerRadius { Radius = 2.5f } },
            },
        },
    };
}
