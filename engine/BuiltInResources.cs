namespace Kelvo.Engine;

/// <summary>Finds the files that ship beside the program: every project's <c>Resources/</c> folder, merged into one.</summary>
public static class BuiltInResources
{
    public static string Root { get; } = Path.Combine(AppContext.BaseDirectory, "Resources");

    /// <summary>The full path of a resource such as "Shaders/Toon.glsl", or null when there is none.</summary>
    public static string? Find(string path)
    {
        // Downloaded scenes name built-in resources too, and must reach nothing else.
        var file = Path.GetFullPath(path, Root);
        return file.StartsWith(Root + Path.DirectorySeparatorChar, StringComparison.Ordinal) && File.Exists(file) ? file : null;
    }

    /// <summary>The full path of a resource that must be there.</summary>
    public static string Require(string path) =>
        Find(path) ?? throw new FileNotFoundException($"The built-in resource \"{path}\" is missing.", path);
}
