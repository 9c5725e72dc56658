using Kelvo.Engine.Animation;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Drawing;

/// <summary>
/// Darkens the ground under the humanoid at or below its object: widely under the body, and more deeply where a foot is
/// near. The shadow pales as the character rises. It is no part of the character's tree, so copies, exports and
/// outlines never hold it, and it shows on the layer of its object.
/// </summary>
public sealed class SoftShadow : Component, ILateUpdate
{
    /// <summary>Lengths are those of a character whose object is not scaled, in metres.</summary>
    private const float Lift = 0.004f, Reach = 4, AnkleHeight = 0.1f, FootReach = 0.3f;
    private const float RadiusOnGround = 0.36f, RadiusAloft = 0.6f, FootMargin = 0.4f, LargestHalfSide = 1.1f;

    private Animator? animator;
    private MeshRenderer? patch;

    /// <summary>
    /// The layers whose solid colliders are ground. With none, the ground is level and passes through the object's own position.
    /// </summary>
    [Setting(IsLayerMask = true)]
    public uint GroundLayers { get; set; }

    /// <summary>What the ground is multiplied by where the shadow is deepest.</summary>
    [Setting]
    public Color Tint { get; set; } = new(0.62f, 0.56f, 0.74f);

    [Setting]
    public float Strength { get; set; } = 1;

    /// <summary>Stands in for the shadow's own object, where copies of the character must not take the shadow along.</summary>
    public SceneObject? Subject { get => field.OrNull(); set; }

    private SceneObject Character => Subject ?? Owner;

    void ILateUpdate.LateUpdate()
    {
        if (animator is not { IsAlive: true, Avatar: not null, Owner.IsActiveInHierarchy: true })
            animator = FindHumanoid(Character);

        var scale = MathF.Abs(Character.Transform.WorldScale.Y);
        if (scale > 0 && animator?.GetBone(HumanBone.Hips)?.Transform.Position is { } hips
            && GroundBelow(hips, scale) is var (point, normal))
            Lay(point, normal, scale);
        else
            patch.OrNull()?.Enabled = false;
    }

    protected override void OnDisabled()
    {
        patch?.Mesh?.DestroyNow();
        patch?.Material?.DestroyNow();
        patch?.Owner.DestroyNow();
        patch = null;
    }

    private static Animator? FindHumanoid(SceneObject member)
    {
        if (member.GetComponent<Animator>() is { Avatar: not null } own)
            return own;

        foreach (var child in member.ChildSpan)
        {
            if (child.IsActive && FindHumanoid(child) is { } found)
                return found;
        }

        return null;
    }

    private static MeshRenderer NewPatch()
    {
        var mesh = new GpuMesh(nameof(SoftShadow))
        {
            Vertices = [new(-1, 0, -1), new(-1, 0, 1), new(1, 0, 1), new(1, 0, -1)],
        };
        mesh.SetSubmesh(0, [0, 1, 2, 3], MeshTopology.Quads);
        var holder = new SceneObject(nameof(SoftShadow));
        holder.MoveTo(Scene.Main);
        return holder.AddComponent(new MeshRenderer { Mesh = mesh, Material = new RenderMaterial("Kelvo/SoftShadow") });
    }

    private (Vector3 Point, Vector3 Normal)? GroundBelow(Vector3 hips, float scale)
    {
        if (GroundLayers == 0)
            return (hips with { Y = Character.Transform.Position.Y }, Vector3.UnitY);

        // From the hips of somebody who sits, the ray would take the seat for the ground, and the patch would hang in the air.
        var start = MathF.Min(hips.Y, Character.Transform.Position.Y + FootReach * scale);
        var down = new Ray(hips with { Y = start }, -Vector3.UnitY);
        return PhysicsWorld.Cast(down, 0, (Reach + 1) * scale, GroundLayers, withTriggers: false, Character, null, out var hit)
            ? (hit.Point, hit.Normal)
            : null;
    }

    private void Lay(Vector3 point, Vector3 normal, float scale)
    {
        patch = patch.OrNull() ?? NewPatch();
        patch.Enabled = true;
        patch.Owner.Layer = Character.Layer;
        patch.Transform.LocalPosition = point + normal * Lift * scale;
        patch.Transform.LocalRotation = MathUtil.FromToRotation(Vector3.UnitY, normal);
        patch.Transform.LocalScale = new Vector3(scale);

        var toPatch = patch.Transform.WorldToLocal;
        var material = patch.Material!;
        var halfSide = 0f;
        var left = PlaceFoot("_LeftFoot", "_LeftDepth", HumanBone.LeftFoot, HumanBone.LeftToes);
        var right = PlaceFoot("_RightFoot", "_RightDepth", HumanBone.RightFoot, HumanBone.RightToes);
        var altitude = MathUtil.Clamp01(MathF.Min(left, right) / Reach);
        var radius = float.Lerp(RadiusOnGround, RadiusAloft, altitude);

        // The patch is no larger than what shows of it, since a software rasteriser pays for every pixel.
        halfSide = MathF.Min(MathF.Max(halfSide, 2 * radius), LargestHalfSide);
        patch.Transform.LocalScale = new Vector3(scale * halfSide);
        material.SetFloat("_HalfSide", halfSide);
        material.SetFloat("_Radius", radius);
        material.SetFloat("_Altitude", altitude);
        material.SetColor("_Tint", Tint with { A = Strength });

        float PlaceFoot(string line, string depth, HumanBone foot, HumanBone toes)
        {
            var ankle = animator!.GetBone(foot)?.Transform.Position ?? point;
            var heel = Vector3.Transform(ankle, toPatch);
            var tip = Vector3.Transform(animator.GetBone(toes)?.Transform.Position ?? ankle, toPatch);
            var height = MathF.Max(MathF.Min(heel.Y, tip.Y) - AnkleHeight, 0);
            material.SetVector(line, new Vector4(heel.X, heel.Z, tip.X, tip.Z));
            material.SetFloat(depth, 1 - MathUtil.Clamp01(height / FootReach));
            halfSide = MathF.Max(halfSide, new Vector2(tip.X, tip.Z).Length() + FootMargin);
            return height;
        }
    }
}
