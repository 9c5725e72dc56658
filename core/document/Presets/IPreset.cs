namespace KelvoCore.Common.TransferableTypes;

/// <summary>What a preset and a preset group have in common: a place in the catalogue, and the slot that they fill.</summary>
public interface IPreset
{
    TransferableHeader Header { get; }
    string TypeId { get; }
}
