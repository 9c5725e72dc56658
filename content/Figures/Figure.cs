using Kelvo.Content.Sources;
using Color = Kelvo.Engine.Color;

namespace Kelvo.Content.Figures;

/// <summary>A character that the content brings: the default one of its model type, with presets put on.</summary>
/// <param name="Name">The title of its VRM file.</param>
/// <param name="Wears">Groups in the order in which they are put on, each as "HairSet/seaside" or "Tops/2".</param>
public sealed record Figure(string Name, string ModelType, params string[] Wears)
{
    public HairColor? Hair { get; init; }

    public Color? Eyes { get; init; }

    /// <summary>One of the editor's skins, counted from 0.</summary>
    public int? Skin { get; init; }
}
