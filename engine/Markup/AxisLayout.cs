using Kelvo.Engine.UI;

namespace Kelvo.Engine.Markup;

/// <summary>Where an <see cref="Element"/> lies in its parent along one axis, in canvas units; y runs up.</summary>
public abstract class AxisLayout : NodePart
{
    public static readonly BindableProperty<float> PivotProperty = Declare(nameof(Pivot), 0.5f);

    // A view model may hand one layout to several elements.
    private readonly List<Element> users = [];

    public float Pivot { get => GetValue(PivotProperty); set => SetValue(PivotProperty, value); }

    /// <summary>A size of its own, with its pivot at <paramref name="position"/> from one anchor.</summary>
    public static FixedLayout Fixed(float size, float anchor = 0.5f, float position = 0, float pivot = 0.5f) =>
        new() { Size = size, Anchor = anchor, Position = position, Pivot = pivot };

    /// <summary>Stretched between two anchors, each end moved by its offset: an inset of 2 is (2, -2).</summary>
    public static FillLayout Fill(
        float offsetMin = 0, float offsetMax = 0, float anchorMin = 0, float anchorMax = 1, float pivot = 0.5f) =>
        new() { OffsetMin = offsetMin, OffsetMax = offsetMax, AnchorMin = anchorMin, AnchorMax = anchorMax, Pivot = pivot };

    internal abstract void Place(UIRect rect, Axis axis);

    internal override void Join(MarkupNode node)
    {
        users.Add((Element)node);
        ((Element)node).Apply(this);
    }

    internal override void Release(MarkupNode node)
    {
        users.Remove((Element)node);
        if (users.Count == 0)
            base.Release(node);
    }

    private protected static BindableProperty<float> Declare(string name, float defaultValue) =>
        BindableProperty.Create<AxisLayout, float>(
            name, defaultValue, changed: (layout, _, _) => layout.users.ForEach(user => user.Apply(layout)));
}

/// <summary>An <see cref="AxisLayout"/> with a size of its own.</summary>
public sealed class FixedLayout : AxisLayout
{
    public static readonly BindableProperty<float> AnchorProperty = Declare(nameof(Anchor), 0.5f);
    public static readonly BindableProperty<float> PositionProperty = Declare(nameof(Position), 0);
    public static readonly BindableProperty<float> SizeProperty = Declare(nameof(Size), 0);

    public float Anchor { get => GetValue(AnchorProperty); set => SetValue(AnchorProperty, value); }
    public float Position { get => GetValue(PositionProperty); set => SetValue(PositionProperty, value); }
    public float Size { get => GetValue(SizeProperty); set => SetValue(SizeProperty, value); }

    internal override void Place(UIRect rect, Axis axis) => rect.Fix(axis, Size, Anchor, Position, Pivot);
}

/// <summary>An <see cref="AxisLayout"/> that spans between two anchors of the parent.</summary>
public sealed class FillLayout : AxisLayout
{
    public static readonly BindableProperty<float> AnchorMinProperty = Declare(nameof(AnchorMin), 0);
    public static readonly BindableProperty<float> AnchorMaxProperty = Declare(nameof(AnchorMax), 1);
    public static readonly BindableProperty<float> OffsetMinProperty = Declare(nameof(OffsetMin), 0);
    public static readonly BindableProperty<float> OffsetMaxProperty = Declare(nameof(OffsetMax), 0);

    public float AnchorMin { get => GetValue(AnchorMinProperty); set => SetValue(AnchorMinProperty, value); }
    public float AnchorMax { get => GetValue(AnchorMaxProperty); set => SetValue(AnchorMaxProperty, value); }
    public float OffsetMin { get => GetValue(OffsetMinProperty); set => SetValue(OffsetMinProperty, value); }
    public float OffsetMax { get => GetValue(OffsetMaxProperty); set => SetValue(OffsetMaxProperty, value); }

    internal override void Place(UIRect rect, Axis axis) => rect.Span(axis, OffsetMin, OffsetMax, AnchorMin, AnchorMax, Pivot);
}
