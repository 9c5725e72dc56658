namespace Kelvo;

/// <summary>What the running program knows about its own build.</summary>
public static class AppInfo
{
    /// <summary>Three numbers, such as "1.2.3".</summary>
    public static string Version { get; } = typeof(AppInfo).Assembly.GetName().Version!.ToString(3);
}
