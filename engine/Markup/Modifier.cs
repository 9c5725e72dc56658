using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Markup;

/// <summary>
/// A small group of settings that is the value of one property of a <see cref="ComponentNode{T}"/> and acts on its component.
/// </summary>
public abstract class Modifier<TComponent> : NodePart where TComponent : Component
{
    private TComponent? target;

    /// <summary>Writes all of the modifier's settings into the component.</summary>
    protected abstract void ApplyTo(TComponent component);

    /// <summary>Declares a setting of the modifier; a change applies the modifier again.</summary>
    protected static BindableProperty<T> Declare<T>(string name, T defaultValue) =>
        BindableProperty.Create<Modifier<TComponent>, T>(name, defaultValue, changed: (modifier, _, _) => modifier.Apply());

    internal override void Join(MarkupNode node)
    {
        target = (TComponent?)((IComponentNode)node).Component;
        Apply();
    }

    internal override void Release(MarkupNode node)
    {
        target = null;
        base.Release(node);
    }

    private void Apply()
    {
        if (target.Exists())
            ApplyTo(target);
    }
}
