/*
 * Ties one adjustable control of a preset group to a value inside the preset named by
 * TransferableId. TransferableGroupEditableElement works as a tagged union: Type says which of the
 * two body classes the private body holds, and the typed getters check that tag before they hand
 * the body out. A body comes in through an internal constructor, FromProtobuf or a clone.
 * SpecificCollection.GetParameter switches on Type and looks the value up by the key or colour id
 * in the body.
 */
using KelvoCore.Common.SpecificTypes;
using ElementType = KelvoCore.Common.TransferableTypes.TransferableGroupEditableElementType;

namespace KelvoCore.Common.TransferableTypes;

public enum TransferableGroupEditableElementType
{
    BoneTransform,
    Color,
}

/// <summary>A slider or colour picker of a group: it stands for a value inside one of the worn presets.</summary>
public sealed class TransferableGroupEditableElement
    : IProtobufConvertibleObject<Pb.Transferables.TransferableGroupEditableElement>
{
    /// <summary>
    /// Has to match Type. Setting Type alone breaks the pair, and the typed getters,
    /// CloneSpecificDeep and ToProtobuf then throw.
    /// </summary>
    private object? body;

    public string Key { get; set; } = null!;
    public string TransferableId { get; set; } = null!;
    public ElementType Type { get; set; }

    public TransferableGroupEditableBoneTransformElement BoneTransformElement =>
        BodyOf<TransferableGroupEditableBoneTransformElement>(ElementType.BoneTransform);

    public TransferableGroupEditableColorElement ColorElement => BodyOf<TransferableGroupEditableColorElement>(ElementType.Color);

    /// <summary>
    /// Leaves Type at BoneTransform, the enum's zero value, with a null body, so both typed getters
    /// throw until FromProtobuf has run.
    /// </summary>
    public TransferableGroupEditableElement()
    {
    }

    /// <summary>
    /// Sets the tag and body together, but Key and TransferableId stay null until the caller fills
    /// them in.
    /// </summary>
    internal TransferableGroupEditableElement(TransferableGroupEditableBoneTransformElement pose)
    {
        Type = ElementType.BoneTransform;
        body = pose;
    }

    internal TransferableGroupEditableElement(TransferableGroupEditableColorElement color)
    {
        Type = ElementType.Color;
        body = color;
    }

    public TransferableGroupEditableElement CloneSpecificDeep()
    {
        var copy = (TransferableGroupEditableElement)MemberwiseClone();
        // MemberwiseClone copies only the reference, so without this step both elements would
        // share one body.
        copy.body = Type == ElementType.Color ? ColorElement.CloneSpecificDeep() : BoneTransformElement.CloneSpecificDeep();
        return copy;
    }

    public Pb.Transferables.TransferableGroupEditableElement ToProtobuf() => Type == ElementType.Color
        ? new() { Key = Key, TransferableId = TransferableId, ColorElement = ColorElement.ToProtobuf() }
        : new() { Key = Key, TransferableId = TransferableId, BoneTransformElement = BoneTransformElement.ToProtobuf() };

    /// <summary>
    /// Tests for a colour first, then for a pose. A message with neither throws, by which time Key
    /// and TransferableId are already overwritten. The cast to object gives the two arms a common
    /// tuple type.
    /// </summary>
    public void FromProtobuf(Pb.Transferables.TransferableGroupEditableElement serialized)
    {
        Key = serialized.Key;
        TransferableId = serialized.TransferableId;
        (Type, body) = serialized switch
        {
            { ColorElement: { } color } => (ElementType.Color, (object)new TransferableGroupEditableColorElement().From(color)),
            { BoneTransformElement: { } pose } =>
                (ElementType.BoneTransform, new TransferableGroupEditableBoneTransformElement().From(pose)),
            _ => throw new InvalidOperationException("The editable element has no body."),
        };
    }

    /// <summary>
    /// Checks both the tag and the runtime type: asking a Color element for its bone transform
    /// throws instead of returning null.
    /// </summary>
    private T BodyOf<T>(ElementType type) => Type == type && body is T typed ? typed : throw new InvalidOperationException();
}

/// <summary>Names a pose parameter of the preset.</summary>
public sealed class TransferableGroupEditableBoneTransformElement : PlainData<TransferableGroupEditableBoneTransformElement>,
    IProtobufConvertibleObject<Pb.Transferables.TransferableGroupEditableBoneTransformElement>
{
    public string Key { get; set; } = null!;

    public Pb.Transferables.TransferableGroupEditableBoneTransformElement ToProtobuf() => new() { Key = Key };

    public void FromProtobuf(Pb.Transferables.TransferableGroupEditableBoneTransformElement serialized) => Key = serialized.Key;
}

/// <summary>Names a colour element of the preset.</summary>
public sealed class TransferableGroupEditableColorElement : PlainData<TransferableGroupEditableColorElement>,
    IProtobufConvertibleObject<Pb.Transferables.TransferableGroupEditableColorElement>
{
    public string ColorId { get; set; } = null!;

    public Pb.Transferables.TransferableGroupEditableColorElement ToProtobuf() => new() { ColorId = ColorId };

    public void FromProtobuf(Pb.Transferables.TransferableGroupEditableColorElement serialized) => ColorId = serialized.ColorId;
}
