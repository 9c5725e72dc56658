namespace Kelvo.Engine.Files;

/// <summary>A file of any format that a setting holds as a <see cref="TextAsset"/>.</summary>
internal sealed record StoredText(string Name, byte[] Bytes) : StoredResource
{
    public override object Make(TreeReader reader) => new TextAsset(Bytes) { Name = Name };
}
