namespace Kelvo.Engine.Scenes;

/// <summary>The 32 layers by which cameras and queries choose objects. A name gets its number when it is first used.</summary>
public static class Layers
{
    public const int Default = 0;

    /// <summary>The mask of all layers.</summary>
    public const uint Everything = uint.MaxValue;

    private static readonly List<string> Names = ["Default"];

    public static int Named(string name)
    {
        var layer = Names.IndexOf(name);
        if (layer >= 0)
            return layer;

        if (Names.Count == 32)
            throw new InvalidOperationException($"There is no room for the layer \"{name}\": all 32 have names.");

        Names.Add(name);
        return Names.Count - 1;
    }

    /// <summary>Numbers differ from run to run, so files keep a layer by this name.</summary>
    public static string NameOf(int layer) => Names[layer];

    public static IEnumerable<string> NamesIn(uint mask) => Names.Where((_, layer) => (mask >> layer & 1) == 1);

    public static uint Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0u;
        foreach (var name in names)
            mask |= 1u << Named(name);

        return mask;
    }
}
