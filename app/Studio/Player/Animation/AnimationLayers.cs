namespace Kelvo.Studio.Player;

/// <summary>One layer of the players' controllers.</summary>
/// <param name="useFadeLayer">Whether the layer's weight is faded in and out around its clips.</param>
public sealed record AnimationLayer(int index, bool useFadeLayer);

/// <summary>The layers that every player's controller has, from the lowest up.</summary>
public static class AnimationLayers
{
    public static readonly AnimationLayer BaseLayer = new(0, useFadeLayer: true);
    public static readonly AnimationLayer Idle = new(1, useFadeLayer: true);
    public static readonly AnimationLayer Emote = new(2, useFadeLayer: true);
    public static readonly AnimationLayer Costume = new(3, useFadeLayer: false);
    public static readonly AnimationLayer Legs = new(4, useFadeLayer: false);

    public static IReadOnlyList<AnimationLayer> List { get; } = [BaseLayer, Idle, Emote, Costume, Legs];
}
