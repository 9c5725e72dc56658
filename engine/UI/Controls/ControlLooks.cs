namespace Kelvo.Engine.UI;

/// <summary>What a control shows. The names are also the triggers that it fires on an animator.</summary>
public enum ControlState
{
    Normal,
    Highlighted,
    Pressed,

    /// <summary>It has the keyboard, and that is to be seen.</summary>
    Selected,
    Disabled,
}

/// <summary>How a control shows its state.</summary>
public enum ControlTransition
{
    None,
    Tint,
    Animation,
}

/// <summary>The tints of a control's states. A tint times the multiplier may exceed 1, and so brighten a dark graphic.</summary>
public readonly record struct StateColors()
{
    public Color Normal { get; init; } = Color.White;
    public Color Highlighted { get; init; } = new Color32(245, 245, 245);
    public Color Pressed { get; init; } = new Color32(200, 200, 200);
    public Color Selected { get; init; } = new Color32(245, 245, 245);
    public Color Disabled { get; init; } = new Color32(200, 200, 200, 128);
    public float Multiplier { get; init; } = 1;
    public float FadeSeconds { get; init; } = 0.1f;

    public Color TintOf(ControlState state) => Color.FromVector(Multiplier * (state switch
    {
        ControlState.Highlighted => Highlighted,
        ControlState.Pressed => Pressed,
        ControlState.Selected => Selected,
        ControlState.Disabled => Disabled,
        _ => Normal,
    }).ToVector());
}
