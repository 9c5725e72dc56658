namespace KelvoCore.Common;

/// <summary>Joins paths with forward slashes, the same way on every platform.</summary>
public static class PortablePath
{
    /// <summary>Skips empty parts; a part that begins with a slash discards what came before it.</summary>
    public static string Combine(params string[] paths)
    {
        ArgumentNullException.ThrowIfNull(paths);
        var joined = "";
        foreach (var path in paths)
        {
            ArgumentNullException.ThrowIfNull(path, nameof(paths));
            var part = path.Replace('\\', '/');
            if (joined.Length == 0 || part.StartsWith('/'))
                joined = part;
            else if (part.Length > 0)
                joined += joined.EndsWith('/') ? part : "/" + part;
        }

        return joined;
    }
}
