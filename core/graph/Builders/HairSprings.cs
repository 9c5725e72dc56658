/*
 * Builds the spring-bone settings for one group of hair bones. Stiffness, gravity power and hit
 * radius come from the group, while drag, the downward direction and the collider spheres are the
 * same for every group. The collider table is made anew on each call, so no two settings share its
 * arrays.
 */
using KelvoCore.Common.SpecificTypes;
using KelvoCore.ModelIR.Attachment.Scene;
using Sphere = (float X, float Y, float Z, float Radius);

namespace KelvoCore.Editing;

/// <summary>How chains of hair swing, and the spheres on head, body and arms that keep them outside the character.</summary>
internal static class HairSprings
{
    public static SerializableVRMSpringBoneAttachmentSettings SettingsFor(HairBoneGroup group, string rootBoneId) => new()
    {
        Comment = "Hair",
        StiffnessForce = group.VRMSpringBoneStiffness,
        GravityPower = group.VRMSpringBoneGravity,
        GravityDir = -Vector3.UnitY,
        DragForce = 0.4f,
        HitRadius = group.VRMSpringBoneColliderRadius,
        RootBonesId = [rootBoneId],
        ColliderGroups = GetColliderGroups(),
    };

    /// <summary>
    /// Each tuple is an offset in X, Y and Z followed by a radius. Arm and hand spheres are written
    /// once, for the right side.
    /// </summary>
    private static SerializableVRMSpringBoneColliderGroup[] GetColliderGroups() =>
    [
        Group("J_Bip_C_Head", (0, 0.1f, -0.0144f, 0.1f)),
        .. LeftAndRight("UpperArm", (0, -0.01f, 0, 0.05f), (0.075f, -0.01f, 0, 0.05f), (0.15f, -0.01f, 0, 0.05f)),
        .. LeftAndRight("LowerArm", (0, 0, 0, 0.03f), (0.05f, 0, 0, 0.035f), (0.1f, 0, 0, 0.03f), (0.15f, 0, 0, 0.03f)),
        .. LeftAndRight("Hand", (0.02f, 0, 0, 0.03f)),
        Group("J_Bip_C_UpperChest", (0, 0, 0.01f, 0.1f), (-0.05f, 0.065f, -0.01f, 0.07f), (0.05f, 0.065f, -0.01f, 0.07f)),
        Group("J_Bip_C_Spine", (0, 0, 0, 0.12f)),
        Group("J_Bip_C_Neck", (0, 0.03f, 0.013f, 0.05f)),
    ];

    /// <summary>
    /// Mirrors the spheres across X for the left bone: (0.075, -0.01, 0, 0.05) on the right becomes
    /// (-0.075, -0.01, 0, 0.05) on the left, with the radius unchanged.
    /// </summary>
    private static SerializableVRMSpringBoneColliderGroup[] LeftAndRight(string bone, params Sphere[] right) =>
    [
        Group($"J_Bip_L_{bone}", [.. right.Select(static sphere => sphere with { X = -sphere.X })]),
        Group($"J_Bip_R_{bone}", right),
    ];

    private static SerializableVRMSpringBoneColliderGroup Group(string bone, params Sphere[] spheres) => new()
    {
        AttachedBoneName = bone,
        Colliders = Array.ConvertAll(spheres, static sphere =>
            new SerializableVRMSpringBoneSphereCollider { Offset = new(sphere.X, sphere.Y, sphere.Z), Radius = sphere.Radius }),
    };
}
