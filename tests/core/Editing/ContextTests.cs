/*
 * Drives an editing Context through loads, sliders, colours and removals, and checks the model's
 * bytes, the undo history and what listeners hear. The constructor dresses a character, begins
 * editing and attaches a recording listener, so tests start from the same worn groups. Listener
 * calls and the Succeeded and Failed callbacks write to one list, which therefore shows their
 * relative order. Storage answers at once until a test sets AnswersLater; from then on
 * host.StepUntil has to run the pending work. After performs an undo or redo and returns the bytes
 * that result.
 */
using Kelvo.Engine;
using Kelvo.Engine.Hosting;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Editing;
using KelvoCore.Tests.Document;
using static KelvoCore.Tests.Document.Wardrobe;

namespace KelvoCore.Tests.Editing;

public sealed class ContextTests : IDisposable
{
    /// <summary>
    /// Runs pending work in StepUntil and collects logged errors in Errors; it is disposed after
    /// each test.
    /// </summary>
    private readonly TestHost host = new();
    private readonly Wardrobe wardrobe = new();
    private readonly List<string> events = [];
    private readonly Context context;

    public ContextTests()
    {
        (string, string)[] hair = [("front", "HairFront"), ("back", "HairBack"), ("scalp", "BaseHair"), ("whole", "AllHair")];
        // Preset and group share one name here, so "front" is both the preset whose colour is read
        // and the group that brings it.
        foreach (var (name, slot) in hair)
        {
            wardrobe.Hair(name, slot, Red);
            wardrobe.Group(name, group => group.Bring(name));
        }

        // The colour's id is known only once the preset is being filled. Preset runs its callback
        // before it returns, so the id is ready for the group below.
        var tint = "";
        wardrobe.Preset("nose", "Nose", preset =>
        {
            preset.SetPose("up", 0);
            preset.SetPose("wide", 0);
            tint = preset.AddColor(Red);
        });
        // The group is "Nose" and its preset "nose". The keys up, wide and tint given here are the
        // ones the tests edit by.
        wardrobe.Group("Nose", group =>
            group.Bring("nose").EditPose("up", "nose").EditPose("wide", "nose").EditColor("tint", "nose", tint));
        // Put in the catalogue but not worn, so that loading Shirt is a real change.
        wardrobe.Preset("shirt", "Tops");
        wardrobe.Group("Shirt", group => group.Bring("shirt"));

        // These groups are put on before the Context exists, so they are not steps that can be
        // undone.
        var model = wardrobe.Character("Nose", "front", "back", "scalp", "whole");
        context = new Context(wardrobe.Restoration, wardrobe.Update, model, "F00");
        context.BeginEditing();
        // Attached after BeginEditing, so the event list does not hold anything that call may
        // report.
        context.AddEventListener(new Listener(events.Add));
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void Every_kind_of_edit_is_undone_and_redone_to_the_same_bytes()
    {
        // One edit of each kind, in an order in which each has something to change. The removal
        // also names a type that is not worn, which must not make it fail.
        Action[] edits =
        [
            () => Load("Shirt"),
            () => Slide("up", 0.5f),
            () => context.SetColorParameter("Nose", [new("tint", Blue)]),
            () => context.SetHairSetColor(Green, Green, Green),
            () => context.RemoveTransferablesWithType([TypeOf("Nose"), TypeOf("NotWorn")], Succeeded, Failed),
        ];
        var states = new List<byte[]> { context.ActiveModel.Bytes() };
        foreach (var edit in edits)
        {
            edit();
            // Without this check an edit that did nothing would pass the undo comparisons below
            // unnoticed.
            Assert.NotEqual(states[^1], context.ActiveModel.Bytes());
            states.Add(context.ActiveModel.Bytes());
        }

        // The second round shows that undoing and redoing does not wear the history out or alter
        // the states.
        for (var round = 0; round < 2; round++)
        {
            // There are six states for five edits. Undo has to visit them from the fifth back to
            // the first, and redo from the second to the sixth.
            Assert.All(states.SkipLast(1).Reverse(), state => Assert.Equal(state, After(context.UndoAsync)));
            Assert.False(context.CanUndo);
            Assert.All(states.Skip(1), state => Assert.Equal(state, After(context.RedoAsync)));
            Assert.False(context.CanRedo);
        }
    }

    /// <summary>
    /// Slides of one key in a row merge into a single step; another key, a flush, or an undo and
    /// redo in between starts a new one. The last script makes twelve steps, one more than the
    /// history keeps.
    /// </summary>
    [Theory]
    [InlineData("up up up", 1)]
    [InlineData("up wide up", 3)]
    [InlineData("up flush up", 2)]
    [InlineData("up undo redo up", 2)]
    [InlineData("up wide up wide up wide up wide up wide up wide", 11)]
    public void A_drag_is_one_step_and_eleven_steps_can_be_undone(string script, int steps)
    {
        // Each slide takes its one-based position as its value, so repeated slides differ and the
        // first word sets 1.
        foreach (var (index, word) in script.Split(' ').Index())
        {
            if (word == "flush")
                context.FlushPendingHistory();
            else if (word is "undo" or "redo")
                After(word == "undo" ? context.UndoAsync : context.RedoAsync);
            else
                Slide(word, index + 1);
        }

        for (var step = 0; step < steps; step++)
            After(context.UndoAsync);

        // With nothing left to undo the call throws at once instead of reporting to Failed, and it
        // must not leave the context marked as busy.
        Assert.Throws<ArgumentOutOfRangeException>(() => context.UndoAsync(Succeeded, Failed));
        Assert.False(context.IsModifyingEditingModel);
        // In the long script the oldest step has dropped out of the history, so its value 1 stays.
        // In the others the slider returns to the 0 it began with.
        Assert.Equal(steps == 11 ? 1 : 0, context.ActiveModel.GetBoneTransformParameter("Nose", "up"));
    }

    /// <summary>
    /// The back colour also reaches the scalp, and the one for all hair reaches scalp and whole but
    /// not front or back.
    /// </summary>
    [Theory]
    [InlineData("front", "front")]
    [InlineData("back", "back scalp")]
    [InlineData("all", "scalp whole")]
    [InlineData("set", "front back scalp whole")]
    public void A_hair_colour_reaches_its_own_kinds_of_hair_and_two_picks_are_one_step(string kind, string recoloured)
    {
        var before = context.ActiveModel.Bytes();
        Action<Color, Color, Color> pick = kind switch
        {
            "front" => context.SetFrontHairColor,
            "back" => context.SetBackHairColor,
            "all" => context.SetAllHairColor,
            _ => context.SetHairSetColor,
        };
        // Green and then blue are picked without a flush; a single undo must skip green and return
        // to the red of the setup.
        foreach (var color in new[] { Green, Blue })
            pick(color, color with { A = 0.5f }, color with { A = 0 });

        string[] hair = ["front", "back", "scalp", "whole"];
        // HairColor also checks shade and highlight, so the alphas passed above have to match the
        // ones it expects.
        Assert.Equal(recoloured.Split(' '), hair.Where(id => context.ActiveModel.HairColor(id) == Blue));
        Assert.Equal(before, After(context.UndoAsync));
    }

    [Theory]
    [InlineData(false, "modifying True, executing, executing, history, list, modifying False, success")]
    [InlineData(true, "modifying True, executing, executing, modifying False, error Offline")]
    public void A_preset_load_refuses_other_edits_and_tells_its_listeners_in_order(bool fails, string expected)
    {
        var before = context.ActiveModel.Bytes();
        // Keeps the load pending, so that the two refused calls below fall in the middle of it.
        wardrobe.Storage.AnswersLater = true;
        // Failures are listed by the id of the preset, not by that of the group that brings it.
        if (fails)
            wardrobe.Storage.Failures["shirt"] = new IOException("Offline");

        context.ClearNeedsUpdate();
        Load("Shirt");
        // Refused edits throw to their caller and leave no trace in the event list, which holds
        // just what the load itself reported.
        Assert.Throws<InvalidOperationException>(() => Slide("up", 1));
        Assert.Throws<InvalidOperationException>(context.CommitAndEndEditing);
        host.StepUntil(() => !context.IsModifyingEditingModel);

        Assert.Equal(expected, string.Join(", ", events));
        // Only a successful load asks for an update and becomes a step; a failed one leaves the
        // bytes as they were.
        Assert.Equal((!fails, !fails), (context.NeedsUpdate, context.CanUndo));
        Assert.Equal(fails, before.SequenceEqual(context.ActiveModel.Bytes()));
    }

    /// <summary>
    /// Undoing a parameter edit names the group it belongs to, while undoing a removal or a load
    /// reports the group list. Only the slider and the return of the nose ask for an avatar update.
    /// </summary>
    [Theory]
    [InlineData("slider", true, "Nose")]
    [InlineData("colour", false, "Nose")]
    [InlineData("removal", true, "list")]
    [InlineData("shirt", false, "list")]
    public void An_undo_asks_for_an_update_and_tells_the_listeners_what_changed(string edit, bool movesBones, string heard)
    {
        if (edit == "slider")
            Slide("up", 1);
        else if (edit == "colour")
            context.SetColorParameter("Nose", [new("tint", Blue)]);
        else if (edit == "removal")
            context.RemoveTransferablesWithType([TypeOf("Nose")], Succeeded, Failed);
        else
            Load("Shirt");

        // The edit itself has raised flags and events, so they are cleared to leave those of the
        // undo alone.
        context.ClearNeedsUpdate();
        context.ClearNeedsUpdateAvatar();
        events.Clear();
        After(context.UndoAsync);

        Assert.Equal((true, movesBones), (context.NeedsUpdate, context.NeedsUpdateAvatar));
        // Unlike a load, an undo reports no change of the executing status.
        Assert.Equal(["modifying True", "history", heard, "modifying False", "success"], events);
    }

    [Fact]
    public void A_listener_that_throws_does_not_turn_a_finished_edit_into_a_failure()
    {
        // This listener throws on each call it gets, and the recording one must still not see the
        // edit fail.
        context.AddEventListener(new Listener(_ => throw new InvalidOperationException()));
        // A listener that says it is disposed must not be called, so "disposed" may not turn up
        // below.
        context.AddEventListener(new Listener(_ => events.Add("disposed")) { Disposed = true });

        Load("Shirt");
        context.RemoveTransferablesWithType([TypeOf("Tops")], Succeeded, Failed);

        Assert.Equal(["success", "success"], events.Where(text => text is "success" or "disposed" || text.StartsWith("error")));
        // The exceptions of the throwing listener end up in the log.
        Assert.NotEmpty(host.Errors);
    }

    [Fact]
    public void A_redo_that_ends_after_the_editing_has_ended_changes_nothing()
    {
        Load("Shirt");
        After(context.UndoAsync);
        // Set only now, so the load and the undo above finish at once and the redo alone stays
        // pending.
        wardrobe.Storage.AnswersLater = true;
        context.RedoAsync(Succeeded, Failed);
        Assert.Throws<InvalidOperationException>(() => Slide("up", 1));

        // Discarding is allowed while a change is pending, whereas committing is refused, as the
        // preset load test shows.
        context.DiscardAndEndEditing();
        host.StepUntil(() => !context.IsModifyingEditingModel);

        // The late redo reports an error instead of putting the shirt on a character that is no
        // longer being edited.
        Assert.StartsWith("error", events[^1]);
        Assert.False(context.IsEditing);
        Assert.Null(context.GetTransferableGroupIdOfType("Shirt"));
    }

    [Fact]
    public void Only_committed_edits_are_saved()
    {
        var saved = context.Serialize();
        Slide("up", 1);
        Assert.True(context.UpdatePrioritized);
        // During editing, Serialize still gives the last committed state, although the active
        // model has already moved.
        Assert.Equal(saved, context.Serialize());

        context.DiscardAndEndEditing();
        Assert.Equal(saved, context.ActiveModel.Bytes());

        // A new round of editing starts with an empty history.
        context.BeginEditing();
        Assert.False(context.CanUndo);
        Slide("up", 1);
        context.CommitAndEndEditing();
        Assert.Equal(1, Open(context.Serialize()).GetBoneTransformParameter("Nose", "up"));
    }

    [Theory]
    [InlineData("nothing", "F00")]
    [InlineData("withdrawn presets", "F00")]
    [InlineData("damaged bytes", "error")]
    [InlineData("failing migration", "error")]
    public void A_stored_character_opens_even_when_its_presets_are_no_longer_offered(string trouble, string expected)
    {
        // A fresh wardrobe has the base assets but lacks the hair, nose and shirt presets, as if
        // they had been taken out of the catalogue.
        var shop = trouble == "withdrawn presets" ? new Wardrobe() : wardrobe;
        // Dropping the last three bytes cuts the message off in the middle, so it can't be parsed.
        var bytes = trouble == "damaged bytes" ? context.Serialize()[..^3] : context.Serialize();
        var answers = new List<string>();

        // The migration callback either calls done at once or throws, and a throw has to arrive at
        // the error callback. The answer "changed" would mean that opening altered the saved
        // bytes.
        Context.CreateWithSerializedAsync(
            shop.Restoration, shop.Update, new TransferableUpdateInfo(shop.Storage.AssetCatalog), bytes, "F00",
            (_, done, _) => (trouble == "failing migration" ? throw new InvalidDataException() : done)(),
            opened => answers.Add(opened.Serialize().SequenceEqual(bytes) ? opened.ModelType : "changed"),
            _ => answers.Add("error"));

        Assert.Equal([expected], answers);
        // Missing presets cost one logged error but do not keep the character from opening
        // unchanged.
        Assert.Equal(trouble == "withdrawn presets" ? 1 : 0, host.Errors.Count);
    }

    private void Load(string group) => context.LoadAndReplaceTransferableGroup(group, Succeeded, Failed);

    private void Slide(string key, float value) => context.SetBoneTransformParameter("Nose", [new(key, value)]);

    /// <summary>
    /// The step has to finish before it returns, with success as the last event, so this suits just
    /// a storage that answers at once.
    /// </summary>
    private byte[] After(Action<Action, Action<Exception>> step)
    {
        step(Succeeded, Failed);
        Assert.Equal("success", events[^1]);
        return context.ActiveModel.Bytes();
    }

    private void Succeeded() => events.Add("success");

    private void Failed(Exception error) => events.Add($"error {error.Message}");

    /// <summary>
    /// Turns each notification into a word; a parameter update is recorded as the id of its group,
    /// which is why "Nose" appears among the expected events.
    /// </summary>
    private sealed class Listener(Action<string> heard) : IEventListener
    {
        public bool Disposed { get; init; }
        public void OnHistoryStatusUpdated(Context sender) => heard("history");
        public void OnCommandExecutionStatusUpdated(Context sender) => heard("executing");
        public void OnEditingModelModificationStatusUpdated(Context sender) =>
            heard($"modifying {sender.IsModifyingEditingModel}");
        public void OnTransferableGroupListUpdated(Context sender) => heard("list");
        public void OnTransferableGroupParameterUpdated(Context sender, string transferableGroupId) => heard(transferableGroupId);
    }
}
