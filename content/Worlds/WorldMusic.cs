using Kelvo.Engine.Sound;

namespace Kelvo.Content.Worlds;

/// <summary>The pieces that <c>art/worlds/make/music.py</c> composes.</summary>
public static class WorldMusic
{
    /// <summary>A waltz, a dance as fast as the dancing clips, and a slow piece, in this order.</summary>
    public static AudioClip[] Load(string worldsFolder) =>
    [
        .. ((string[])["half-past-five", "cloud-hop", "window-seat"])
            .Select(name => new AudioClip(name, File.ReadAllBytes(Path.Combine(worldsFolder, "music", $"{name}.ogg")))),
    ];
}
