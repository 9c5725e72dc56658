using System.Text.RegularExpressions;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.PostProcessing;

/// <summary>The largest blur of <see cref="DepthOfField"/>, and with it the cost.</summary>
public enum KernelSize
{
    Small,
    Medium,
    Large,
    VeryLarge,
}

/// <summary>Blurs what lies before and behind the focus, as a lens does.</summary>
[PostProcess(typeof(DepthOfFieldRenderer), EffectStage.AfterStack, EffectOrder.DepthOfField)]
public sealed partial class DepthOfField : EffectSettings
{
    private static bool? isSupported;

    /// <summary>Whether this drawing measures the distance at <see cref="focusCoord"/>.</summary>
    [Setting]
    public EffectParameter<bool> focusThisFrame { get; init; } = new(false);

    /// <summary>Whether the focus is at the distance last measured, and not at <see cref="focusDistance"/>.</summary>
    [Setting]
    public EffectParameter<bool> useFocusCoord { get; init; } = new(false);

    /// <summary>From 0 to 1 across the picture, counted from the bottom left.</summary>
    [Setting]
    public EffectParameter<Vector2> focusCoord { get; init; } = new(new Vector2(0.5f));

    [Setting]
    public EffectParameter<float> focusDistance { get; init; } = new(10);

    /// <summary>The f-number.</summary>
    [Setting]
    public EffectParameter<float> aperture { get; init; } = new(5.6f);

    /// <summary>In millimetres.</summary>
    [Setting]
    public EffectParameter<float> focalLength { get; init; } = new(50);

    [Setting]
    public EffectParameter<KernelSize> kernelSize { get; init; } = new(KernelSize.Medium);

    public override bool HasEffect => IsSupported();

    /// <summary>A tap often comes before the slider is raised, and by then something else may be seen at that point.</summary>
    public override bool IsMeasuring => focusThisFrame && IsSupported();

    /// <summary>OpenGL 4.1 promises the shaders and the float textures, so only the device's name is left to ask.</summary>
    public static bool IsSupported() => isSupported ??= IsSupportedOn(Gpu.DeviceName);

    internal static bool IsSupportedOn(string deviceName) => !UnfitDevice().IsMatch(deviceName);

    [GeneratedRegex(@"^Adreno \(TM\) 3[0-9][0-9]$")]
    private static partial Regex UnfitDevice();
}
