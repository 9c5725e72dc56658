using static Kelvo.Engine.MathUtil;

namespace Kelvo.Main.ModelEditor.Configuration;

/// <summary>
/// A slider from -1 to 1 whose halves drive a weight each. It shows what the document holds; a number out of range is
/// brought into it.
/// </summary>
public abstract class CombinedParameterViewModel(Resources resources, string name) : ViewModel(resources)
{
    private float negativeValue, positiveValue;

    public string Name { get; } = name;

    public float NegativeValue { get => negativeValue; set => Write(value, PositiveModelValue); }

    public float PositiveValue { get => positiveValue; set => Write(NegativeModelValue, value); }

    /// <summary>Writing sets one weight and clears the other, in one edit.</summary>
    public float CombinedValue
    {
        get => CombineParameter(NegativeModelValue, PositiveModelValue);
        set
        {
            var (negative, positive) = SeparateParameter(value);
            Write(negative, positive);
        }
    }

    /// <summary>The value for a text field; writing back what it shows changes nothing.</summary>
    public float RoundedCombinedValue
    {
        get => SliderValue.Round(CombinedValue);
        set
        {
            if (value != RoundedCombinedValue)
                CombinedValue = value;
        }
    }

    /// <summary>A preset may bring both weights, though the slider only ever sets one.</summary>
    public bool IsBothParameterSet => !Approximately(NegativeModelValue, 0) && !Approximately(PositiveModelValue, 0);

    protected abstract float NegativeModelValue { get; }

    protected abstract float PositiveModelValue { get; }

    public static float CombineParameter(float negativeValue, float positiveValue) => positiveValue - negativeValue;

    public static (float Negative, float Positive) SeparateParameter(float value) =>
        (MathF.Max(-value, 0), MathF.Max(value, 0));

    protected abstract void SetNegativeAndPositiveModelValue(float negative, float positive);

    /// <summary>Takes note of the document's weights.</summary>
    protected void Follow(float negative, float positive)
    {
        if (Approximately(negative, negativeValue) && Approximately(positive, positiveValue))
            return;

        negativeValue = negative;
        positiveValue = positive;
        OnPropertyUpdated();
    }

    private bool ModelHolds(float negative, float positive) =>
        Approximately(negative, NegativeModelValue) && Approximately(positive, PositiveModelValue);

    private void Write(float negative, float positive)
    {
        if (ModelHolds(negative, positive))
            return;

        if (SliderValue.Limit(negative) is { } down && SliderValue.Limit(positive) is { } up && !ModelHolds(down, up))
        {
            negativeValue = down;
            positiveValue = up;
            SetNegativeAndPositiveModelValue(down, up);
        }

        OnPropertyUpdated();
    }

    private void OnPropertyUpdated()
    {
        OnPropertyChanged(nameof(CombinedValue));
        OnPropertyChanged(nameof(RoundedCombinedValue));
        OnPropertyChanged(nameof(NegativeValue));
        OnPropertyChanged(nameof(PositiveValue));
        OnPropertyChanged(nameof(IsBothParameterSet));
    }
}
