namespace Kelvo.UI.View;

/// <summary>Makes its element as wide as it is high.</summary>
public sealed class SquareWidthLayoutElement : ComponentNode<UI.SquareWidthLayoutElement>;
