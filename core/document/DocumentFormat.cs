namespace KelvoCore.Common.SpecificTypes;

/// <summary>The versions that documents and presets are written with, and what their readers derive from a header.</summary>
public static class DocumentFormat
{
    /// <summary>It is written into every header.</summary>
    public const int SchemaVersion = 5;

    /// <summary>The generation of a new document's content; the app's migrations raise older documents to it.</summary>
    public const int SpecificFormatVersion = 3;

    /// <summary>"F00" or "M00" where the resource name holds one of them, else empty.</summary>
    public static string ModelTypeOf(string resourceName) =>
        resourceName.Contains("F00") ? "F00" : resourceName.Contains("M00") ? "M00" : "";
}
