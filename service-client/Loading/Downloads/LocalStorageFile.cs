using System.Text;
using Kelvo.Engine.Files;

namespace KelvoSDK;

/// <summary>Reads and writes the file behind <see cref="LocalStorage"/>.</summary>
public static class LocalStorageFile
{
    /// <returns>The empty text when there is no file.</returns>
    public static string ReadJson() =>
        File.Exists(PathUtil.LocalStorageFilePath) ? File.ReadAllText(PathUtil.LocalStorageFilePath) : "";

    public static void WriteJson(string json) => SafeFile.Replace(PathUtil.LocalStorageFilePath, Encoding.UTF8.GetBytes(json));

    internal static void SetAside() =>
        File.Move(PathUtil.LocalStorageFilePath, $"{PathUtil.LocalStorageFilePath}.broken", overwrite: true);
}
