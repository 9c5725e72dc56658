/*
 * Builds the audio action for a button's key and, with a world's first key, the player that later
 * keys find again under the "Music" root. Playing switches on the scenery motions that were
 * disabled until then, and pausing switches them off.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Sound;
using Kelvo.Studio.World.WorldActions;
using Kelvo.Studio.World.WorldActions.Audio;

namespace Kelvo.Content.Worlds.Things;

/// <summary>Gives a world its one music player, and buttons their keys of it.</summary>
internal static class Music
{
    private const float Volume = 0.6f;

    public static AudioAction Key(WorldScene world, Places.MusicKey key) => new()
    {
        AudioPlayer = world.Root("Music").GetComponent<AudioPlayer>() ?? AddPlayer(world),
        Mode = key switch
        {
            Places.MusicKey.Next => AudioControlMode.Next,
            Places.MusicKey.Previous => AudioControlMode.Resume,
            _ => AudioControlMode.PlayOrPause,
        },
    };

    private static AudioPlayer AddPlayer(WorldScene world)
    {
        var music = world.Root("Music");
        // Enabled is read once, when the first key is made, so a motion that is disabled by then
        // for any other reason is tied to the music too. Motions on inactive objects count as
        // well.
        Component[] moved = [.. world.Scenery.GetComponentsInTree<SceneryMotion>(includeInactive: true).Where(WaitsForMusic)];
        return music.AddComponent(new AudioPlayer
        {
            Source = music.AddComponent(new AudioSource { Volume = Volume }),
            Clips = WorldMusic.Load(Path.Combine(world.Folder, "..")),
            PlayEvent = new SceneEvent { Enables = moved },
            PauseEvent = new SceneEvent { Disables = moved },
        });
    }

    /// <summary>Music is the only event that the art's motions wait for.</summary>
    private static bool WaitsForMusic(SceneryMotion motion) => !motion.Enabled;
}
