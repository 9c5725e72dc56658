namespace Kelvo.Engine.PostProcessing;

/// <summary>Draws one effect for one camera. It is kept between frames, and serves the camera's photos too.</summary>
public abstract class EffectRenderer
{
    /// <summary>Whether its shaders include <c>Include/Depth.inc</c>.</summary>
    public virtual bool NeedsDepth => false;

    /// <summary>The values that the volumes have agreed on.</summary>
    internal EffectSettings Blended { get; set; } = null!;

    /// <summary>Runs once, before the first drawing.</summary>
    public virtual void Init()
    {
    }

    /// <summary>Says that what it remembers of earlier drawings no longer fits: the effect has been off since.</summary>
    public virtual void ResetHistory()
    {
    }

    public virtual void Release()
    {
    }

    public abstract void Render(EffectContext context);
}

/// <inheritdoc cref="EffectRenderer"/>
public abstract class EffectRenderer<T> : EffectRenderer where T : EffectSettings
{
    protected T Settings => (T)Blended;
}
