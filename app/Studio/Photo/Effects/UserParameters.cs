using Kelvo.Engine.PostProcessing;

namespace Kelvo.Studio.PostProcessing;

/// <summary>Makes the picture darker or brighter.</summary>
public sealed class LightParameter(PostProcessVolume volume)
    : CustomParameter<ColorAdjustment>(volume, effect => effect.brightness, -0.5f, 0.5f);

/// <summary>Flattens or steepens the tones.</summary>
public sealed class ContrastParameter(PostProcessVolume volume)
    : CustomParameter<ColorAdjustment>(volume, effect => effect.contrast, -0.5f, 0.5f);

/// <summary>Makes the light cooler or warmer.</summary>
public sealed class ColorTemperatureParameter(PostProcessVolume volume)
    : CustomParameter<ColorAdjustment>(volume, effect => effect.warmth, -0.25f, 0.25f);

/// <summary>Turns all hues by up to half a circle either way.</summary>
public sealed class HueParameter(PostProcessVolume volume)
    : CustomParameter<ColorAdjustment>(volume, effect => effect.hueShift, -180, 180);

/// <summary>Runs from grey to colours twice as strong.</summary>
public sealed class SaturationParameter(PostProcessVolume volume)
    : CustomParameter<ColorAdjustment>(volume, effect => effect.saturation, -1, 1);

/// <summary>Darkens the corners.</summary>
public sealed class VignetteParameter(PostProcessVolume volume)
    : CustomParameter<Vignette>(volume, effect => effect.intensity, 0, 1);

/// <summary>Adds film grain.</summary>
public sealed class GrainParameter(PostProcessVolume volume)
    : CustomParameter<Grain>(volume, effect => effect.intensity, 0, 1);

/// <summary>Parts the colours towards the corners.</summary>
public sealed class ChromaticAberrationParameter(PostProcessVolume volume)
    : CustomParameter<ChromaticAberration>(volume, effect => effect.intensity, 0, 1);

/// <summary>Makes bright parts glow.</summary>
public sealed class BloomParameter(PostProcessVolume volume)
    : CustomParameter<Bloom>(volume, effect => effect.bloomIntensity, 0, 2);

/// <summary>Widens the frame, whose style is the filter's.</summary>
public sealed class FrameParameter(PostProcessVolume volume)
    : CustomParameter<Frame>(volume, effect => effect.width, 0, 0.2f);

/// <summary>Opens the aperture; at the very start of the slider nothing is blurred at all.</summary>
public sealed class DepthOfFieldParameter(PostProcessVolume volume)
    : CustomParameter<DepthOfField>(volume, effect => effect.aperture, 22, 1.4f)
{
    public const float EnableThreshold = 0.05f;

    public override float DefaultValue => MinValue;

    public override bool IsDefaultValue => !GetSettings().enabled;

    protected override bool IsOnAt(float parameter) => parameter > EnableThreshold;

    /// <summary>The effect's own defaults would show the slider far up while nothing is blurred.</summary>
    protected override DepthOfField NewSettings() => new() { enabled = new(false), aperture = new(DefaultValue) };
}
