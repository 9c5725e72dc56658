namespace Kelvo.Engine.Vrm;

/// <summary>What a VRM file may ask of the stage at most. A mesh counts as often as nodes show it.</summary>
/// <param name="Vectors">Eight for each vertex, and two more for each morph target that moves it.</param>
/// <param name="Pixels">In all its pictures.</param>
/// <param name="SquareMetres">Of surface; thousands of layers over one another take seconds to fill.</param>
public sealed record ModelLimits(int Primitives, int Triangles, int Vectors, int Joints, int Pixels, int SquareMetres)
{
    /// <summary>For the files that the user chose themselves.</summary>
    public static readonly ModelLimits Own = new(4096, 4_000_000, 40_000_000, 200_000, 8 * 4096 * 4096, 2000);

    /// <summary>
    /// For models that other members bring. The largest that the program writes has 33 primitives, 57,000 triangles, 455,000
    /// vectors, 114 joints, 23 million pixels and 4 square metres. Other programs give each part all joints of the skeleton, and
    /// a face a hundred morph targets, which hardly takes more time.
    /// </summary>
    public static readonly ModelLimits Others = new(150, 300_000, 8_000_000, 4000, 4 * 4096 * 4096, 25);
}
