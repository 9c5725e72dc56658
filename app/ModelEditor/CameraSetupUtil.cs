/*
 * Turns the positions of humanoid bones into a camera height, distance and altitude, and moves the
 * camera there. Each setup method picks the proportions, FrameHead or FrameFigure scales them by
 * the measured bones, and Move hands the result to the camera, at once or as a glide. A missing
 * bone travels through as a null framing, which Move ignores; the body setup alone puts a fixed
 * framing in its place. Nothing is remembered between calls.
 */
using Kelvo.Engine.Animation;
using Transform = KelvoCore.Common.Types.Transform;

namespace Kelvo.Main.ModelEditor;

/// <summary>Moves the preview camera to a part of the character whose bones stand as given.</summary>
public delegate void CameraSetupDelegate(
    CameraViewModel camera, IReadOnlyDictionary<string, Transform> referenceSkeleton,
    IReadOnlyDictionary<HumanBone, Transform> referenceHumanoidSkeleton, bool immediately);

/// <summary>The editor's camera framings. They measure the skeleton, so that every figure fills the view alike.</summary>
public static class CameraSetupUtil
{
    /// <summary>
    /// Angles handed to the camera. Framings of the whole figure use the first as their altitude,
    /// those of the head use 0; the second goes with every move.
    /// </summary>
    internal const float FromAbove = -10, FromTheFront = 180;

    private const float GlideSeconds = 0.35f;

    /// <summary>The height of a head, in distances from its bone to the eyes.</summary>
    private const float HeadHeight = 2.5f;

    public static void SetupCameraForFace(
        CameraViewModel camera, IReadOnlyDictionary<string, Transform> referenceSkeleton,
        IReadOnlyDictionary<HumanBone, Transform> referenceHumanoidSkeleton, bool immediately) =>
        Move(camera, FrameHead(referenceHumanoidSkeleton, aboveEyes: 0.2f), immediately);

    public static void SetupCameraForHair(
        CameraViewModel camera, IReadOnlyDictionary<string, Transform> referenceSkeleton,
        IReadOnlyDictionary<HumanBone, Transform> referenceHumanoidSkeleton, bool immediately) =>
        Move(camera, FrameHead(referenceHumanoidSkeleton, aboveEyes: 0.3f), immediately);

    /// <summary>Unlike the others, it moves the camera also when a bone is missing: at once, to a fixed place.</summary>
    public static void SetupCameraForBody(
        CameraViewModel camera, IReadOnlyDictionary<string, Transform> referenceSkeleton,
        IReadOnlyDictionary<HumanBone, Transform> referenceHumanoidSkeleton, bool immediately)
    {
        var framing = FrameFigure(referenceHumanoidSkeleton, heightShare: 0.55f, figuresAway: 2.6f);
        Move(camera, framing ?? new Framing(-1, 5, FromAbove), immediately || framing is null);
    }

    public static void SetupCameraForHome(
        CameraViewModel camera, IReadOnlyDictionary<string, Transform> referenceSkeleton,
        IReadOnlyDictionary<HumanBone, Transform> referenceHumanoidSkeleton, bool immediately) =>
        Move(camera, FrameFigure(referenceHumanoidSkeleton, heightShare: 0.5f, figuresAway: 2.75f), immediately);

    /// <summary>
    /// With the eyes at height 1.55 and a head size of 0.2, aboveEyes 0.2 aims at 1.59 from a
    /// distance of 0.8.
    /// </summary>
    private static Framing? FrameHead(IReadOnlyDictionary<HumanBone, Transform> bones, float aboveEyes) =>
        MeasureHead(bones) is var (_, eyes, size) ? new Framing(eyes.Y + aboveEyes * size, 4 * size, 0) : null;

    private static Framing? FrameFigure(IReadOnlyDictionary<HumanBone, Transform> bones, float heightShare, float figuresAway)
    {
        if (MeasureHead(bones) is not var (head, _, size) || !bones.TryGetValue(HumanBone.Hips, out var hips)
            || Middle(bones, HumanBone.LeftFoot, HumanBone.RightFoot) is not { } feet)
            return null;

        // Adding up the stretches from feet to hips to head measures the body along its bones, not
        // by its height alone. A head size of 0.2, 0.6 down to the hips and 0.8 to the feet give
        // 1.6, so 2.6 figures away is 4.16.
        var figure = size + Vector3.Distance(head, hips.Position) + Vector3.Distance(hips.Position, feet);
        return new Framing(MathUtil.Lerp(feet.Y, head.Y + size, heightShare), figure * figuresAway, FromAbove);
    }

    private static (Vector3 Head, Vector3 Eyes, float Size)? MeasureHead(IReadOnlyDictionary<HumanBone, Transform> bones) =>
        bones.TryGetValue(HumanBone.Head, out var head) && Middle(bones, HumanBone.LeftEye, HumanBone.RightEye) is { } eyes
            ? (head.Position, eyes, Vector3.Distance(eyes, head.Position) * HeadHeight)
            : null;

    /// <summary>
    /// Null unless both bones exist: one eye or one foot alone would put the middle off to its
    /// side.
    /// </summary>
    private static Vector3? Middle(IReadOnlyDictionary<HumanBone, Transform> bones, HumanBone left, HumanBone right) =>
        bones.TryGetValue(left, out var one) && bones.TryGetValue(right, out var other)
            ? (one.Position + other.Position) / 2
            : null;

    private static void Move(CameraViewModel camera, Framing? framing, bool immediately)
    {
        // The pattern fails on null, so a framing that could not be measured leaves the camera
        // where it is.
        if (framing is not var (height, distance, altitude))
            return;

        if (immediately)
            camera.MoveImmediatelyTo(Vector3.UnitY * height, distance, altitude, FromTheFront);
        else
            camera.MoveWithAnimationTo(Vector3.UnitY * height, distance, altitude, FromTheFront, GlideSeconds);
    }

    private readonly record struct Framing(float Height, float Distance, float Altitude);
}
