using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.PostProcessing;

/// <summary>When an effect runs: before, among or after the engine's own.</summary>
public enum EffectStage
{
    BeforeStack,
    Stack,
    AfterStack,
}

/// <summary>Names the renderer of an effect's settings, and its turn: by stage, and within that by rising order.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class PostProcessAttribute(Type renderer, EffectStage stage, int order = 0) : Attribute
{
    public Type Renderer => renderer;

    public EffectStage Stage => stage;

    public int Order => order;
}

/// <summary>
/// The settings of one effect, each an <see cref="EffectParameter"/>. A derived class has a <see cref="PostProcessAttribute"/>.
/// </summary>
public abstract class EffectSettings : DataAsset
{
    [Setting]
    public EffectParameter<bool> enabled { get; init; } = new(true);

    /// <summary>Whether these values would change the picture; an effect that would not is left out.</summary>
    public virtual bool HasEffect => true;

    /// <summary>Whether the renderer must see this drawing even if the effect is off, to measure something for later.</summary>
    public virtual bool IsMeasuring => false;

    internal EffectParameter[] Parameters =>
        field ??= [.. Settings.Of(GetType()).Select(setting => setting.GetValue(this)).OfType<EffectParameter>()];

    public void SetAllOverrides(bool isOverridden)
    {
        foreach (var parameter in Parameters)
            parameter.IsOverridden = isOverridden;
    }
}
