/*
 * Measures value controls inside a box of 100 by 100, where positions run from -50 to 50 around
 * the control's middle. InBox shows the control, input is simulated through Host, and SpanOf reads
 * where a named part lies after a step. Tests with a binding also watch Model.Amount or
 * Model.IsChecked, and Model.Writes tells how often the control wrote.
 */
namespace Kelvo.Tests;

/// <summary>Sliders, the progress bar, the loading indicator and the check box, each in a box of 100 by 100.</summary>
public sealed class ValueControlTests : PageTest
{
    /// <summary>
    /// A quarter of 0 to 1 ends at -50 + 25 = -25. When bidirectional, the fill runs between that
    /// point and the middle, hence -25 to 0. A value of 1.5 isn't clamped and reaches -50 + 150 =
    /// 100, and an empty range (2 to 2) gives an empty fill instead of a division by zero.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0.25f, false, -50, -25)]
    [InlineData(0, 1, 0.25f, true, -25, 0)]
    [InlineData(-1, 1, 1, true, 0, 50)]
    [InlineData(0, 1, 1.5f, false, -50, 100)]
    [InlineData(2, 2, 2, false, -50, -50)]
    public void A_parameter_is_filled_from_its_start_or_its_middle(
        float min, float max, float value, bool both, float from, float to)
    {
        var slider = InBox(new ParameterSliderTransform { Value = value, MinValue = min, MaxValue = max, Bidirectional = both });
        Assert.Equal((from, to), SpanOf(slider, "Fill", Axis.X));

        slider.Vertical = true;
        Assert.Equal((from, to), SpanOf(slider, "Fill", Axis.Y));
        Assert.Equal((new Vector2(10, 100), value), (slider.Body!.Size, slider.Value));
    }

    [Fact]
    public void A_parameter_is_written_only_by_dragging_its_knob()
    {
        // The knob's middle is at 15 / 60 of the width, so at -25, and the knob is 10 wide. The
        // writes are cleared so that the list holds only what the slider does.
        Model.Amount = 15;
        Model.Writes.Clear();
        var slider = InBox(new ParameterSliderTransform
        {
            [ParameterSliderTransform.ValueProperty] = Bind<SampleModel>(model => model.Amount), MaxValue = 60,
        });
        Assert.Equal((-30, -20), SpanOf(slider, "Knob", Axis.X));
        Host.Click(PointOf(slider, x: 40));
        Assert.Empty(Model.Writes);

        // The drag is relative: 50 units are half the width and add 30 to 15, which gives 45.
        // Taking the end point itself would give 82 % of 60, or 49.2. It starts at -18, just
        // beside the knob, so the area that can be gripped is larger than the knob.
        Host.Drag(PointOf(slider, x: -18, y: 7), PointOf(slider, x: 32));
        Assert.Equal(45, Model.Amount, tolerance: 0.01f);

        Model.Amount = 0;
        Assert.Equal((-55, -45), SpanOf(slider, "Knob", Axis.X));
    }

    [Theory]
    [InlineData(TrackDirection.LeftToRight, Axis.X, 1)]
    [InlineData(TrackDirection.RightToLeft, Axis.X, -1)]
    [InlineData(TrackDirection.BottomToTop, Axis.Y, 1)]
    [InlineData(TrackDirection.TopToBottom, Axis.Y, -1)]
    public void A_slider_grows_along_its_direction_and_is_set_by_a_press(TrackDirection direction, Axis axis, int sign)
    {
        var slider = InBox(new SliderTransform { [SliderTransform.ValueProperty] = Bind<SampleModel>(model => model.Amount) });
        slider.Direction = direction;
        var press = Vector2.Zero.With(axis, 23 * sign);
        Host.Click(PointOf(slider, press.X, press.Y));

        // The handle's middle fits a travel from -46 to 46, so a press at 23 gives (23 + 46) / 92
        // = 0.75. The fill uses the full 100 units and ends at -50 + 75 = 25. A negative sign
        // mirrors both.
        Assert.Equal(0.75f, Model.Amount, precision: 4);
        Assert.Equal(sign > 0 ? (-50, 25) : (-25, 50), SpanOf(slider, "Fill", axis));
        Assert.Equal((23 * sign - 2.5f, 23 * sign + 2.5f), SpanOf(slider, "Handle", axis));
        Assert.Equal(7, slider.Body!.Measure(axis.Other()).Preferred);
    }

    [Fact]
    public void A_progress_bar_is_filled_from_the_left()
    {
        var bar = InBox(new ProgressBarTransform());
        Assert.Equal((-50, -50), SpanOf(bar, "Bar", Axis.X));

        bar.Progress = 0.5f;
        Assert.Equal(((-50, 0), (-1, 1)), (SpanOf(bar, "Bar", Axis.X), SpanOf(bar, "Bar", Axis.Y)));
    }

    [Fact]
    public void The_loading_dot_does_not_flash_up_for_a_short_wait_and_then_keeps_moving()
    {
        // Single also demands that the indicator has exactly one rounded element.
        var dot = All<CornerRadius>(InBox(new LoadingIndicatorTransform())).Single().Body!;
        Host.Step(12);
        Assert.Equal(0, dot.Color.A);

        Host.Step(600);
        var scale = dot.Rect.LocalScale;
        Host.Step(10);
        Assert.True(dot.Color.A > 0.2f && dot.Rect.LocalScale != scale);
    }

    [Fact]
    public void A_check_box_is_switched_by_its_label_too_and_not_while_it_is_not_interactable()
    {
        var label = new Element { Children = { new Text { Content = "I agree", FontSize = 7 } } };
        var box = InBox(new CheckBoxTransform
        {
            [CheckBoxTransform.IsOnProperty] = Bind<SampleModel>(model => model.IsChecked), Children = { label },
        });
        var mark = All<Toggle>(box).Single().Mark!;
        Assert.Equal((0, 0), (mark.Tint.A, Model.Writes.Count));
        Assert.Equal(-50 + 9 + 3.5f, label.Body!.AreaIn(box.Body!).X);

        // The first click turns the box on with one write. The second falls on a box that isn't
        // interactable, so it must add no write and leave the flag on.
        Click(label);
        box.Interactable = false;
        Click(label);
        Host.Step(10);
        Assert.Equal((1, true, 1), (mark.Tint.A, Model.IsChecked, Model.Writes.Count));
    }

    private T InBox<T>(T control) where T : Element
    {
        Show(new Element { X = Fixed(100), Y = Fixed(100), Children = { control } });
        return control;
    }

    /// <summary>Where a part begins and ends after the next frame, in canvas units from the control's middle.</summary>
    private (float From, float To) SpanOf(Element control, string part, Axis axis)
    {
        // The step lets the layout catch up with changes made just before. Without it the old
        // rectangle would be measured.
        Host.Step();
        var area = Named(control, part).Body!.AreaIn(control.Body!);
        return (MathF.Round(area.Min.Along(axis), 2), MathF.Round(area.Max.Along(axis), 2));
    }
}
