/*
 * Holds one collision sphere, converts it to and from its protobuf message, and makes the engine
 * collider from it.
 */
using Kelvo.Engine.Animation;
using KelvoCore.Common;
using KelvoCore.Common.Types.Serializable;

namespace KelvoCore.ModelIR.Attachment.Scene;

/// <summary>A sphere in the local axes of its bone.</summary>
public sealed class SerializableVRMSpringBoneSphereCollider : IProtobufConvertibleObject<Pb.VRMSpringBoneSphereCollider>
{
    public Vector3 Offset { get; set; }
    public float Radius { get; set; }

    public Pb.VRMSpringBoneSphereCollider ToProtobuf() => new() { Offset = Offset.ToKelvo(), Radius = Radius };

    public void FromProtobuf(Pb.VRMSpringBoneSphereCollider serialized)
    {
        Offset = Required(serialized.Offset, "VRMSpringBoneSphereCollider.offset").ToEngine();
        Radius = serialized.Radius;
    }

    /// <summary>
    /// Offset and radius take the same factor: at scale 2, offset (0, 1, 0) and radius 0.5 become
    /// (0, 2, 0) and 1. The stored values stay unscaled.
    /// </summary>
    public SpringCollider ToObject(float scale) => new() { Offset = Offset * scale, Radius = Radius * scale };
}
