namespace Kelvo.Desktop;

/// <summary>Tells the user what is wrong with the settings file, and on which line.</summary>
public sealed class SettingsException(string path, int? line, string fault)
    : Exception(line is null ? $"{path}: {fault}" : $"{path}, line {line}: {fault}")
{
    /// <summary>Counted from 1; null when the file could not be read at all.</summary>
    public int? Line => line;
}
