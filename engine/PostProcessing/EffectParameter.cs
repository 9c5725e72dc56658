using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.PostProcessing;

/// <summary>One setting of an effect. A volume has a say in it only while it is overridden.</summary>
public abstract class EffectParameter
{
    [Setting]
    public bool IsOverridden { get; set; }

    internal abstract void TakeValueOf(EffectParameter other);
}

/// <inheritdoc cref="EffectParameter"/>
public sealed class EffectParameter<T>(T value) : EffectParameter
{
    private EffectParameter() : this(default!)
    {
    }

    [Setting]
    public T Value { get; set; } = value;

    public static implicit operator T(EffectParameter<T> parameter) => parameter.Value;

    public void Override(T value)
    {
        Value = value;
        IsOverridden = true;
    }

    internal override void TakeValueOf(EffectParameter other) => Value = ((EffectParameter<T>)other).Value;
}
