using System.Security.Cryptography;
using Kelvo.Main;
using KelvoCore.Editing;

namespace Kelvo.Tests;

/// <summary>
/// Remembers every model on the disk, and misses any that goes or changes although its user has not asked for that.
/// </summary>
internal sealed class ConfirmedWork(RunningProgram app)
{
    private readonly Dictionary<string, string> hashes = [];
    private Dictionary<string, Kept> known = [];
    private Overlay overlay;
    private string? editedModel, edit;

    /// <summary>To be called before each act, since only that can confirm or delete anything.</summary>
    public void Look()
    {
        overlay = app.Main.ActiveOverlay;
        editedModel = app.Main.IsEditing ? app.Model.modelEditor!.ModelId : null;
        edit = editedModel is null || app.Editor.IsLoading ? null : HashOf(Copy(app.Editor.Context).Serialize());
    }

    /// <summary>Takes the disk as it is now.</summary>
    public void Forget() => known = ReadAll();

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
            else if (found.Hash != kept.Hash)
            {
                if (id != editedModel || overlay == Overlay.ModelEditionsCancellation)
                    return $"{kept} has changed unasked.";

                if (edit is not null && found.Hash != edit)
                    return $"{kept} is not what was confirmed.";
            }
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
        if (app.Model.persistency.GetKelvoFileFullPathForId(modelId) is not { } path || !File.Exists(path))
            return "no file";

        // No file is ever rewritten.
        return hashes.TryGetValue(path, out var hash) ? hash : hashes[path] = HashOf(File.ReadAllBytes(path));
    }

    private sealed record Kept(string Character, string Model, string Hash);
}
