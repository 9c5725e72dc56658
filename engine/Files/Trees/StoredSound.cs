using Kelvo.Engine.Sound;

namespace Kelvo.Engine.Files;

/// <summary>A sound, as the Ogg file that it came from.</summary>
internal sealed record StoredSound(string Name, byte[] Ogg) : StoredResource
{
    public static StoredSound Of(AudioClip clip) => new(clip.Name, clip.Ogg);

    public override object Make(TreeReader reader) => new AudioClip(Name, Ogg);
}
