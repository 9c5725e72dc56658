/*
 * Gives picker tests a user with models on the local sharing service, and the waits they need.
 * Models are written straight into the service's records, so a list sees them only when it is next
 * loaded. The waits step the host until the picker reports an outcome.
 */
using Kelvo.Engine.Scenes;
using Kelvo.LocalServices;
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.Player;

namespace Kelvo.Tests;

/// <summary>A program whose user can be given models on the sharing service.</summary>
public abstract class PickerTest : ProgramTest
{
    protected const string OwnPath = "/api/account/character_models", HeartsPath = "/api/hearts";

    protected ModelsViewModel Picker => App.Stage.Models;

    protected static string? NameOf(SceneObject model) => model.GetComponent<ModelInfo>()?.Name;

    /// <summary>Gives Ada the models "Own 1" and so on, of which the list shows the last first.</summary>
    protected void AddOwnModels(int count)
    {
        var records = App.Services.Records;
        var ada = records.Accounts.Enter("Ada");
        for (var number = 1; number <= count; number++)
        {
            var sample = number % 2 == 0 ? "Ren" : "Shiori";
            using var portrait = Receive($"{sample}-portrait.png");
            // Only the last model, which the list shows first, gets a full sample file; the others
            // get a small generated one.
            using var file = number == count ? Receive($"{sample}.vrm") : Receive("small.vrm", Uploads.Vrm());
            var model = records.Models.Add(ada, null, new() { Character = new($"Own {number}"), Portrait = portrait });
            records.Versions.Add(model, file, new VendorNotes());
        }

        IncomingFile Receive(string name, byte[]? bytes = null) => records.Files.Receive(
            name, new MemoryStream(bytes ?? File.ReadAllBytes(Path.Combine(RunningProgram.Content, "samples", name))));
    }

    protected void WaitForList()
    {
        // An empty list and an error end the wait too, so callers must check which outcome they
        // got.
        Host.StepUntil(() => Picker.ShowModels || Picker.HasNoModels || Picker.HasModelListLoadError);
        Host.Step(2);
    }

    /// <summary>
    /// Returns at once when the list is empty.
    /// </summary>
    protected void WaitForPortraits() => Host.StepUntil(() => Picker.Models.All(entry => entry.HasThumbnailImage));
}
