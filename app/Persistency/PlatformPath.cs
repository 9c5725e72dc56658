using Kelvo.Engine.Files;

namespace Kelvo.Util;

/// <summary>Finds the folder of what the user has made.</summary>
public static class PlatformPath
{
    public static string GetSavePath() => Folders.Files;
}

/// <summary>The folder that the load paths of addressed assets start from.</summary>
public static class AddressablePath
{
    public static string BasePath => PlatformPath.GetSavePath();
}
