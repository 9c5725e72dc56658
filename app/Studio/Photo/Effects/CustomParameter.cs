using Kelvo.Engine.PostProcessing;

namespace Kelvo.Studio.PostProcessing;

/// <summary>One of the sliders with which the user changes a photo's look.</summary>
public interface ICustomParameter
{
    /// <summary>Whether it leaves the picture as it is.</summary>
    bool IsDefaultValue { get; }

    /// <summary>The slider's place, from 0 to 1.</summary>
    float Parameter { get; set; }
}

/// <summary>Maps a slider onto one setting of whatever profile the working volume has at the moment.</summary>
public abstract class CustomParameter<T>(
    PostProcessVolume volume, Func<T, EffectParameter<float>> settingOf, float minValue, float maxValue) : ICustomParameter
    where T : EffectSettings, new()
{
    /// <summary>The setting's value at the slider's start.</summary>
    public float MinValue => minValue;

    public float MaxValue => maxValue;

    public virtual float DefaultValue => 0;

    public virtual bool IsDefaultValue => settingOf(GetSettings()).Value == DefaultValue;

    public float Parameter
    {
        get => MathUtil.Clamp01((settingOf(GetSettings()).Value - MinValue) / (MaxValue - MinValue));
        set
        {
            var settings = GetSettings();
            settings.enabled.Override(IsOnAt(value));
            settingOf(settings).Override(MathUtil.Lerp(MinValue, MaxValue, value));
        }
    }

    public T GetSettings() => volume.Profile.Get<T>() ?? volume.Profile.Add(NewSettings());

    protected virtual bool IsOnAt(float parameter) => true;

    /// <summary>What is added to a profile that lacks the effect; nothing in it is overridden.</summary>
    protected virtual T NewSettings() => new();
}
