namespace Kelvo.Engine.Markup;

/// <summary>Declares the bindable properties of one class, whose file takes it in with <c>using static</c>.</summary>
public static class PropertiesOf<TOwner> where TOwner : BindableObject
{
    /// <summary>Declares a property; <paramref name="changed"/> runs after each change of its value.</summary>
    public static BindableProperty<T> Declare<T>(
        string name, T defaultValue = default!, Action<TOwner>? changed = null, BindingMode mode = BindingMode.OneWay) =>
        BindableProperty.Create<TOwner, T>(name, defaultValue, mode, changed is null ? null : (owner, _, _) => changed(owner));

    /// <inheritdoc cref="BindableProperty.CreateReadOnly"/>
    public static BindablePropertyKey<T> DeclareReadOnly<T>(string name, T defaultValue = default!) =>
        BindableProperty.CreateReadOnly<TOwner, T>(name, defaultValue);
}
