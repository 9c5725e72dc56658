namespace Kelvo.Persistency;

/// <summary>
/// The JPEG files of a model's look that a save is to write, by the id of the model or, for the face, of its character. An empty
/// one takes the stored picture away.
/// </summary>
public sealed record LookPictures
{
    public Dictionary<string, byte[]> Models { get; } = [];

    public Dictionary<string, byte[]> Characters { get; } = [];

    public Dictionary<string, byte[]> Portraits { get; } = [];

    public Dictionary<string, byte[]> FullBodies { get; } = [];
}
