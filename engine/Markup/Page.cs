using System.Linq.Expressions;

namespace Kelvo.Engine.Markup;

/// <summary>An element whose binding context is a <typeparamref name="TModel"/>: a screen, a cell, a part of either.</summary>
public abstract class Page<TModel> : Element where TModel : class
{
    /// <summary>The binding context, for event handlers. Reading it before the page has one is an error.</summary>
    protected TModel Model => ContextAs<TModel>();

    /// <summary>A path from the page's own context.</summary>
    protected static Binding Bind(Expression<Func<TModel, object?>> path, string? format = null) => Binding.Bind(path, format);

    /// <summary>A path for a node that has a context of another type, such as a list's item.</summary>
    protected static Binding Bind<TContext>(Expression<Func<TContext, object?>> path, string? format = null) =>
        Binding.Bind(path, format);

    /// <summary>A path from a given object, as a rule another element of the page.</summary>
    protected static Binding Bind<TSource>(TSource source, Expression<Func<TSource, object?>> path, string? format = null)
        where TSource : class => Binding.Bind(source, path, format);
}
