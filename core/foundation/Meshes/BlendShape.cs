/*
 * Converts a named list of frames to and from two message forms, which differ only in how each
 * frame stores its deltas: one message per vector, or packed bytes. Both directions hand the
 * frames one by one to BlendShapeFrame and keep their order. Reading replaces all three
 * properties, so nothing of the earlier state remains.
 */
namespace KelvoCore.Common.Types;

/// <summary>A named deformation of a mesh, given as frames.</summary>
public sealed class BlendShape : IProtobufConvertibleObject<Pb.BlendShape>, IProtobufConvertibleObject<Pb.RawBlendShape>
{
    /// <summary>The key by which weights find the shape.</summary>
    public string CompatKey { get; set; } = "";

    /// <summary>The shape's name in the engine's mesh.</summary>
    public string PhysicalKey { get; set; } = "";

    public BlendShapeFrame[] Frames { get; set; } = [];

    public Pb.BlendShape ToProtobuf() =>
        new() { CompatKey = CompatKey, PhysicalKey = PhysicalKey, Frames = { Frames.Select(frame => frame.ToProtobuf()) } };

    public void FromProtobuf(Pb.BlendShape serialized)
    {
        CompatKey = serialized.CompatKey;
        PhysicalKey = serialized.PhysicalKey;
        Frames = ReadAll<BlendShapeFrame, Pb.BlendShapeFrame>(serialized.Frames);
    }

    public Pb.RawBlendShape ToRawProtobuf() =>
        new() { CompatKey = CompatKey, PhysicalKey = PhysicalKey, Frames = { Frames.Select(frame => frame.ToRawProtobuf()) } };

    public void FromProtobuf(Pb.RawBlendShape serialized)
    {
        CompatKey = serialized.CompatKey;
        PhysicalKey = serialized.PhysicalKey;
        Frames = ReadAll<BlendShapeFrame, Pb.RawBlendShapeFrame>(serialized.Frames);
    }

    /// <summary>
    /// Explicit because C# can't overload on return type alone; generic code reaches the raw form
    /// through the interface.
    /// </summary>
    Pb.RawBlendShape IProtobufConvertibleObject<Pb.RawBlendShape>.ToProtobuf() => ToRawProtobuf();
}
