using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.PostProcessing;

/// <summary>A look: the settings of some effects, at most one of each kind. They may sit in other profiles too.</summary>
public sealed class PostProcessProfile : DataAsset
{
    public PostProcessProfile()
    {
    }

    public PostProcessProfile(params IEnumerable<EffectSettings> effects)
    {
        foreach (var effect in effects)
            Add(effect);
    }

    public IReadOnlyList<EffectSettings> Effects => Held;

    [Setting]
    private List<EffectSettings> Held { get; set; } = [];

    public T? Get<T>() where T : EffectSettings => Held.OfType<T>().FirstOrDefault();

    /// <summary>The settings of that kind. Missing ones are added with nothing overridden, so they change nothing yet.</summary>
    public T GetOrAdd<T>() where T : EffectSettings, new() => Get<T>() ?? Add(new T());

    /// <exception cref="InvalidOperationException">It has settings of that kind.</exception>
    public T Add<T>(T effect) where T : EffectSettings
    {
        if (Held.Exists(other => other.GetType() == effect.GetType()))
            throw new InvalidOperationException("Effect already exists in the stack");

        Held.Add(effect);
        return effect;
    }
}
