namespace Kelvo.Content.Packing;

public enum PackEntryKind
{
    Asset,
    Transferable,
    Group,
}

/// <summary>One line of the catalogue with its bytes. Assets have no type.</summary>
public sealed record PackEntry(PackEntryKind Kind, string ResourceName, string Id, string Type, byte[] Bytes);
