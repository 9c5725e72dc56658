using Kelvo.Engine.Files;

namespace Kelvo.Util;

/// <summary>Finds the folder of what the user has made.</summary>
public static class PlatformPath
{
    public static string GetSavePath() => Folders.Files;
}
