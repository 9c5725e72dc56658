/*
 * Carries the settings of one spring bone between a protobuf message and plain properties, and
 * also tears down the collider groups of a live component. FromProtobuf fills an existing
 * instance, turning vectors into engine types and nested groups into their own serializable type;
 * ToProtobuf builds a new message from the same properties. Cleanup is static and reads none of
 * them: it works only on the component it is given.
 */
using Kelvo.Engine.Animation;
using KelvoCore.Common;
using KelvoCore.Common.Types.Serializable;

namespace KelvoCore.ModelIR.Attachment.Scene;

/// <summary>A group of swaying bone chains, with the parameters of VRM 0.x and bones given by name.</summary>
public sealed class SerializableVRMSpringBoneAttachmentSettings : IProtobufConvertibleObject<Pb.VRMSpringBoneAttachment>
{
    public string Comment { get; set; } = "";
    public float StiffnessForce { get; set; }
    public float GravityPower { get; set; }
    public Vector3 GravityDir { get; set; }
    public float DragForce { get; set; }

    /// <summary>This is only carried along: the centre is always the bone "Root".</summary>
    public string? CenterId { get; set; }

    public string[] RootBonesId { get; set; } = [];
    public float HitRadius { get; set; }
    public SerializableVRMSpringBoneColliderGroup[] ColliderGroups { get; set; } = [];

    /// <summary>
    /// Generated repeated fields have no setter, so the braces after RootBonesId and ColliderGroups
    /// add items to the collections that the new message already owns.
    /// </summary>
    public Pb.VRMSpringBoneAttachment ToProtobuf() => new()
    {
        Comment = Comment,
        StiffnessForce = StiffnessForce,
        GravityPower = GravityPower,
        GravityDir = GravityDir.ToKelvo(),
        DragForce = DragForce,
        CenterId = CenterId,
        RootBonesId = { RootBonesId },
        HitRadius = HitRadius,
        ColliderGroups = { ColliderGroups.Select(group => group.ToProtobuf()) },
    };

    public void FromProtobuf(Pb.VRMSpringBoneAttachment serialized)
    {
        Comment = serialized.Comment;
        StiffnessForce = serialized.StiffnessForce;
        GravityPower = serialized.GravityPower;
        // A nested message can be null, unlike the numbers around it, so it goes through Required
        // before conversion.
        GravityDir = Required(serialized.GravityDir, "VRMSpringBoneAttachment.gravity_dir").ToEngine();
        DragForce = serialized.DragForce;
        CenterId = serialized.CenterId;
        RootBonesId = [.. serialized.RootBonesId];
        HitRadius = serialized.HitRadius;
        ColliderGroups =
            ReadAll<SerializableVRMSpringBoneColliderGroup, Pb.VRMSpringBoneColliderGroup>(serialized.ColliderGroups);
    }

    /// <summary>Takes the collider groups from a spring bone and destroys them.</summary>
    public static void Cleanup(SpringBone springBone)
    {
        var groups = springBone.ColliderGroups;
        // The component lets go of the groups first, so it never refers to destroyed ones.
        springBone.ColliderGroups = [];
        foreach (var group in groups)
            group?.DestroyNow();
    }
}
