using Kelvo.Engine.Files;

namespace Kelvo.Util;

/// <summary>Finds the folder of what the user has made.</summary>
public static class PlatformPath
{
    public static string GetSavePath() => Folders.Files;
}

/// <summary>Names the same folder for the load paths of addressable assets.</summary>
public static class AddressablePath
{
    public static string BasePath => PlatformPath.GetSavePath();
}
