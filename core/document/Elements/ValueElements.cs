/*
 * Defines the constants of a collection as an id, an optional name and a value. The base class
 * holds these and makes the copies; the derived classes add the conversion to and from their own
 * message. Copying assigns the value, except for a curve, which clones it so that copies don't
 * share one.
 */
using KelvoCore.Common.Types.Serializable;
using EngineColor = Kelvo.Engine.Color;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>A named constant of a collection; materials, texture layers and hair refer to it by its id.</summary>
public abstract class ValueElement<TSelf, TValue> : IIdentified where TSelf : ValueElement<TSelf, TValue>, new()
{
    public string Id { get; set; } = null!;
    public Pb.LocalizedString? Name { get; set; }
    public TValue Value { get; set; } = default!;

    /// <summary>
    /// The copy keeps the id, so whatever names the constant finds the copy in a cloned collection.
    /// The name is a mutable message and needs its own clone.
    /// </summary>
    public TSelf CloneSpecificDeep() => new() { Id = Id, Name = Name?.Clone(), Value = CopyOfValue() };

    /// <summary>
    /// To be overridden where plain assignment would leave the copy and the source with one mutable
    /// object.
    /// </summary>
    private protected virtual TValue CopyOfValue() => Value;
}

/// <summary>A colour constant; colour pickers change it in place.</summary>
public sealed class Color : ValueElement<Color, EngineColor>, IProtobufConvertibleObject<Pb.Specifics.Color>
{
    /// <summary>
    /// The name is handed over without cloning, so the element and its message refer to the same
    /// object; the other constants do likewise.
    /// </summary>
    public Pb.Specifics.Color ToProtobuf() => new() { Id = Id, Name = Name, Value = Value.ToKelvo() };

    /// <summary>
    /// A colour message without a value is an error and doesn't fall back to a default.
    /// </summary>
    public void FromProtobuf(Pb.Specifics.Color serialized)
    {
        Id = serialized.Id;
        Name = serialized.Name;
        Value = Required(serialized.Value, "Color.value").ToEngine();
    }
}

/// <summary>A number constant.</summary>
public sealed class Float : ValueElement<Float, float>, IProtobufConvertibleObject<Pb.Specifics.Float>
{
    public Pb.Specifics.Float ToProtobuf() => new() { Id = Id, Name = Name, Value = Value };

    /// <summary>
    /// Needs no check for presence, unlike the other constants: the number is a scalar field that
    /// can't be null, and reads as 0 when it was not set.
    /// </summary>
    public void FromProtobuf(Pb.Specifics.Float serialized)
    {
        Id = serialized.Id;
        Name = serialized.Name;
        Value = serialized.Value;
    }
}

/// <summary>A vector constant.</summary>
public sealed class Vector : ValueElement<Vector, Vector4>, IProtobufConvertibleObject<Pb.Specifics.Vector>
{
    public Pb.Specifics.Vector ToProtobuf() => new() { Id = Id, Name = Name, Value = Value.ToKelvo() };

    public void FromProtobuf(Pb.Specifics.Vector serialized)
    {
        Id = serialized.Id;
        Name = serialized.Name;
        Value = Required(serialized.Value, "Vector.value").ToEngine();
    }
}

/// <summary>A matrix constant.</summary>
public sealed class Matrix : ValueElement<Matrix, Matrix4x4>, IProtobufConvertibleObject<Pb.Specifics.Matrix>
{
    public Pb.Specifics.Matrix ToProtobuf() => new() { Id = Id, Name = Name, Value = Value.ToKelvo() };

    public void FromProtobuf(Pb.Specifics.Matrix serialized)
    {
        Id = serialized.Id;
        Name = serialized.Name;
        Value = Required(serialized.Value, "Matrix.value").ToEngine();
    }
}

/// <summary>A curve constant, such as the width of a strand from root to tip.</summary>
public sealed class Curve : ValueElement<Curve, Types.Curve>, IProtobufConvertibleObject<Pb.Specifics.Curve>
{
    public Pb.Specifics.Curve ToProtobuf() => new() { Id = Id, Name = Name, Value = Value.ToProtobuf() };

    /// <summary>
    /// Reads into a new curve, so a curve that was held before is left unchanged.
    /// </summary>
    public void FromProtobuf(Pb.Specifics.Curve serialized)
    {
        Id = serialized.Id;
        Name = serialized.Name;
        Value = new Types.Curve().From(serialized.Value, "Curve.value");
    }

    private protected override Types.Curve CopyOfValue() => Value.CloneDeep();
}
