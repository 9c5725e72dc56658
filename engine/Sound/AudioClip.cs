using NVorbis;

namespace Kelvo.Engine.Sound;

/// <summary>A sound in Ogg Vorbis, mono or stereo. It stays packed, and each source that plays it decodes as it goes.</summary>
public sealed class AudioClip : EngineObject
{
    /// <exception cref="InvalidDataException">The bytes are no such sound.</exception>
    public AudioClip(string name, byte[] ogg)
    {
        Name = name;
        Ogg = ogg;
        try
        {
            using var reader = Open();
            Channels = reader.Channels;
            SampleRate = reader.SampleRate;
            Length = (float)reader.TotalTime.TotalSeconds;
        }
        catch (Exception error)
        {
            // The decoder throws whatever a damaged file leads it into.
            throw new InvalidDataException($"The sound \"{name}\" cannot be read as Ogg Vorbis.", error);
        }

        if (Channels is < 1 or > 2 || SampleRate is < 4000 or > 192_000)
            throw new InvalidDataException($"\"{name}\" cannot be played with {Channels} channels at {SampleRate} Hz.");
    }

    /// <summary>The length in seconds.</summary>
    public float Length { get; }

    public int Channels { get; }

    public int SampleRate { get; }

    internal byte[] Ogg { get; }

    /// <summary>A decoder at the start. It is never asked to seek, which now and then gives wrong samples or hangs.</summary>
    internal VorbisReader Open() => new(new MemoryStream(Ogg, writable: false));
}
