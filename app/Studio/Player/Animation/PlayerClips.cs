using Kelvo.Engine.Animation;

namespace Kelvo.Studio.Player;

/// <summary>Names a player's movement whatever the character's type, so that one name serves all members of a room.</summary>
public static class PlayerClips
{
    /// <summary>A clip with nothing but the name of a state, such as "wave", in which each controller has its own.</summary>
    public static AnimationClip Named(string state) => AnimationClip.Parse(state, """{ "tracks": {} }""");
}
