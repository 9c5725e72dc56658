/*
 * Swaps filling layers as a bindable key changes. A change of Current runs Switch, which hides the
 * layer shown so far and asks LayerOf for the next, made on first use and then kept as a child.
 */
namespace Kelvo.View;

/// <summary>Shows the one layer that belongs to the current key, and gives it the key's name. A key may have none.</summary>
public sealed class LayerSwitch<TKey> : Element where TKey : struct, Enum
{
    public static readonly BindableProperty<TKey?> CurrentProperty =
        PropertiesOf<LayerSwitch<TKey>>.Declare<TKey?>(nameof(Current), null, owner => owner.Switch());

    private readonly Dictionary<TKey, Layer?> layers = [];
    private readonly Func<TKey, Layer?> makeLayer;
    private readonly Func<TKey, Motion> motionOf;
    private Layer? shown;

    public LayerSwitch(Func<TKey, Layer?> makeLayer, Func<TKey, Motion> motionOf)
    {
        this.makeLayer = makeLayer;
        this.motionOf = motionOf;
        X = Fill();
        Y = Fill();
    }

    public TKey? Current { get => GetValue(CurrentProperty); set => SetValue(CurrentProperty, value); }

    private void Switch()
    {
        shown?.IsShown = false;
        shown = null;
        if (Current is not { } key || LayerOf(key) is not { } layer)
            return;

        shown = layer;
        // Must come before IsShown, whose change starts the movement that reads Motion. The layer
        // keeps this motion for its leaving too.
        layer.Motion = motionOf(key);
        layer.IsShown = true;
    }

    private Layer? LayerOf(TKey key)
    {
        if (layers.TryGetValue(key, out var layer))
            return layer;

        // A null is stored as well, so makeLayer runs once for a key without a layer.
        layers[key] = layer = makeLayer(key);
        if (layer is not null)
        {
            layer.Name = $"{key}";
            Children.Add(layer);
        }

        return layer;
    }
}
