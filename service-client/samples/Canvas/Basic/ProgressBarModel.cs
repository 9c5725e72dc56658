namespace KelvoSDK.Example;

/// <summary>A progress bar is hidden until there is some progress.</summary>
public sealed class ProgressBarModel
{
    public readonly ReactiveBoolProperty ProgressBarActive = new();
    public readonly ReactiveFloatProperty ProgressBarValue = new();

    /// <summary>Subscribes a slider to both values.</summary>
    public void Shows(SliderControl slider)
    {
        ProgressBarActive.Shows(slider);
        ProgressBarValue.Subscribe(value => slider.Value = value);
    }

    public void UpdateProgress(float progress)
    {
        ProgressBarActive.Set(progress > 0);
        if (progress > 0)
            ProgressBarValue.Set(progress);
    }
}
