namespace Kelvo.UI.View;

/// <summary>A group that a binding can turn from a row into a column.</summary>
public abstract class SwitchableLayoutGroup<TStack> : StackLayoutNode<TStack> where TStack : StackLayout, new()
{
    public static readonly BindableProperty<bool> IsVerticalProperty =
        Mirror(nameof(IsVertical), false, (body, value) => body.IsVertical = value);

    public bool IsVertical { get => GetValue(IsVerticalProperty); set => SetValue(IsVerticalProperty, value); }
}

/// <inheritdoc/>
public sealed class HorizontalOrVerticalLayoutGroup : SwitchableLayoutGroup<StackLayout>;

/// <summary>A row or column that its parent never squeezes below its preferred size.</summary>
public sealed class UnshrinkableHorizontalOrVerticalLayoutGroup
    : SwitchableLayoutGroup<UI.UnshrinkableHorizontalOrVerticalLayoutGroup>;
