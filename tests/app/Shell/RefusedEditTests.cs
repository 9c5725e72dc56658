/*
 * Dyes a character's hair, lets a script of acts happen to that edit, then restarts the program
 * and compares what lies on the disk with what lay there before. Each row of the theory is one
 * script, split at its commas and played in turn by Perform, which swaps the store's disk or
 * drives the editor, the save and the login. ReadLook must run once before the first edit and once
 * after the restart, with Ren selected both times.
 */
using System.Security.Cryptography;
using Kelvo.Main;
using Kelvo.Persistency;

namespace Kelvo.Tests;

/// <summary>What becomes of an edit that was confirmed, but that the disk has refused.</summary>
public sealed class RefusedEditTests : ProgramTest
{
    private StateStore Store => App.Model.persistency;

    /// <param name="acts">What happens after the hair has been dyed.</param>
    /// <param name="isKept">Whether the next start finds that hair in the model and its pictures, or else that of before.</param>
    [Theory]
    [InlineData("refuse, mend, discard", false)]
    [InlineData("refuse, refuse, mend, discard", false)]
    [InlineData("refuse, mend, save, discard", false)]
    [InlineData("refuse, discard, load another, mend, save", false)]
    [InlineData("refuse, discard, log out, mend", false)]
    [InlineData("refuse, kill", false)]
    [InlineData("refuse, mend, save, kill", true)]
    [InlineData("refuse, mend", true)]
    [InlineData("refuse, mend, ask", true)]
    [InlineData("refuse, mend, log out", true)]
    [InlineData("refuse, log out, mend", true)]
    [InlineData("refuse, mend, confirm, edit, discard", true)]
    [InlineData("refuse, mend, save, discard, edit, refuse, mend, discard", false)]
    public void A_refused_edit_is_what_every_later_save_writes_until_it_is_discarded(string acts, bool isKept)
    {
        StartAtHome();
        App.MakeCharacter("Ren");
        var before = ReadLook();
        Edit();
        foreach (var act in acts.Split(", "))
            Perform(act);

        App.TakeErrors();
        App.Restart();
        Assert.Equal("Ren", Main.SelectedCharacter!.Name);
        // Each file gives one flag, true if its hash has changed, and all five must equal isKept.
        // A new model beside old pictures (true, false, false, false, false) therefore fails
        // whichever outcome the row expects.
        Assert.Equal(Enumerable.Repeat(isKept, before.Length), ReadLook().Zip(before, (now, then) => now != then));
    }

    /// <summary>
    /// Plays one act and lets the program settle after it. Edit settles by itself, so its case
    /// returns early.
    /// </summary>
    private void Perform(string act)
    {
        switch (act)
        {
            case "edit":
                Edit();
                return;
            case "refuse":
                // The failing disk is left in the store when this act ends; mend is the act that
                // replaces it. The assertion secures the premise of the script: after the refusal
                // the editor is still open and still holds the edit.
                Store.Disk = new FailingDisk(0, crashes: true);
                Main.ConfirmEditionsAndReturnToHome(default);
                Assert.True(Main is { IsEditing: true, ModelEditor.Edited: true });
                break;
            case "mend":
                Store.Disk = new Disk();
                break;
            case "confirm":
                Main.ConfirmEditionsAndReturnToHome(default);
                break;
            case "ask":
                // Leaving with an unsaved edit only raises the question; nothing is discarded
                // until CancelEditions is called.
                Main.ModelEditor!.Leave();
                Assert.Equal(Overlay.ModelEditionsCancellation, Main.ActiveOverlay);
                break;
            case "discard":
                Main.ModelEditor!.CancelEditions();
                Assert.Equal(Mode.Home, Main.Mode);
                break;
            case "save":
                Main.SaveState(skipThumbnails: true);
                break;
            case "load another":
                Main.SelectedCharacterIndex = 0;
                Main.ReturnToHome();
                // Without this the other character might not be loaded yet when Ren, at index 1,
                // is chosen again.
                App.Settle();
                Main.SelectedCharacterIndex = 1;
                Main.ReturnToHome();
                break;
            case "log out":
                App.SignIn();
                break;
            case "kill":
                App.Kill();
                App.FinishLogin();
                break;
        }

        App.Settle();
    }

    private void Edit()
    {
        Main.EditSelectedModel();
        // The editor is used right below, so its screen has to be open by then.
        App.Settle();
        Main.ModelEditor!.Context.SetHairSetColor(new Color(0.9f, 0.1f, 0.2f), new Color(0.5f, 0, 0.1f), Color.White);
        App.Settle();
    }

    /// <summary>The model's file and its four pictures, as they lie on the disk.</summary>
    private string[] ReadLook()
    {
        var (character, model) = (Main.SelectedCharacter!.Id, Main.SelectedCharacter.SelectedModel!.Id);
        string?[] files =
        [
            Store.GetKelvoFileFullPathForId(model),
            Store.GetThumbnailFullPathForModelId(model),
            Store.GetThumbnailFullPathForCharacterId(character),
            Store.GetKelvoHubPortraitThumbnailFullPathForModelId(model),
            Store.GetKelvoHubFullbodyThumbnailFullPathForModelId(model),
        ];
        // Hashes as text can be compared by value with !=, which would compare byte arrays by
        // reference.
        return [.. files.Select(file => Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(file!))))];
    }
}
