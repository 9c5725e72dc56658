namespace Kelvo.Main.ModelEditor.Configuration;

/// <summary>A slider from 0 to 1. It shows what the document holds; a number out of range is brought into it.</summary>
public abstract class SingleParameterViewModel(Resources resources, string name) : ViewModel(resources)
{
    private float announced;

    public string Name { get; } = name;

    public float Value
    {
        get => ModelValue;
        set
        {
            if (MathUtil.Approximately(value, ModelValue))
                return;

            if (SliderValue.Limit(value) is { } limited && !MathUtil.Approximately(limited, ModelValue))
            {
                announced = limited;
                ModelValue = limited;
            }

            Announce();
        }
    }

    /// <summary>The value for a text field; writing back what it shows changes nothing.</summary>
    public float RoundedValue
    {
        get => SliderValue.Round(ModelValue);
        set
        {
            if (value != RoundedValue)
                Value = value;
        }
    }

    protected abstract float ModelValue { get; set; }

    /// <summary>Takes note of the document's value.</summary>
    protected void Follow(float value)
    {
        if (MathUtil.Approximately(value, announced))
            return;

        announced = value;
        Announce();
    }

    private void Announce()
    {
        OnPropertyChanged(nameof(Value));
        OnPropertyChanged(nameof(RoundedValue));
    }
}
