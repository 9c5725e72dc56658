using Kelvo.Engine.Animation;
using KelvoCore.Common;

namespace KelvoCore.ModelIR.Attachment.Scene;

/// <summary>Spheres that move with one bone and push swaying chains away.</summary>
public sealed class SerializableVRMSpringBoneColliderGroup : IProtobufConvertibleObject<Pb.VRMSpringBoneColliderGroup>
{
    public string AttachedBoneName { get; set; } = "";
    public SerializableVRMSpringBoneSphereCollider[] Colliders { get; set; } = [];

    public Pb.VRMSpringBoneColliderGroup ToProtobuf() =>
        new() { AttachedBoneName = AttachedBoneName, Colliders = { Colliders.Select(sphere => sphere.ToProtobuf()) } };

    public void FromProtobuf(Pb.VRMSpringBoneColliderGroup serialized)
    {
        AttachedBoneName = serialized.AttachedBoneName;
        Colliders = ReadAll<SerializableVRMSpringBoneSphereCollider, Pb.VRMSpringBoneSphereCollider>(serialized.Colliders);
    }

    /// <summary>Gives the component these spheres, grown by the mean scale of its bone.</summary>
    public void ToComponent(SpringColliderGroup component)
    {
        var bone = component.Transform.WorldScale;
        var scale = MathF.Cbrt(MathF.Abs(bone.X * bone.Y * bone.Z));
        component.Colliders = Array.ConvertAll(Colliders, sphere => sphere.ToObject(scale));
    }
}
