/*
 * Pairs an editable element's key and type with the value read for it.
 * SpecificCollection.GetParameter calls one of the two factories, which fills just the payload
 * that fits Type; the getter of the other payload throws, so readers should look at Type first.
 */
using Kelvo.Engine;
using KelvoCore.Common.TransferableTypes;

namespace KelvoCore.Editing;

/// <summary>The editor's read-only view of one slider or colour picker of a group, with its value.</summary>
public sealed class TransferableGroupParameterInfo
{
    private TransferableGroupBoneTransformParameterInfo? boneTransform;
    private TransferableGroupColorParameterInfo? color;

    public string Key { get; }
    public TransferableGroupEditableElementType Type { get; }
    public TransferableGroupBoneTransformParameterInfo BoneTransform => boneTransform
        ?? throw new InvalidOperationException("The parameter is no bone transform.");
    public TransferableGroupColorParameterInfo Color => color
        ?? throw new InvalidOperationException("The parameter is no colour.");

    /// <summary>
    /// Private, so that instances come from the factories, which set the payload right after this
    /// check. An element of the other type is refused before anything is stored.
    /// </summary>
    private TransferableGroupParameterInfo(TransferableGroupEditableElement element, TransferableGroupEditableElementType type)
    {
        if (element.Type != type)
            throw new ArgumentException($"{element.Key} is not a {type} element.", nameof(element));

        Key = element.Key;
        Type = type;
    }

    public static TransferableGroupParameterInfo CreateBoneTransform(TransferableGroupEditableElement element, float value) =>
        new(element, TransferableGroupEditableElementType.BoneTransform) { boneTransform = new(value) };

    /// <summary>
    /// In the initialiser, the left color is the private field and the right one is the parameter.
    /// </summary>
    public static TransferableGroupParameterInfo CreateColor(TransferableGroupEditableElement element, Color color) =>
        new(element, TransferableGroupEditableElementType.Color) { color = new(color) };
}

/// <summary>The weight of a pose parameter.</summary>
public sealed record TransferableGroupBoneTransformParameterInfo(float Value);

/// <summary>The value of a colour element.</summary>
public sealed record TransferableGroupColorParameterInfo(Color Color);
