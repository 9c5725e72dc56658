using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>Shows which part of a scroll view's content is in view, and moves it; the value runs from 0 to 1.</summary>
public class ScrollbarControl : TrackControl
{
    /// <summary>In canvas units: the handle of a very long list can still be seen and taken.</summary>
    private const float ShortestHandle = 10;

    /// <summary>The share of the track that the handle covers, unless that were too short.</summary>
    [Setting] public float HandleSize { get; set => SetShown(ref field, MathUtil.Clamp01(value)); } = 0.2f;

    public override float Share { get => Value; set => Value = value; }

    private protected override float Stored { get; set => field = MathUtil.Clamp01(value); }

    private protected override UIRect? Track => Handle?.ParentRect;

    private protected override float HandleShare =>
        Track?.Size.Along(Axis) is > ShortestHandle and var length ? MathF.Max(HandleSize, ShortestHandle / length) : HandleSize;

    private protected override float KeyStep => 0.1f;

    private protected override void PlaceParts() =>
        Stretch(Handle, Value * (1 - HandleShare), Value * (1 - HandleShare) + HandleShare);
}
