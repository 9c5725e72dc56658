namespace Kelvo.Engine.Hosting;

/// <summary>Random numbers for what characters do. Each <see cref="TestHost"/> begins the same series.</summary>
public static class Chance
{
    public static Random Source { get; internal set; } = new();
}
