namespace Kelvo.Engine.Markup;

/// <summary>Lets a page wire its handlers where it sets its values: <c>new Button { OnClick = { OnClose } }</c>.</summary>
public static class SignalInitializers
{
    public static void Add(this Signal signal, Action handler) => signal.AddListener(handler);

    public static void Add<T>(this Signal<T> signal, Action<T> handler) => signal.AddListener(handler);

    /// <summary>Passes an inner element's event on as the control's own.</summary>
    public static void Add(this Signal signal, Signal outer) => signal.AddListener(outer.Invoke);

    /// <inheritdoc cref="Add(Signal, Signal)"/>
    public static void Add<T>(this Signal<T> signal, Signal<T> outer) => signal.AddListener(outer.Invoke);
}
