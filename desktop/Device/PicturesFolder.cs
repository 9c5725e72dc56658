namespace Kelvo.Desktop;

/// <summary>The folder that photos are saved to. No file in it is ever overwritten.</summary>
public sealed class PicturesFolder(string folder)
{
    /// <summary>"Kelvo" in the user's pictures folder.</summary>
    public static PicturesFolder OfUser => new(Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.DoNotVerify), "Kelvo"));

    /// <summary>Returns the path of the new file: "photo.png", or else "photo (2).png" and so on.</summary>
    public string Add(string fileName, byte[] bytes)
    {
        if (fileName is "" or "." or ".." || fileName.IndexOfAny(Path.GetInvalidFileNameChars()) >= 0)
            throw new ArgumentException($"\"{fileName}\" is not the name of a file.", nameof(fileName));

        Directory.CreateDirectory(folder);
        var file = CreateNew(fileName);
        try
        {
            using (file)
            {
                file.Write(bytes);
                file.Flush(flushToDisk: true);
            }
        }
        catch (IOException)
        {
            File.Delete(file.Name);
            throw;
        }

        return file.Name;
    }

    private FileStream CreateNew(string fileName)
    {
        for (var number = 1; ; number++)
        {
            var numbered = $"{Path.GetFileNameWithoutExtension(fileName)} ({number}){Path.GetExtension(fileName)}";
            var path = Path.Combine(folder, number == 1 ? fileName : numbered);
            try
            {
                return new FileStream(path, FileMode.CreateNew, FileAccess.Write);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException && Path.Exists(path))
            {
                // The name is taken, perhaps by another window in this very moment.
            }
        }
    }
}
