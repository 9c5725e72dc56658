namespace Kelvo.Engine.Markup;

/// <summary>Which way values travel between a binding's source and the property that it is set on.</summary>
public enum BindingMode
{
    OneWay,
    TwoWay,
    OneWayToSource,
}
