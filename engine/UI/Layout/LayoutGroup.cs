using System.Runtime.InteropServices;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>Places an element's children, and asks for the room that they need.</summary>
public abstract class LayoutGroup : UIComponent, ILayoutSource
{
    private readonly List<UIRect> members = [];

    [Setting] public Padding Padding { get; set => SetLayout(ref field, value); }
    [Setting] public Alignment ChildAlignment { get; set => SetLayout(ref field, value); }

    public abstract LayoutSizes Measure(Axis axis);

    /// <summary>Calls <see cref="UIRect.Place"/> on each member.</summary>
    protected internal abstract void ArrangeChildren(Axis axis);

    /// <summary>The children that are active and do not ignore layout; valid until the next call.</summary>
    protected ReadOnlySpan<UIRect> GatherMembers()
    {
        members.Clear();
        foreach (var child in Owner.ChildSpan)
        {
            if (child.IsActiveInHierarchy && child.Transform is UIRect { IgnoresLayout: false } member)
                members.Add(member);
        }

        return CollectionsMarshal.AsSpan(members);
    }

    /// <summary>The room inside the padding.</summary>
    protected float Room(Axis axis) => Rect.Size.Along(axis) - Padding.Total(axis);

    /// <summary>Where content of that size begins, by padding and alignment.</summary>
    protected float AlignedStart(Axis axis, float size) =>
        Padding.Before(axis) + (Room(axis) - size) * ChildAlignment.Share(axis);
}
