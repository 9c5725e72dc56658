namespace KelvoCore.Common.TransferableTypes;

/// <summary>The types of single presets, such as a garment or the lips.</summary>
public static class TransferableType
{
    /// <summary>The type of a kind, such as "Tops", for a model type, "F00" or "M00".</summary>
    public static string Of(string modelType, string kind) => $"TransferableType.{modelType}.{kind}";
}
