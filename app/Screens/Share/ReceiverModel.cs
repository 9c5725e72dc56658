namespace Kelvo.Main.Share.Receiver;

/// <summary>One row of the share sheet.</summary>
public sealed class ReceiverModel(string id, Sprite? image, string name, string? url, ReceiverType type)
{
    public readonly string id = id;
    public readonly Sprite? image = image;
    public readonly string name = name;
    public readonly ReceiverType type = type;

    /// <summary>The path of its page on the site.</summary>
    public readonly string? url = url;
}
