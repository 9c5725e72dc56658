namespace Kelvo.Engine.Markup;

/// <summary>Makes the element that shows one item of a list.</summary>
public class DataTemplate(Func<Element> create)
{
    public static DataTemplate Of<TCell>() where TCell : Element, new() => new(() => new TCell());

    internal virtual Element Create(object? item, Element container) => create();
}

/// <summary>
/// Chooses a template for each item. What <see cref="OnSelectTemplate"/> throws reaches whoever changed the list.
/// </summary>
public abstract class DataTemplateSelector() : DataTemplate(null!)
{
    protected abstract DataTemplate OnSelectTemplate(object? item, Element container);

    internal sealed override Element Create(object? item, Element container) =>
        OnSelectTemplate(item, container).Create(item, container);
}
