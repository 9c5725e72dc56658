namespace Kelvo.Engine.UI;

/// <summary>A child in its parent's <see cref="DrawPlan"/>.</summary>
/// <param name="extent">The box around all that it draws, in the parent's space.</param>
internal readonly struct Branch(DrawPlan plan, Rect extent, Graphic? loneGraphic)
{
    // With the far edges negated, one comparison of vectors tests all four.
    private readonly Vector4 edges = new(extent.Min, -extent.XMax, -extent.YMax);

    public DrawPlan Plan => plan;

    /// <summary>
    /// Where the child is nothing but one graphic, as most are, that one: it is drawn without fetching the plan.
    /// </summary>
    public Graphic? LoneGraphic => loneGraphic;

    /// <param name="view">Left, bottom, right and top.</param>
    public bool Overlaps(Vector4 view) =>
        Vector4.LessThanAll(edges, Vector4.Shuffle(view, 2, 3, 0, 1) * new Vector4(1, 1, -1, -1));

    /// <inheritdoc cref="Overlaps"/>
    public bool LiesWithin(Vector4 view) => Vector4.GreaterThanOrEqualAll(edges, view * new Vector4(1, 1, -1, -1));
}
