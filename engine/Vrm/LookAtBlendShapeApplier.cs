using Kelvo.Engine.Animation;

namespace Kelvo.Engine.Vrm;

/// <summary>Moves eyes by the four look expressions of its object; its maps give weights, the outer one for both sides.</summary>
public sealed class LookAtBlendShapeApplier : LookAtApplier
{
    public override void Apply(float yaw, float pitch) => Show(yaw, pitch, static (map, degrees) => map.Map(degrees));

    /// <summary>An animator's furthest turn becomes the end of a map; any eye bones stay straight.</summary>
    public override void Follow(ref Quaternion left, ref Quaternion right)
    {
        var (yaw, pitch) = AnglesOf(Quaternion.Lerp(left, right, 0.5f));
        Show(yaw, pitch, static (map, degrees) => new DegreeMap(LookAtGoal.EyeLimit, MathF.Min(map.Output, 1)).Map(degrees));
        left = right = Quaternion.Identity;
    }

    private void Show(float yaw, float pitch, Func<DegreeMap, float, float> weight)
    {
        if (Owner.GetComponent<ExpressionSet>() is not { } face)
            return;

        face.SetWeight("lookleft", weight(HorizontalOuter, -yaw));
        face.SetWeight("lookright", weight(HorizontalOuter, yaw));
        face.SetWeight("lookdown", weight(VerticalDown, -pitch));
        face.SetWeight("lookup", weight(VerticalUp, pitch));
        face.Apply();
    }
}
