namespace Kelvo.Engine.UI;

/// <summary>What an element asks for along one axis; a negative value leaves the answer to other sources.</summary>
public readonly record struct LayoutSizes(float Min = -1, float Preferred = -1, float Flexible = -1)
{
    public static LayoutSizes None => new(-1);
}

/// <summary>A component that has a say in its element's size. Widths are settled before heights are asked for.</summary>
public interface ILayoutSource
{
    int LayoutPriority => 0;

    LayoutSizes Measure(Axis axis);
}

/// <summary>A component that sizes its own rectangle, before a group on it arranges the children.</summary>
public interface ILayoutFitter
{
    void Fit(Axis axis);
}

/// <summary>The room that a group keeps free inside its edges; it may be negative.</summary>
public readonly record struct Padding(float Left = 0, float Right = 0, float Top = 0, float Bottom = 0)
{
    public static Padding All(float each) => new(each, each, each, each);

    public float Before(Axis axis) => axis == Axis.X ? Left : Top;

    public float Total(Axis axis) => axis == Axis.X ? Left + Right : Top + Bottom;
}

[Flags]
internal enum LayoutWork
{
    None = 0,
    Widths = 1,
    Heights = 2,
    Report = 4,
    All = Widths | Heights | Report,
}
