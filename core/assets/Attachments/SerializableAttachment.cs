using KelvoCore.Common;

namespace KelvoCore.ModelIR.Attachment.Scene;

/// <summary>The asset of a behaviour that comes into the avatar with a part.</summary>
public sealed class SerializableAttachment : IProtobufConvertibleAsset<Pb.Attachment>
{
    public string ResourceName { get; set; } = "";

    /// <summary>Null when the asset has no body, or one of a kind that we do not know.</summary>
    public object? AttachmentBody { get; set; }

    public SerializableVRMSpringBoneAttachmentSettings? VrmSpringBoneAttachment =>
        AttachmentBody as SerializableVRMSpringBoneAttachmentSettings;

    public void FromProtobuf(Pb.Attachment serialized)
    {
        ResourceName = Required(serialized.AssetHeader, "Attachment.asset_header").ResourceName;
        if (serialized.VrmSpringBoneAttachment is { } body)
            AttachmentBody = Read<SerializableVRMSpringBoneAttachmentSettings, Pb.VRMSpringBoneAttachment>(body);
    }
}
