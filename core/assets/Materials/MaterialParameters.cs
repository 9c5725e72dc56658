/*
 * Defines the material parameters whose default is a colour, number, matrix or vector. The generic
 * base holds the key and the default, and each sealed class adds the conversion to and from its
 * own message type. Colours, matrices and vectors are nested messages, so they pass through
 * Required and ToEngine when read and through ToKelvo when written; a float is copied as it is.
 */
using Kelvo.Engine;
using KelvoCore.Common.Types.Serializable;

namespace KelvoCore.Common.AssetTypes;

/// <summary>A parameter of a material whose default is a plain value.</summary>
public abstract class MaterialValueParameter<T> where T : struct
{
    public string Key { get; set; } = "";
    /// <summary>
    /// T is a struct, so this is never null; before loading it is the type's default, such as 0 for
    /// a float.
    /// </summary>
    public T DefaultValue { get; set; }
}

public sealed class MaterialColorParameter : MaterialValueParameter<Color>, IProtobufConvertibleObject<Pb.MaterialColorParameter>
{
    /// <summary>
    /// Writes the Key property, not the key of any dictionary that holds the parameter, so the two
    /// must be kept equal when one is changed.
    /// </summary>
    public Pb.MaterialColorParameter ToProtobuf() => new() { Key = Key, DefaultValue = DefaultValue.ToKelvo() };

    public void FromProtobuf(Pb.MaterialColorParameter serialized)
    {
        Key = serialized.Key;
        DefaultValue = Required(serialized.DefaultValue, "MaterialColorParameter.default_value").ToEngine();
    }
}

public sealed class MaterialFloatParameter : MaterialValueParameter<float>, IProtobufConvertibleObject<Pb.MaterialFloatParameter>
{
    public Pb.MaterialFloatParameter ToProtobuf() => new() { Key = Key, DefaultValue = DefaultValue };

    public void FromProtobuf(Pb.MaterialFloatParameter serialized)
    {
        Key = serialized.Key;
        // A float field cannot be null, so there is nothing for Required to check.
        DefaultValue = serialized.DefaultValue;
    }
}

public sealed class MaterialMatrixParameter
    : MaterialValueParameter<Matrix4x4>, IProtobufConvertibleObject<Pb.MaterialMatrixParameter>
{
    public Pb.MaterialMatrixParameter ToProtobuf() => new() { Key = Key, DefaultValue = DefaultValue.ToKelvo() };

    public void FromProtobuf(Pb.MaterialMatrixParameter serialized)
    {
        Key = serialized.Key;
        DefaultValue = Required(serialized.DefaultValue, "MaterialMatrixParameter.default_value").ToEngine();
    }
}

public sealed class MaterialVectorParameter
    : MaterialValueParameter<Vector4>, IProtobufConvertibleObject<Pb.MaterialVectorParameter>
{
    public Pb.MaterialVectorParameter ToProtobuf() => new() { Key = Key, DefaultValue = DefaultValue.ToKelvo() };

    public void FromProtobuf(Pb.MaterialVectorParameter serialized)
    {
        Key = serialized.Key;
        DefaultValue = Required(serialized.DefaultValue, "MaterialVectorParameter.default_value").ToEngine();
    }
}
