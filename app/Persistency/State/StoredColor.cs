namespace Kelvo.Persistency.State;

/// <summary>A colour under the keys that the state file gives it.</summary>
internal struct StoredColor(Color color)
{
    public float r = color.R;
    public float g = color.G;
    public float b = color.B;
    public float a = color.A;

    public readonly Color ToColor() => new(r, g, b, a);

    public readonly void Verify() =>
        Rule.Require(Array.TrueForAll([r, g, b, a], part => part is >= 0 and <= 1), $"{ToColor()} is not within 0 to 1.");
}
