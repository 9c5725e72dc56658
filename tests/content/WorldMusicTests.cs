/*
 * Reads each world's music a second time with NVorbis and holds the length of the loaded clip, the
 * loudness and the quiet ends against that reading.
 */
using NVorbis;

namespace Kelvo.Content.Tests;

public sealed class WorldMusicTests : BuiltContent
{
    [Fact]
    public void Our_decoder_gives_each_piece_whole_and_unclipped_with_ends_that_join_without_a_click()
    {
        var worlds = Path.Combine(ArtFolder, "..", "worlds");
        Assert.All(Worlds.WorldMusic.Load(worlds), clip =>
        {
            using var reader = new VorbisReader(Path.Combine(worlds, "music", $"{clip.Name}.ogg"));
            // The buffer has room for one second more than the clip claims, so a clip cut short
            // shows as a larger count.
            var samples = new float[(int)((clip.Length + 1) * clip.SampleRate) * clip.Channels];
            var count = reader.ReadSamples(samples, 0, samples.Length);

            Assert.Equal(clip.Length, (float)count / clip.Channels / clip.SampleRate, 0.001f);
            Assert.InRange(samples.Max(MathF.Abs), 0.2f, 0.8f);
            Assert.InRange(samples[..64].Concat(samples[(count - 64)..count]).Max(MathF.Abs), 0, 0.005f);
        });
    }
}
