using KelvoCore.Common.TransferableTypes;

namespace KelvoCore.Editing;

/// <summary>The editor's read-only view of a worn preset group.</summary>
public sealed record TransferableGroupInfo(string Id, string Type, string ResourceName)
{
    public static TransferableGroupInfo CreateWithTransferableGroup(TransferableGroup transferableGroup) =>
        new(transferableGroup.Header.Id, transferableGroup.TypeId, transferableGroup.Header.ResourceName);
}
