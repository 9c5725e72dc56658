using KelvoCore.Common.SpecificTypes;

namespace KelvoCore.Plugin;

/// <summary>The outline that is swept along a strand: x runs across its width, y across its thickness.</summary>
/// <param name="ConnectedPoints">The points at which the surface is smooth: the two faces that meet there share vertices.</param>
/// <param name="IsClosed">The last point connects back to the first, and both ends of the strand get a cap.</param>
public sealed record CrossSectionInfo(Vector2[] Points, int[] ConnectedPoints, bool IsClosed, float UScale = 1, float UOffset = 0)
{
    private static readonly Vector2 Left = new(-0.5f, 0), Right = new(0.5f, 0), Outer = new(0, 0.25f), Inner = new(0, -0.25f);
    private static readonly CrossSectionInfo Triangle = new([Left, Right, Outer], [2], IsClosed: true);
    private static readonly CrossSectionInfo Roof = new([Right, Outer, Left], [1], IsClosed: false);

    private static readonly Dictionary<CrossSection, CrossSectionInfo> Known = new()
    {
        [CrossSection.Diamond] = new([Left, Inner, Right, Outer], [1, 3], IsClosed: true),
        [CrossSection.Triangle] = Triangle,
        [CrossSection.UnfilledTriangle] = Roof,
        [CrossSection.Flat] = new([Right, Left], [], IsClosed: false),
        [CrossSection.Triangle2] = Triangle with { UScale = 0.75f, UOffset = 0.25f },
        [CrossSection.UnfilledTriangle2] = Roof with { UScale = 0.75f, UOffset = 0.5f },
        [CrossSection.UnfilledTriangleCompatibleWithTriangle] = Roof with { UOffset = 0.33333334f },
    };

    /// <summary>The outline of that name, or null for a value that names none.</summary>
    public static CrossSectionInfo? Of(CrossSection crossSection) => Known.GetValueOrDefault(crossSection);

    /// <summary>The texture's U at a point; counting on past the last point gives the far side of the seam.</summary>
    public float UAt(int point) => (float)point / Points.Length * UScale + UOffset;
}
