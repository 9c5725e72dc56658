using System.Collections;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Markup;

/// <summary>
/// One rectangle of a page, with its components and child rectangles. A page or a control is a class derived from it that
/// calls <see cref="Build"/> in its constructor; the README of this folder shows one.
/// </summary>
public class Element : MarkupNode
{
    private static readonly BindablePropertyKey<UIRect?> BodyKey =
        BindableProperty.CreateReadOnly<Element, UIRect?>(nameof(Body));

    public static readonly BindableProperty<UIRect?> BodyProperty = BodyKey.Property;
    public static readonly BindableProperty<string?> NameProperty =
        Declare<string?>(nameof(Name), null, (rect, name) => rect.Name = name ?? "");
    public static readonly BindableProperty<bool> IsActiveProperty =
        Declare(nameof(IsActive), true, (rect, isActive) => rect.Owner.IsActive = isActive);
    public static readonly BindableProperty<Vector3> LocalScaleProperty =
        Declare(nameof(LocalScale), Vector3.One, (rect, scale) => rect.LocalScale = scale);
    public static readonly BindableProperty<Vector3> LocalEulerAnglesProperty =
        Declare(nameof(LocalEulerAngles), Vector3.Zero, (rect, angles) => rect.LocalEulerAngles = angles);
    public static readonly BindableProperty<AxisLayout?> XProperty = DeclareLayout(nameof(X));
    public static readonly BindableProperty<AxisLayout?> YProperty = DeclareLayout(nameof(Y));
    public static readonly BindableProperty<Rect?> FrameProperty =
        BindableProperty.Create<Element, Rect?>(nameof(Frame), changed: (element, _, frame) => element.LayOver(frame));
    public static readonly BindableProperty<IEnumerable?> ItemsSourceProperty = new(
        nameof(ItemsSource), typeof(Element), BindingMode.OneWay, Array.Empty<object>,
        (owner, _, _) => ((Element)owner).ShowItems())
    {
        HearsRepeats = true,
    };
    public static readonly BindableProperty<DataTemplate?> ItemTemplateProperty =
        BindableProperty.Create<Element, DataTemplate?>(nameof(ItemTemplate), changed: (element, _, _) => element.ShowItems());

    private ItemList? items;
    private bool isInitialized;

    public Element() => Children = new NodeList(this);

    /// <summary>The components and child rectangles, in document order.</summary>
    public NodeList Children { get; }

    /// <summary>The rectangle; null until the page is placed, and after it has been destroyed.</summary>
    public UIRect? Body => GetValue(BodyProperty).OrNull();

    /// <summary>The names of the page that this element is the root of.</summary>
    public NameScope? Names { get; private set; }

    /// <summary>The name of the scene object, by which animation clips address it.</summary>
    public string? Name { get => GetValue(NameProperty); set => SetValue(NameProperty, value); }

    /// <summary>An inactive element is not drawn, hit or laid out; its values and bindings stay.</summary>
    public bool IsActive { get => GetValue(IsActiveProperty); set => SetValue(IsActiveProperty, value); }

    /// <summary>Without a layout, an axis is 100 long and centred.</summary>
    public AxisLayout? X { get => GetValue(XProperty); set => SetValue(XProperty, value); }

    /// <inheritdoc cref="X"/>
    public AxisLayout? Y { get => GetValue(YProperty); set => SetValue(YProperty, value); }

    /// <summary>
    /// Sets both layouts from a rectangle, such as the safe area, measured from the parent's lower left corner.
    /// </summary>
    public Rect? Frame { get => GetValue(FrameProperty); set => SetValue(FrameProperty, value); }

    public Vector3 LocalScale { get => GetValue(LocalScaleProperty); set => SetValue(LocalScaleProperty, value); }

    public Vector3 LocalEulerAngles
    {
        get => GetValue(LocalEulerAnglesProperty);
        set => SetValue(LocalEulerAnglesProperty, value);
    }

    /// <summary>
    /// The items for each of which <see cref="ItemTemplate"/> makes a child. Null leaves the children as they are, but a path
    /// that breaks off before it reaches the collection empties the list.
    /// </summary>
    public IEnumerable? ItemsSource { get => GetValue(ItemsSourceProperty); set => SetValue(ItemsSourceProperty, value); }

    public DataTemplate? ItemTemplate { get => GetValue(ItemTemplateProperty); set => SetValue(ItemTemplateProperty, value); }

    /// <summary>The bindings here and below whose paths break off now; none, once a test has filled in its view models.</summary>
    public IEnumerable<string> UnresolvedBindings =>
        SelfAndDescendants([]).SelectMany(node => node.AllBindings)
            .Where(live => !live.IsResolved).Select(live => live.ToString());

    /// <summary>Sets both layouts of something that can lie or stand.</summary>
    public void LayAlong(bool isVertical, AxisLayout along, AxisLayout across) =>
        (X, Y) = isVertical ? (across, along) : (along, across);

    /// <summary>Brings the page into the scene below <paramref name="host"/>. It is destroyed when its scene object is.</summary>
    public void Place(SceneObject? host) => MainThread.Send(() =>
    {
        if (Body is not null || Parent is not null)
            throw new InvalidOperationException($"This {GetType().Name} is already placed, or is part of another page.");

        DeclareNames();
        Realize(host);
        Body?.Owner.AddComponent(new Lifeline { Page = this });
    });

    /// <summary>Adds a page's top-level nodes, gives the page its names and connects the bindings that use them.</summary>
    protected void Build(params ReadOnlySpan<MarkupNode> nodes)
    {
        foreach (var node in nodes)
            Children.Add(node);

        DeclareNames();
    }

    protected internal override void Attach(SceneObject? host)
    {
        var rect = new UIRect();
        _ = new SceneObject(Name ?? GetType().Name, rect, host, active: false);
        SetValue(BodyKey, rect);
        foreach (var node in Children.ToArray())
            node.AttachOnce(rect.Owner);
    }

    protected internal override void Initialize()
    {
        var rect = Body!;
        X?.Place(rect, Axis.X);
        Y?.Place(rect, Axis.Y);
        rect.LocalScale = LocalScale;
        rect.LocalEulerAngles = LocalEulerAngles;
        rect.Owner.IsActive = true;
        foreach (var node in Children.ToArray())
            node.InitializeOnce();

        isInitialized = true;
        rect.Owner.IsActive = IsActive;
    }

    /// <summary>The context reaches all nodes below first, so an override that calls the base first sees them bound.</summary>
    protected override void OnBindingContextChanged()
    {
        base.OnBindingContextChanged();
        foreach (var node in Children.ToArray())
            node.Inherit(BindingContext);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        items?.StopFollowing();
        if (Body is { } rect)
        {
            rect.Owner.IsActive = false;
            rect.Owner.Destroy();
        }

        foreach (var node in Children.ToArray())
            node.TearDown();
    }

    internal void DeclareNames()
    {
        Names ??= new NameScope();
        var nodes = SelfAndDescendants([]).FindAll(node => node == this || !node.IsDeclared);
        foreach (var node in nodes)
        {
            node.IsDeclared |= node != this;
            if (node.Id is { } id)
                Names.Register(id, node);
        }

        foreach (var binding in nodes.SelectMany(node => node.AllBindings).ToList())
            binding.ResolveName(Names);
    }

    internal void Apply(AxisLayout layout)
    {
        if (Body is not { } rect)
            return;

        if (layout == X)
            layout.Place(rect, Axis.X);
        if (layout == Y)
            layout.Place(rect, Axis.Y);
    }

    private List<MarkupNode> SelfAndDescendants(List<MarkupNode> found)
    {
        found.Add(this);
        foreach (var node in Children)
        {
            if (node is Element element)
                element.SelfAndDescendants(found);
            else
                found.Add(node);
        }

        return found;
    }

    private void LayOver(Rect? frame)
    {
        if (frame is { } area)
        {
            X = AxisLayout.Fixed(area.Width, 0, area.X, pivot: 0);
            Y = AxisLayout.Fixed(area.Height, 0, area.Y, pivot: 0);
        }
    }

    private void ShowItems() => (items ??= new ItemList(this)).Show(ItemsSource, ItemTemplate);

    private static BindableProperty<T> Declare<T>(string name, T defaultValue, Action<UIRect, T> apply) =>
        BindableProperty.Create<Element, T>(name, defaultValue, changed: (element, _, value) =>
        {
            if (element is { isInitialized: true, Body: { } rect })
                apply(rect, value);
        });

    private static BindableProperty<AxisLayout?> DeclareLayout(string name) =>
        BindableProperty.Create<Element, AxisLayout?>(name, changed: (element, old, layout) => element.ReplacePart(old, layout));

    /// <summary>Ends a page's bindings when its scene object goes without the page being asked.</summary>
    private sealed class Lifeline : Component
    {
        public Element? Page { get; init; }

        protected override void OnDestroyed() => Page?.TearDown();
    }
}
