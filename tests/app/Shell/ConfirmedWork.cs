using System.Security.Cryptography;
using Kelvo.Main;
using KelvoCore.Editing;

namespace Kelvo.Tests;

/// <summary>
/// Remembers every model that has been saved, and misses any that goes or changes although its user has not asked for that.
/// </summary>
internal sealed class ConfirmedWork(RunningProgram app)
{
    private readonly Dictionary<string, string> hashes = [];
    private Dictionary<string, Kept> known = [];
    private MainViewModel? window;
    private Overlay overlay;
    private string? editedModel, edit;

    /// <summary>The edited model, with what it was before a save that the disk has refused.</summary>
    private Kept? refused;

    /// <summary>To be called before each act, since only that can confirm or delete anything.</summary>
    public void Look()
    {
        window = app.Main;
        overlay = window.ActiveOverlay;
        editedModel = app.Main.IsEditing ? app.Model.modelEditor!.ModelId : null;
        edit = editedModel is null || app.Editor.IsLoading ? null : HashOf(Copy(app.Editor.Context).Serialize());
    }

    /// <summary>To be called before an act whose save the disk will refuse.</summary>
    public void LookBeforeRefusal()
    {
        Look();
        refused = known.GetValueOrDefault(editedModel!);
    }

    /// <summary>Takes all as it is now.</summary>
    public void Forget()
    {
        known = ReadAll();
        refused = null;
    }

    /// <summary>Returns what has been lost since <see cref="Look"/>, or null.</summary>
    public string? FindLoss()
    {
        if (app.Model.persistency.RecoveryPath is { } path)
            return $"The state could not be read: {path}";

        var former = known;
        known = ReadAll();
        foreach (var (id, kept) in former)
        {
            if (!known.TryGetValue(id, out var found))
            {
                if (overlay is not (Overlay.DeleteCharacterConfirmation or Overlay.DeleteModelConfirmation
                    or Overlay.DeleteAccountDataConfirmation))
                    return $"{kept} is gone.";
            }
            else if (found.Hash != kept.Hash && found != refused)
            {
                if (id != editedModel || overlay == Overlay.ModelEditionsCancellation)
                    return $"{kept} has changed unasked.";

                if (edit is not null && found.Hash != edit)
                    return $"{kept} is not what was confirmed.";
            }
        }

        // A refused edit is current until it is discarded, or until the program is killed. Whoever closes the window while it
        // asks whether to discard has not answered.
        if (refused is not null && !app.Main.IsEditing)
        {
            if (overlay == Overlay.ModelEditionsCancellation && window == app.Main && !known.ContainsValue(refused))
                return $"{refused} is not what it was before the edit that was discarded.";

            refused = null;
        }

        return null;
    }

    private static Context Copy(Context edited) =>
        new(edited.RestorationInfo, edited.UpdateInfo, edited.ActiveModel.CloneSpecificDeep(), edited.ModelType);

    private static string HashOf(byte[] bytes) => Convert.ToHexString(SHA256.HashData(bytes));

    private Dictionary<string, Kept> ReadAll() => app.Model.persistency.AllState.Accounts
        .SelectMany(account => account.Characters).Where(character => !character.IsTemporary)
        .SelectMany(character => character.Models.Select(model => (character.Name, Model: model)))
        .ToDictionary(item => item.Model.Id, item => new Kept(item.Name, item.Model.Name, Read(item.Model.Id)));

    private string Read(string modelId)
    {
        var store = app.Model.persistency;
        if (store.GetKelvoFileFullPathForId(modelId) is not { } path)
            return "no file";

        // No file is ever rewritten.
        return hashes.TryGetValue(path, out var hash) ? hash : hashes[path] = HashOf(store.ReadSideFile(path));
    }

    private sealed record Kept(string Character, string Model, string Hash);
}
