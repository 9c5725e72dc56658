using Kelvo.Main.Character;
using Kelvo.Main.Character.Model;

namespace Kelvo.Main;

// What an upload to the sharing service leaves behind, from the share sheet or from a room.
public sealed partial class MainViewModel
{
    /// <summary>Saves the ids that the service has just given. They may come after a logout.</summary>
    internal void SaveHubIds(CharacterModel character, ModelModel uploaded)
    {
        model.KeepHubIds(character, uploaded);
        SaveState(skipThumbnails: true);
    }
}
