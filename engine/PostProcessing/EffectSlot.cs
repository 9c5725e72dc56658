/*
 * Keeps two settings objects of one kind: defaults, in which the effect is off, and a blend that
 * is refilled for each drawing. PostProcessLayer calls Reset, then Blend with each volume's
 * settings in rising priority, and only then asks IsOn. The renderer holds the blended object
 * itself, so it sees new values without being told.
 */
using System.Reflection;

namespace Kelvo.Engine.PostProcessing;

/// <summary>One kind of effect on one camera: the values that the volumes agree on, and the renderer that draws them.</summary>
internal sealed class EffectSlot
{
    private readonly PostProcessAttribute registration;
    private readonly EffectSettings defaults;
    private readonly EffectSettings blended;
    private EffectRenderer? renderer;

    public EffectSlot(Type kind)
    {
        registration = kind.GetCustomAttribute<PostProcessAttribute>()
            ?? throw new InvalidOperationException($"The effect {kind.Name} names no renderer.");
        defaults = (EffectSettings)Activator.CreateInstance(kind)!;
        blended = (EffectSettings)Activator.CreateInstance(kind)!;
        defaults.enabled.Value = false;
        // With all overridden, Reset replaces every value of the last drawing; enabled then stays
        // false until a volume overrides it with true.
        defaults.SetAllOverrides(true);
        Reset();
    }

    public Type Kind => blended.GetType();

    public (EffectStage, int) Turn => (registration.Stage, registration.Order);

    public bool IsOn => blended.enabled && blended.HasEffect || blended.IsMeasuring;

    public EffectRenderer Renderer => renderer ??= NewRenderer();

    public void Reset() => Blend(defaults);

    /// <summary>
    /// Pairs parameters by index, so the settings must be of this slot's kind. One that is not
    /// overridden keeps what earlier volumes gave it.
    /// </summary>
    public void Blend(EffectSettings settings)
    {
        for (var i = 0; i < settings.Parameters.Length; i++)
        {
            if (settings.Parameters[i].IsOverridden)
                blended.Parameters[i].TakeValueOf(settings.Parameters[i]);
        }
    }

    /// <summary>
    /// Goes past the Renderer property, so that an effect that has never been on does not get a
    /// renderer here.
    /// </summary>
    public void ResetHistory() => renderer?.ResetHistory();

    public void Release() => renderer?.Release();

    private EffectRenderer NewRenderer()
    {
        var made = (EffectRenderer)Activator.CreateInstance(registration.Renderer, nonPublic: true)!;
        made.Blended = blended;
        made.Init();
        return made;
    }
}
