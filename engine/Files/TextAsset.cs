namespace Kelvo.Engine.Files;

/// <summary>Raw bytes from a bundle. Every load makes a new array, which its receiver may keep.</summary>
public sealed class TextAsset(byte[] bytes) : EngineObject
{
    public byte[] Bytes => bytes;
}
