using System.Linq.Expressions;

namespace Kelvo.Engine.Markup;

/// <summary>
/// What a page says about one binding: a path of members such as <c>main => main.Editor!.Color</c>, and where it starts.
/// Every object along the path is observed and may be null; while one is, the bound property has its default.
/// </summary>
public sealed record Binding
{
    private Binding(LambdaExpression path) => Steps = PathStep.Parse(path);

    /// <summary>For tests: what a binding would log as a warning, it throws.</summary>
    public static bool IsStrict { get; set; }

    /// <summary>The direction, where it is not the property's own.</summary>
    public BindingMode? Mode { get; init; }

    /// <summary>A composite format such as "{0:F2}" that turns the value into text.</summary>
    public string? Format { get; init; }

    /// <summary>Whether the property keeps its last value, instead of taking its default, while the path is broken.</summary>
    public bool KeepsLastValue { get; init; }

    internal PathStep[] Steps { get; private init; }

    internal object? Source { get; private init; }

    internal string? SourceName { get; private init; }

    /// <summary>A path from the binding context.</summary>
    public static Binding Bind<TContext>(Expression<Func<TContext, object?>> path, string? format = null) =>
        new(path) { Format = format };

    /// <summary>A path from a given object, as a rule another element of the page.</summary>
    public static Binding Bind<TSource>(TSource source, Expression<Func<TSource, object?>> path, string? format = null)
        where TSource : class => new(path) { Source = source, Format = format };

    /// <summary>A path from the node of the same page that has this <see cref="MarkupNode.Id"/>, which may come later.</summary>
    public static Binding BindNamed<TNode>(string id, Expression<Func<TNode, object?>> path, string? format = null)
        where TNode : MarkupNode => new(path) { SourceName = id, Format = format };

    /// <summary>This path, continued from the <typeparamref name="TEnd"/> at its end.</summary>
    public Binding Then<TEnd>(Expression<Func<TEnd, object?>> path) => this with { Steps = [.. Steps, .. PathStep.Parse(path)] };

    public override string ToString() =>
        string.Join('.', Steps.Select(step => step.Name).Prepend(SourceName).OfType<string>());
}
