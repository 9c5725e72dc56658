using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>Shows which part of a scroll view's content is in view, and moves it; the value runs from 0 to 1.</summary>
public class ScrollbarControl : TrackControl
{
    /// <summary>The share of the track that the handle covers.</summary>
    [Setting] public float HandleSize { get; set => SetShown(ref field, MathUtil.Clamp01(value)); } = 0.2f;

    public override float Share { get => Value; set => Value = value; }

    private protected override float Stored { get; set => field = MathUtil.Clamp01(value); }

    private protected override UIRect? Track => Handle?.ParentRect;

    private protected override float HandleShare => HandleSize;

    private protected override float KeyStep => 0.1f;

    private protected override void PlaceParts() =>
        Stretch(Handle, Value * (1 - HandleSize), Value * (1 - HandleSize) + HandleSize);
}
