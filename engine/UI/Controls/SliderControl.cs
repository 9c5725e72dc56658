using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>A value in a range, set by dragging a handle or pressing its track.</summary>
public class SliderControl : TrackControl
{
    private const float StepsByKey = 20;

    // Kept as it was given, so that it does not matter whether the value or its range is set first.
    private float wanted;

    [Setting] public float Min { get; set => SetShown(ref field, value); }
    [Setting] public float Max { get; set => SetShown(ref field, value); } = 1;
    [Setting] public bool WholeNumbers { get; set => SetShown(ref field, value); }

    /// <summary>Stretched over its parent from the start of the track to the value.</summary>
    [Setting] public UIRect? Fill { get => field.OrNull(); set => SetShown(ref field, value); }

    public override float Share
    {
        get => Max > Min ? (Value - Min) / (Max - Min) : 0;
        set => Value = MathUtil.Lerp(Min, Max, value);
    }

    private protected override float Stored
    {
        get => MathF.Max(Min, MathF.Min(WholeNumbers ? MathF.Round(wanted) : wanted, Max));
        set => wanted = value;
    }

    private protected override UIRect? Track => (Handle ?? Fill)?.ParentRect;

    private protected override float KeyStep => WholeNumbers && Max > Min ? 1 / (Max - Min) : 1 / StepsByKey;

    private protected override void PlaceParts()
    {
        Stretch(Fill, 0, Share);
        Stretch(Handle, Share, Share);
    }
}
