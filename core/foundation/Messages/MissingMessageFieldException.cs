namespace KelvoCore.Common;

/// <summary>Stored data lacks a sub-message that its reader cannot do without.</summary>
public sealed class MissingMessageFieldException(string fieldName)
    : InvalidOperationException($"The required field {fieldName} is missing.")
{
    /// <summary>The field as "Message.field".</summary>
    public string FieldName => fieldName;
}
