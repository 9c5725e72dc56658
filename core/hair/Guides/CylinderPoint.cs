/*
 * Keeps one position and rotation of a guide together with an outline given as angle and radius
 * pairs, and converts them between engine vectors and protobuf messages. Guide holds lists of
 * these points.
 */
using KelvoCore.Common.Types.Serializable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>An oriented point of a guide with a polar outline about it.</summary>
public sealed class CylinderPoint : IProtobufConvertibleObject<Pb.Specifics.CylinderPoint>
{
    public Vector3 position;
    public Quaternion quaternion;
    /// <summary>
    /// Needs a list before cloning or saving, because both enumerate it; the list may be empty.
    /// </summary>
    public List<AngleRadius> hull = null!;

    /// <summary>
    /// AngleRadius is a struct, so copying the list also copies its pairs, and edits to the clone's
    /// outline stay there.
    /// </summary>
    public CylinderPoint CloneDeeply() => new() { position = position, quaternion = quaternion, hull = [.. hull] };

    public Pb.Specifics.CylinderPoint ToProtobuf() => new()
    {
        Position = position.ToKelvo(),
        Quaternion = quaternion.ToKelvo(),
        Hull = { hull.Select(pair => pair.ToProtobuf()) },
    };

    public void FromProtobuf(Pb.Specifics.CylinderPoint serialized)
    {
        position = Required(serialized.Position, "CylinderPoint.position").ToEngine();
        quaternion = Required(serialized.Quaternion, "CylinderPoint.quaternion").ToEngine();
        // Stored order is kept, and an empty hull gives an empty list.
        hull = [.. serialized.Hull.Select(Read<AngleRadius, Pb.Specifics.AngleRadius>)];
    }
}

/// <summary>One point of a polar outline.</summary>
public struct AngleRadius : IProtobufConvertibleObject<Pb.Specifics.AngleRadius>
{
    public float angle;
    public float radius;

    public readonly Pb.Specifics.AngleRadius ToProtobuf() => new() { Angle = angle, Radius = radius };

    public void FromProtobuf(Pb.Specifics.AngleRadius serialized)
    {
        angle = serialized.Angle;
        radius = serialized.Radius;
    }
}
