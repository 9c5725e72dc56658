/*
 * Draws one slider row for each parameter, with the name and an editable number above the slider.
 * The selector picks the one-sided or two-sided cell by the view model's base class, so sliders of
 * different origin share the same two cells. Both cells hand their bindings to BuildCell and
 * differ only in the properties they bind and the slider's range.
 */
namespace Kelvo.Main.ModelEditor.Configuration.View;

/// <summary>Chooses the cell for a parameter.</summary>
public sealed class ParameterDataTemplateSelector : DataTemplateSelector
{
    /// <summary>
    /// Any other item throws, so a new kind of slider must derive from one of these two bases or
    /// get an arm of its own.
    /// </summary>
    protected override DataTemplate OnSelectTemplate(object? item, Element container) => item switch
    {
        SingleParameterViewModel => Of<SingleParameterTransform>(),
        CombinedParameterViewModel => Of<CombinedParameterTransform>(),
        _ => throw new Exception(),
    };
}

/// <summary>A parameter's name and its number, which can be typed, above its slider.</summary>
public abstract class ParameterCell<TParameter> : Page<TParameter> where TParameter : class
{
    protected const string TwoDecimals = "{0:F2}";

    private static readonly Color TextColor = new TextHighEmphasis { Destination = GrayWhite };

    protected void BuildCell(Binding name, Binding number, ParameterSliderTransform slider) => Build(
        new VerticalLayoutGroup { Spacing = 3 },
        new Element
        {
            Children =
            {
                new HorizontalLayoutGroup { ExpandsWidth = false },
                new Element { Children = { new LayoutElement { FlexibleWidth = 1 }, new Label(name, 6, TextColor, Fonts.Bold) } },
                NumberBox(number),
            },
        },
        new Element { Children = { new LayoutElement { PreferredHeight = 7 }, slider } });

    /// <summary>
    /// The label laid over the field takes its body from the field's TextComponent, so it is the
    /// label that sets the font, colour and centring of the number.
    /// </summary>
    private static Element NumberBox(Binding number)
    {
        var field = new InputField { ContentType = FieldContent.DecimalNumber, [InputField.TextProperty] = number };
        var text = new Label("", 6, TextColor, Fonts.Bold)
        {
            Alignment = Alignment.MiddleCenter, [Text.BodyProperty] = Bind(field, node => node.TextComponent),
        };
        return new Element
        {
            Name = "Number",
            Children =
            {
                new LayoutElement { MinWidth = 19 },
                TextFields.OnGround(field, radius: 2, Gray10),
                new Element { X = Fill(), Y = Fill(), Children = { text } },
            },
        };
    }
}

/// <summary>The cell of a parameter from 0 to 1.</summary>
public sealed class SingleParameterTransform : ParameterCell<SingleParameterViewModel>
{
    /// <summary>
    /// The number and the slider bind to different properties. A weight of 0.333 shows as 0.33, and
    /// writing 0.33 back equals RoundedValue and is ignored, so the weight keeps its third decimal.
    /// </summary>
    public SingleParameterTransform() => BuildCell(
        Bind(parameter => parameter.Name),
        Bind(parameter => parameter.RoundedValue, TwoDecimals),
        new() { [ParameterSliderTransform.ValueProperty] = Bind(parameter => parameter.Value) });
}

/// <summary>The cell of two opposite parameters, as one slider from -1 to 1.</summary>
public sealed class CombinedParameterTransform : ParameterCell<CombinedParameterViewModel>
{
    /// <summary>
    /// The minimum of -1 has to match CombinedValue, which is the positive weight minus the
    /// negative one: weights of 0.25 and 0 give -0.25 when the 0.25 is the negative one.
    /// </summary>
    public CombinedParameterTransform() => BuildCell(
        Bind(parameter => parameter.Name),
        Bind(parameter => parameter.RoundedCombinedValue, TwoDecimals),
        new()
        {
            MinValue = -1, Bidirectional = true,
            [ParameterSliderTransform.ValueProperty] = Bind(parameter => parameter.CombinedValue),
        });
}
