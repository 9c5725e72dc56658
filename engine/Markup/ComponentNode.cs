using System.Collections.Concurrent;
using System.Reflection;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Markup;

/// <summary>Lets a <see cref="Modifier{T}"/> reach a node's component without knowing its exact class.</summary>
internal interface IComponentNode
{
    /// <summary>The component, once the node's own values have been copied into it.</summary>
    Component? Component { get; }
}

/// <summary>
/// Puts one engine component on its element's object and mirrors its settings into it. A setting is declared with
/// <see cref="Mirror"/> as a static field; the values are copied in that order, the base class's first, when the page is
/// placed, and one by one as they change afterwards.
/// </summary>
public class ComponentNode<TComponent> : MarkupNode, IComponentNode where TComponent : Component, new()
{
    private static readonly BindablePropertyKey<TComponent?> BodyKey =
        BindableProperty.CreateReadOnly<ComponentNode<TComponent>, TComponent?>(nameof(Body));

    public static readonly BindableProperty<TComponent?> BodyProperty = BodyKey.Property;
    public static readonly BindableProperty<bool> EnabledProperty =
        Mirror(nameof(Enabled), true, (body, value) => body.Enabled = value);

    private static readonly ConcurrentDictionary<Type, IMirrored[]> MirroredByClass = new();

    private BindableProperty? reported;
    private bool isCopying;
    private bool isInitialized;

    private interface IMirrored
    {
        void CopyFirstValue(ComponentNode<TComponent> node, TComponent body);
    }

    /// <summary>The component; null until the page is placed, and after it has been destroyed.</summary>
    public TComponent? Body => GetValue(BodyProperty).OrNull();

    public bool Enabled { get => GetValue(EnabledProperty); set => SetValue(EnabledProperty, value); }

    Component? IComponentNode.Component => isInitialized ? Body : null;

    /// <summary>Declares a setting that <paramref name="apply"/> writes into the component.</summary>
    protected static BindableProperty<T> Mirror<T>(
        string name, T defaultValue, Action<TComponent, T> apply, BindingMode mode = BindingMode.OneWay) =>
        new MirroredProperty<T>(name, defaultValue, apply, mode);

    /// <summary>Declares a property that holds a modifier; each node starts with one of its own.</summary>
    /// <param name="apply">Writes what a modifier cannot, such as that there is none.</param>
    protected static BindableProperty<TModifier> DeclareModifier<TModifier>(
        string name, Func<TModifier> makeDefault, Action<TComponent, TModifier>? apply = null) where TModifier : NodePart? =>
        new ModifierProperty<TModifier>(name, makeDefault, apply);

    /// <summary>
    /// Stores a value that the component has taken by itself, so that a two-way binding carries it on. What the component
    /// says while the node is writing into it is an echo, and is dropped.
    /// </summary>
    protected void Report<T>(BindableProperty<T> property, T value)
    {
        if (isCopying || EqualityComparer<T>.Default.Equals(GetValue(property), value))
            return;

        reported = property;
        WriteBack(property, value);
    }

    /// <summary>Writes into the component, if there is one, without hearing its echo.</summary>
    protected void Copy(Action<TComponent> write)
    {
        if (Body is not { } body)
            return;

        var wasCopying = isCopying;
        isCopying = true;
        try
        {
            write(body);
        }
        finally
        {
            isCopying = wasCopying;
        }
    }

    protected internal override void Attach(SceneObject? host) => SetValue(BodyKey, host!.AddComponent<TComponent>());

    protected internal override void Initialize()
    {
        Copy(body =>
        {
            foreach (var property in MirroredByClass.GetOrAdd(GetType(), FindMirrored))
                property.CopyFirstValue(this, body);
        });
        isInitialized = true;
        foreach (var part in Parts)
            part.Join(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Body?.Destroy();
    }

    private static IMirrored[] FindMirrored(Type type) =>
    [
        .. type.BaseType is { } baseType ? FindMirrored(baseType) : [],
        .. type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
            .OrderBy(field => field.MetadataToken)
            .Select(field => field.GetValue(null))
            .OfType<IMirrored>(),
    ];

    private sealed class MirroredProperty<T>(string name, T defaultValue, Action<TComponent, T> apply, BindingMode mode)
        : BindableProperty<T>(name, typeof(ComponentNode<TComponent>), mode, Always(defaultValue), null), IMirrored
    {
        public void CopyFirstValue(ComponentNode<TComponent> node, TComponent body) => apply(body, node.GetValue(this));

        internal override void OnChanged(BindableObject owner, object? oldValue, object? newValue)
        {
            var node = (ComponentNode<TComponent>)owner;
            if (node.reported == this)
                node.reported = null;
            else
                node.Copy(body => apply(body, (T)newValue!));
        }
    }

    private sealed class ModifierProperty<T>(string name, Func<T> makeDefault, Action<TComponent, T>? apply)
        : BindableProperty<T>(name, typeof(ComponentNode<TComponent>), BindingMode.OneWay, makeDefault, null), IMirrored
        where T : NodePart?
    {
        // Reading the property makes the default modifier, which then joins with the others.
        public void CopyFirstValue(ComponentNode<TComponent> node, TComponent body)
        {
            node.GetValue(this)?.Inherit(node.BindingContext);
            apply?.Invoke(body, node.GetValue(this));
        }

        internal override void OnChanged(BindableObject owner, object? oldValue, object? newValue)
        {
            var node = (ComponentNode<TComponent>)owner;
            node.Copy(body => apply?.Invoke(body, (T)newValue!));
            node.ReplacePart((NodePart?)oldValue, (NodePart?)newValue);
        }
    }
}
