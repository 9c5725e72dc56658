using Kelvo.Engine.Scenes;

namespace Kelvo;

/// <summary>
/// A grid that sizes its cells so that a given number of them fills its start axis. A cell is a part that scales at a fixed
/// ratio, such as a thumbnail, and insets that do not, such as its caption.
/// </summary>
public sealed class FlexibleGridLayoutGroup : GridLayout
{
    /// <summary>Height over width of the part that scales.</summary>
    [Setting] public float ContentAspectRatio { get; set => SetLayout(ref field, value); }
    [Setting] public float HorizontalInset { get; set => SetLayout(ref field, value); }
    [Setting] public float VerticalInset { get; set => SetLayout(ref field, value); }
    [Setting] public int NumFittingElements { get; set => SetLayout(ref field, value); }

    /// <summary>Every change of a setting or of the size ends in a layout, and another cell size starts the next.</summary>
    protected override void OnLaidOut() => CellSize = FittingCell();

    private Vector2 FittingCell()
    {
        if (NumFittingElements < 1)
            return Vector2.Zero;

        var length = (Room(StartAxis) - Spacing.Along(StartAxis) * (NumFittingElements - 1)) / NumFittingElements;
        return StartAxis switch
        {
            Axis.X => new(length, VerticalInset + ContentAspectRatio * (length - HorizontalInset)),
            Axis.Y when ContentAspectRatio > float.Epsilon =>
                new(HorizontalInset + (length - VerticalInset) / ContentAspectRatio, length),
            Axis.Y => Vector2.Zero,
            _ => throw new InvalidOperationException($"{StartAxis} is no axis."),
        };
    }
}
