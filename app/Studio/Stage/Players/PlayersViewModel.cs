/*
 * Keeps the list of model entries as an immutable array that is replaced on each change, so that
 * views hear of it through the property. Entries are found by their SceneObject.
 */
using System.Collections.Immutable;
using Kelvo.Engine.Scenes;

namespace Kelvo.Main.Studio.Stage;

/// <summary>The models on the stage, the player's own among them.</summary>
public sealed class PlayersViewModel(StageViewModel stage) : ViewModel(stage.Resources)
{
    public ImmutableArray<Player.PlayerViewModel> Players { get; set => Set(ref field, value); } = [];

    public void AddItem(SceneObject vrmObject) =>
        Players = Players.Add(new Player.PlayerViewModel(Resources, new Player.PlayerModel(vrmObject), stage));

    public void RemoveItem(SceneObject vrmObject)
    {
        // An object without an entry is ignored, so a repeated removal does no harm.
        if (Players.FirstOrDefault(entry => entry.VrmObject == vrmObject) is not { } removed)
            return;

        // The entry leaves the list before its thumbnail is destroyed, so the published list no
        // longer holds an entry whose texture is gone.
        Players = Players.Remove(removed);
        removed.DestroyThumbnailImage();
    }

    public void SelectItem(SceneObject vrmObject)
    {
        // Setting true makes the entry call the stage's SelectModel; setting false only updates
        // the entry itself.
        foreach (var entry in Players)
            entry.IsSelected = entry.VrmObject == vrmObject;
    }

    public void ResetItems()
    {
        // The loop walks the array as it was at the start. RemoveItem puts a new array in the
        // property and leaves this one untouched, so no entry is skipped.
        foreach (var entry in Players)
            RemoveItem(entry.VrmObject);
    }
}
