using System.ComponentModel.DataAnnotations;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.WorldActions.Audio;

/// <summary>The buttons of an <see cref="AudioPlayer"/>.</summary>
public enum AudioControlMode
{
    PlayOrPause,
    Next,

    /// <summary>Goes back one clip.</summary>
    Resume,
}

/// <summary>Presses a button of a music player. The music keeps its state when the use ends.</summary>
public sealed class AudioAction : WorldAction
{
    [Setting, Required]
    public AudioPlayer? AudioPlayer { get => field.OrNull(); set; }

    [Setting]
    public AudioControlMode Mode { get; set; }

    public override void Excute(PlayerCore playerCore)
    {
        switch (Mode)
        {
            case AudioControlMode.PlayOrPause:
                AudioPlayer?.PlayOrPause();
                break;
            case AudioControlMode.Next:
                AudioPlayer?.Next();
                break;
            case AudioControlMode.Resume:
                AudioPlayer?.Resume();
                break;
        }
    }
}
