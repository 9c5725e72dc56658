using Kelvo.Engine.Network;

namespace Kelvo.Main.Studio.Stage;

/// <summary>A member of the room whom the user has tapped.</summary>
public sealed class PlayerViewModel(RoomPlayer player, RoomClient room, Resources resources) : ViewModel(resources)
{
    public string PlayerName => player.NickName;

    public bool CanKick => !player.IsHost && room.LocalPlayer is { IsHost: true };

    public void Kick()
    {
        if (CanKick)
            room.Kick(player);
    }
}
