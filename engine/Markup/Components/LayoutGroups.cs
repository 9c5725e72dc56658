/*
 * Exposes the engine's layout groups to markup as rows, columns and grids. LayoutGroupNode holds
 * the padding and alignment common to them, StackLayoutNode adds what rows and columns share, and
 * GridLayoutGroup adds cells and constraints. Values go from the node's properties to the group
 * through Mirror callbacks. Rows and columns use the same StackLayout body, so the direction is
 * not a property but is set once, when VerticalLayoutGroup initializes.
 */
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Markup;

/// <summary>What every group that arranges child rectangles has.</summary>
public abstract class LayoutGroupNode<TGroup> : ComponentNode<TGroup> where TGroup : LayoutGroup, new()
{
    /// <summary>
    /// The group keeps its padding as one value, while markup can bind each side by itself. The
    /// with expression therefore copies the present padding and replaces one side: Left = 8 on (0,
    /// 0, 4, 0) gives (8, 0, 4, 0). Assigning a fresh Padding here would wipe the other three
    /// sides.
    /// </summary>
    public static readonly BindableProperty<float> PaddingLeftProperty =
        Mirror(nameof(PaddingLeft), 0f, (body, value) => body.Padding = body.Padding with { Left = value });
    public static readonly BindableProperty<float> PaddingRightProperty =
        Mirror(nameof(PaddingRight), 0f, (body, value) => body.Padding = body.Padding with { Right = value });
    public static readonly BindableProperty<float> PaddingTopProperty =
        Mirror(nameof(PaddingTop), 0f, (body, value) => body.Padding = body.Padding with { Top = value });
    public static readonly BindableProperty<float> PaddingBottomProperty =
        Mirror(nameof(PaddingBottom), 0f, (body, value) => body.Padding = body.Padding with { Bottom = value });
    public static readonly BindableProperty<Alignment> ChildAlignmentProperty =
        Mirror(nameof(ChildAlignment), Alignment.UpperLeft, (body, value) => body.ChildAlignment = value);

    public float PaddingLeft { get => GetValue(PaddingLeftProperty); set => SetValue(PaddingLeftProperty, value); }
    public float PaddingRight { get => GetValue(PaddingRightProperty); set => SetValue(PaddingRightProperty, value); }
    public float PaddingTop { get => GetValue(PaddingTopProperty); set => SetValue(PaddingTopProperty, value); }
    public float PaddingBottom { get => GetValue(PaddingBottomProperty); set => SetValue(PaddingBottomProperty, value); }
    public Alignment ChildAlignment { get => GetValue(ChildAlignmentProperty); set => SetValue(ChildAlignmentProperty, value); }

    /// <summary>All four paddings at once.</summary>
    public Padding Padding
    {
        // Assembled from the four properties at each call; there is no property object for the
        // whole, so bindings have to address the single sides.
        get => new(PaddingLeft, PaddingRight, PaddingTop, PaddingBottom);
        // Deconstruction must yield left, right, top, bottom, the order the getter passes to the
        // constructor. The sides are then set one after another, so a listener can see a mixture:
        // going from zeros to (1, 2, 3, 4), it finds (1, 2, 0, 0) after the second step.
        set => (PaddingLeft, PaddingRight, PaddingTop, PaddingBottom) = value;
    }
}

/// <summary>A row or a column.</summary>
public abstract class StackLayoutNode<TStack> : LayoutGroupNode<TStack> where TStack : StackLayout, new()
{
    /// <summary>
    /// Static fields of a generic class exist once per type argument. Rows and columns both close
    /// this class over StackLayout and so share one SpacingProperty object.
    /// </summary>
    public static readonly BindableProperty<float> SpacingProperty =
        Mirror(nameof(Spacing), 0f, (body, value) => body.Spacing = value);
    public static readonly BindableProperty<bool> ExpandsWidthProperty =
        Mirror(nameof(ExpandsWidth), true, (body, value) => body.ExpandsWidth = value);
    public static readonly BindableProperty<bool> ExpandsHeightProperty =
        Mirror(nameof(ExpandsHeight), true, (body, value) => body.ExpandsHeight = value);
    public static readonly BindableProperty<bool> ControlsWidthProperty =
        Mirror(nameof(ControlsWidth), true, (body, value) => body.ControlsWidth = value);
    public static readonly BindableProperty<bool> ControlsHeightProperty =
        Mirror(nameof(ControlsHeight), true, (body, value) => body.ControlsHeight = value);

    public float Spacing { get => GetValue(SpacingProperty); set => SetValue(SpacingProperty, value); }
    public bool ExpandsWidth { get => GetValue(ExpandsWidthProperty); set => SetValue(ExpandsWidthProperty, value); }
    public bool ExpandsHeight { get => GetValue(ExpandsHeightProperty); set => SetValue(ExpandsHeightProperty, value); }
    public bool ControlsWidth { get => GetValue(ControlsWidthProperty); set => SetValue(ControlsWidthProperty, value); }
    public bool ControlsHeight { get => GetValue(ControlsHeightProperty); set => SetValue(ControlsHeightProperty, value); }
}

/// <summary>Arranges the children from left to right.</summary>
public class HorizontalLayoutGroup : StackLayoutNode<StackLayout>;

/// <summary>Arranges the children from top to bottom.</summary>
public class VerticalLayoutGroup : StackLayoutNode<StackLayout>
{
    protected internal override void Initialize()
    {
        // The base goes first, so that the body is set up before its direction is changed.
        base.Initialize();
        // Only the column needs this step; HorizontalLayoutGroup leaves IsVertical as StackLayout
        // has it.
        Copy(body => body.IsVertical = true);
    }
}

/// <summary>Arranges the children in cells of one size.</summary>
public class GridLayoutGroup : LayoutGroupNode<GridLayout>
{
    /// <summary>
    /// The single argument fills both components, making a cell 100 by 100.
    /// </summary>
    public static readonly BindableProperty<Vector2> CellSizeProperty =
        Mirror(nameof(CellSize), new Vector2(100), (body, value) => body.CellSize = value);
    /// <summary>
    /// A vector, as a grid has gaps along both axes; it is unrelated to the float SpacingProperty
    /// of StackLayoutNode, which is not a base of this class.
    /// </summary>
    public static readonly BindableProperty<Vector2> SpacingProperty =
        Mirror(nameof(Spacing), Vector2.Zero, (body, value) => body.Spacing = value);
    public static readonly BindableProperty<GridCorner> StartCornerProperty =
        Mirror(nameof(StartCorner), GridCorner.UpperLeft, (body, value) => body.StartCorner = value);
    public static readonly BindableProperty<Axis> StartAxisProperty =
        Mirror(nameof(StartAxis), Axis.X, (body, value) => body.StartAxis = value);
    public static readonly BindableProperty<GridConstraint> ConstraintProperty =
        Mirror(nameof(Constraint), GridConstraint.Flexible, (body, value) => body.Constraint = value);
    /// <summary>
    /// Handed on whatever Constraint is at the time, so the two can be set in either order.
    /// </summary>
    public static readonly BindableProperty<int> ConstraintCountProperty =
        Mirror(nameof(ConstraintCount), 2, (body, value) => body.ConstraintCount = value);

    public Vector2 CellSize { get => GetValue(CellSizeProperty); set => SetValue(CellSizeProperty, value); }
    public Vector2 Spacing { get => GetValue(SpacingProperty); set => SetValue(SpacingProperty, value); }
    public GridCorner StartCorner { get => GetValue(StartCornerProperty); set => SetValue(StartCornerProperty, value); }
    public Axis StartAxis { get => GetValue(StartAxisProperty); set => SetValue(StartAxisProperty, value); }
    public GridConstraint Constraint { get => GetValue(ConstraintProperty); set => SetValue(ConstraintProperty, value); }
    public int ConstraintCount { get => GetValue(ConstraintCountProperty); set => SetValue(ConstraintCountProperty, value); }
}
