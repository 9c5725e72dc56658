/*
 * Plays a random user: Act performs one random act on what is on the screen, and FindWayBack
 * presses its way to Home or Welcome. Both get their targets from FindPressables, which also
 * enters each button it finds in the press counts, so that Prefer can favour the least pressed and
 * Missed can name those never pressed. Acts are noted in a story before they are carried out, so
 * the one that fails is in it too. Counts and visited places last as long as the object, while
 * TakeStory empties the story.
 */
using Kelvo.Engine.Hosting;

namespace Kelvo.Tests;

/// <summary>
/// Somebody who presses, drags, types and turns the wheel at random on whatever the program shows, and likes best what they
/// have pressed least.
/// </summary>
/// <param name="links">What may be on the clipboard.</param>
internal sealed class RestlessUser(RunningProgram app, Random random, string[] links)
{
    private static readonly string[] Typed =
        ["Ada", "Ren", "  ", "0.25", "-7", "1e99", "<b>hi</b>", "はなこ", "👩‍👩‍👧", "../../x", new string('w', 99)];

    /// <summary>
    /// Repeated entries are weights: Tab comes 3 times in 11, Escape and Enter 2 times each.
    /// </summary>
    private static readonly Key[] Keys =
        [Key.Escape, Key.Escape, Key.Tab, Key.Tab, Key.Tab, Key.Enter, Key.Enter, Key.Space, Key.Backspace, Key.Left, Key.Right];

    private static readonly Key[] WalkingKeys = [Key.W, Key.A, Key.S, Key.D, Key.Up, Key.Left, Key.Right, Key.Space];

    private static readonly Vector2Int[] Windows =
        [new(380, 680), new(1100, 800), new(1600, 700), new(300, 900), new(120, 90), new(800, 800), new(1, 1)];

    /// <summary>
    /// Presses by path of names. Zero means shown but not yet pressed. FindPressables adds the
    /// entry, so a pressable must come from there before Prefer or Click looks it up.
    /// </summary>
    private readonly SortedDictionary<string, int> presses = [];
    private readonly HashSet<string> places = [];
    private readonly List<string> story = [];

    private TestHost Host => app.Host;

    /// <summary>Whether a login or an entry goes on only after an answer.</summary>
    private bool IsAsked => app.Main is { ActiveBundleDownloadConfirmation: true } or { ActiveBundleDownloadRetry: true }
        || app.Main.DeviceSheets.Sheets.Any(sheet => sheet.IsOpen) || (app.Main.ModeIsStage && app.Stage.ShowCriticalError);

    /// <summary>What a run has shown but never pressed, and which screens and dialogs it never came to.</summary>
    public string Missed
    {
        get
        {
            // These names must be spelt just as NoteWhere writes them, or a place that was visited
            // would still be listed as never reached.
            var all = Names<Main.Mode>("Screen").Concat(Names<Main.Overlay>("Dialog"))
                .Concat(Names<Main.Studio.Stage.Mode>("Stage")).Concat(Names<Main.Studio.Overlay>("Stage dialog"));
            var unpressed = presses.Where(press => press.Value == 0).Select(press => press.Key);
            return $"""
                {presses.Count(press => press.Value > 0)} of {presses.Count} buttons were pressed. Never reached:
                {string.Join("\n", all.Except(places).Concat(unpressed))}
                """;
        }
    }

    /// <summary>Tells the last acts, in words that let one repeat them, and forgets them.</summary>
    public string TakeStory()
    {
        var last = string.Join('\n', story.TakeLast(30));
        story.Clear();
        return last;
    }

    /// <summary>
    /// Does one random act, then runs some frames. The cases are tried from the top, and a number
    /// whose condition fails falls through to a later one. With 25, a focused text field is typed
    /// into; without one a drag handle is pulled; without a handle two buttons are clicked at once;
    /// and with no button at all the window is resized. The order of the cases thus decides what
    /// goes first.
    /// </summary>
    public void Act()
    {
        var pressables = FindPressables();
        NoteWhere();
        switch (random.Next(100))
        {
            case < 6:
                Press(Any(Keys));
                break;
            case 6:
                Paste(Any(links));
                break;
            case 7:
                Note("look at another window for a moment");
                Host.SetFocus(false);
                Host.Step();
                Host.SetFocus(true);
                break;
            case < 11 when app.Main.ModeIsStage:
                Hold(Any(WalkingKeys), random.Next(5, 90));
                break;
            case < 14:
                Drag(AnyPoint(), AnyPoint(), Any([MouseButton.Left, MouseButton.Left, MouseButton.Right]));
                break;
            case < 16:
                Turn(AnyPoint(), random.Next(-8, 9));
                break;
            case 16:
                Resize(Any(Windows));
                break;
            case < 19:
                Click(AnyPoint());
                break;
            case < 40 when Focus.Current is TextField:
                Type(Any(Typed));
                break;
            case < 32 when pressables.Where(item => item.Target is IDragHandler).ToList() is [_, ..] handles:
                var from = Any(handles).At;
                Drag(from, from + new Vector2(random.Next(-250, 250), random.Next(-80, 80)), MouseButton.Left);
                break;
            case < 45 when pressables.Count > 0:
                ClickAtOnce(Prefer(pressables), Prefer(pressables));
                break;
            default:
                // A window as small as 1 x 1 may show nothing to press, and another size gets the
                // user out of that.
                if (pressables.Count > 0)
                    Click(Prefer(pressables));
                else
                    Resize(Any(Windows));

                break;
        }

        // Three times in four only 0 to 14 frames pass, so the next act can fall into the middle
        // of a load or a transition.
        if (random.Next(4) == 0)
            Wait(seconds: 2);
        else
            Host.Step(random.Next(15));

        if (random.Next(12) == 0)
            Host.StepAndDraw();

        NoteWhere();
    }

    /// <summary>Goes to Home or Welcome by nothing but what can be pressed there; false if that leads nowhere.</summary>
    public bool FindWayBack()
    {
        // The last act may have left a window too small to show any button.
        Resize(new(1100, 800));
        Dictionary<string, int> tries = [];
        var end = DateTime.UtcNow.AddMinutes(3);
        // Two limits end the search: three minutes, and 100 tries. Rounds that find no button or
        // that type a name count as no try, so only the clock stops those.
        while (DateTime.UtcNow < end && tries.Values.Sum() < 100)
        {
            Wait(seconds: 20);
            NoteWhere();
            var main = app.Main;
            // Being in the right mode is not enough: a backdrop, a notice, a login under way or a
            // device sheet may still lie over it.
            if (main is { ActiveBackdrop: false, Notice.IsShown: false, IsLoggingIn: false, DeviceSheets.Sheets: [] }
                && (main.ModeIsHome || main.ModeIsWelcome))
                return true;

            var pressables = FindPressables();
            if (pressables.Count == 0)
            {
                // A photo is being saved or posted, or a movie plays.
                Thread.Sleep(100);
                continue;
            }

            // Who has no character yet must name one to get any further.
            if (Focus.Current is TextField && main.ActiveOverlay is Main.Overlay.CharacterNaming or Main.Overlay.ModelNaming)
            {
                Host.Type("Ada");
                Press(Key.Enter);
                Host.Step(20);
                continue;
            }

            // The plain ways out first, but none of them again and again.
            Pressable[] ways = [.. pressables, new(null, "Escape", default), new(null, "beside", Vector2.One)];
            // The cost grows with each try. Back, tried three times, costs 1 * 4 = 4 and loses to
            // an untried Close at 2. On a tie the first wins, so buttons on the screen go before
            // Escape and the click beside.
            var way = ways.MinBy(item => Cost(item.Name) * (1 + tries.GetValueOrDefault(item.Name)));
            tries[way.Name] = tries.GetValueOrDefault(way.Name) + 1;
            // The two added ways have no target and no entry in presses, so they must not reach
            // the Click that counts.
            if (way.Target is not null)
                Click(way);
            else if (way.Name == "Escape")
                Press(Key.Escape);
            else
                Click(way.At);
        }

        return false;

        // Judges by the last part of the path, once "/Element" is removed. Delete is looked for
        // first and in the whole path, so a Confirm below a parent with Delete in its name costs
        // 50, not 1.
        static int Cost(string name) => name.Replace("/Element", "").Split('/')[^1] switch
        {
            _ when name.Contains("Delete") => 50,
            "Back" or "Exit" or "CloseCamera" or "OK" or "Confirm" or "Next" or "Escape" => 1,
            "Close" or "Cancel" or "beside" => 2,
            _ => 10,
        };
    }

    /// <summary>
    /// Accepts null, which the services return when nothing about them has changed.
    /// </summary>
    public void Tell(string? act)
    {
        if (act is not null)
            story.Add(act);
    }

    public void Paste(string text)
    {
        Note($"paste {text}");
        Clipboard.Text = text;
        Host.Press(Key.V, KeyModifiers.Control);
    }

    /// <summary>Runs frames until nothing loads any more or a question waits for an answer, or for that long.</summary>
    public void Wait(float seconds)
    {
        var end = DateTime.UtcNow.AddSeconds(seconds);
        // Twenty calm frames in a row are needed, since one load may end a moment before the next
        // begins; a single busy frame starts the count again. When the time runs out this returns
        // just the same, so callers must check for themselves what they need.
        var calmFrames = 0;
        while (calmFrames < 20 && DateTime.UtcNow < end)
        {
            Host.Step();
            // A login or an entry that waits for an answer would look busy until the time is up,
            // so these count only while nothing is asked.
            var isBusy = app.Main.IsBusy() || (!IsAsked && (app.Main.IsLoggingIn || app.Main.Studio.IsEntering
                || (app.Main.ModeIsStage && app.Stage.IsBeingLoaded)));
            calmFrames = isBusy ? 0 : calmFrames + 1;

            // Whoever is at work on another thread gets on faster without a hundred frames a second beside it.
            if (isBusy)
                Thread.Sleep(3);
        }
    }

    private static IEnumerable<string> Names<T>(string kind) where T : struct, Enum =>
        Enum.GetNames<T>().Where(name => name != "None").Select(name => $"{kind} {name}");

    private List<Pressable> FindPressables()
    {
        List<Pressable> found = [];
        var screen = new Rect(Vector2.Zero, Screen.Size);
        // The areas read below come from the layout, which therefore has to be up to date.
        UILayout.Run();
        foreach (var target in UICanvas.All.SelectMany(canvas => canvas.Owner.GetComponentsInTree<UIComponent>()))
        {
            if (!target.IsActiveAndEnabled || target is not (IPressHandler or IClickHandler) or Control { IsUsable: false })
                continue;

            var at = target.Rect.WorldArea.Center;
            // The topmost thing at the centre must be the target or lie within it: a label on a
            // button does no harm, but a dialog over the button rules it out.
            if (!screen.Contains(at) || HitTest.Topmost(at)?.Owner.IsWithin(target.Owner) != true)
                continue;

            var name = target.Owner.PathOfNames();
            // Keeps an earlier count. Items with the same path, such as equal cells of a list,
            // share one.
            presses.TryAdd(name, 0);
            found.Add(new Pressable(target, name, at));
        }

        return found;
    }

    /// <summary>
    /// Draws with weights of 1 / (1 + presses)³: 1 for a new button, 1/8 after one press, 1/27
    /// after two. Of a new button and one pressed once, the new one is thus taken 8 times in 9. The
    /// list must not be empty.
    /// </summary>
    private Pressable Prefer(List<Pressable> pressables)
    {
        var weights = pressables.ConvertAll(item => 1f / MathF.Pow(1 + presses[item.Name], 3));
        var at = random.NextSingle() * weights.Sum();
        for (var i = 0; i < weights.Count; i++)
        {
            if ((at -= weights[i]) < 0)
                return pressables[i];
        }

        // Rounding may leave a tiny rest after the last weight has been taken off.
        return pressables[^1];
    }

    private void NoteWhere()
    {
        var main = app.Main;
        places.Add($"Screen {main.Mode}");
        places.Add($"Dialog {main.ActiveOverlay}");
        if (!main.ModeIsStage)
            return;

        places.Add($"Stage {app.Stage.Mode}");
        places.Add($"Stage dialog {app.Stage.Overlay}");
    }

    private void Click(Pressable item)
    {
        presses[item.Name]++;
        var text = item.Target!.Owner.GetComponentsInTree<TextGraphic>().FirstOrDefault(text => text.Text.Length > 1)?.Text;
        Note($"click {item.Name}{(text is null ? "" : $" \"{text}\"")} at {item.At:0}");
        Host.Click(item.At);
    }

    /// <summary>Hits both before the program has run a frame, as an impatient hand on a slow machine does.</summary>
    private void ClickAtOnce(Pressable one, Pressable other)
    {
        // Both were drawn before either was counted, so they may be the same button, which is then
        // clicked and counted twice.
        presses[one.Name]++;
        presses[other.Name]++;
        Note($"click {one.Name} at {one.At:0} and {other.Name} at {other.At:0} in one frame");
        Host.Do(
            new MouseButtonChanged(MouseButton.Left, IsDown: true, one.At),
            new MouseButtonChanged(MouseButton.Left, IsDown: false, one.At),
            new MouseButtonChanged(MouseButton.Left, IsDown: true, other.At),
            new MouseButtonChanged(MouseButton.Left, IsDown: false, other.At));
    }

    private void Click(Vector2 point)
    {
        Note($"click {point:0}");
        Host.Click(point);
    }

    private void Press(Key key)
    {
        Note($"press {key}, focus on {(Focus.Current is { } control ? control.Owner.PathOfNames() : "nothing")}");
        Host.Press(key);
    }

    private void Hold(Key key, int frames)
    {
        Note($"hold {key} for {frames} frames");
        Host.Do(new KeyChanged(key, IsDown: true));
        Host.Step(frames);
        Host.Do(new KeyChanged(key, IsDown: false));
    }

    private void Type(string text)
    {
        Note($"type {text}");
        Host.Type(text);
        if (random.Next(2) == 0)
            Press(Key.Enter);
    }

    private void Drag(Vector2 from, Vector2 to, MouseButton button)
    {
        Note($"drag {button} from {from:0} to {to:0}");
        Host.MouseDown(from, button);
        // Moves in thirds, so that the pointer has already arrived at the end when the button is
        // released.
        for (var i = 1; i <= 3; i++)
            Host.Do(new MouseMoved(Vector2.Lerp(from, to, i / 3f)));

        Host.MouseUp(to, button);
    }

    private void Turn(Vector2 at, int notches)
    {
        Note($"turn the wheel by {notches} at {at:0}");
        Host.Do(new WheelTurned(new Vector2(0, notches), at));
    }

    private void Resize(Vector2Int size)
    {
        Note($"resize to {size.X} x {size.Y}");
        Host.Resize(size.X, size.Y);
    }

    /// <summary>
    /// Puts the screen, stage and dialog before the act. It has to be called before the act, which
    /// may change them.
    /// </summary>
    private void Note(string act)
    {
        var stage = app.Main.ModeIsStage ? $" {app.Stage.Mode} {app.Stage.Overlay}" : "";
        Tell($"{app.Main.Mode}{stage} {app.Main.ActiveOverlay}: {act}");
    }

    private Vector2 AnyPoint() => new Vector2(random.NextSingle(), random.NextSingle()) * Screen.Size;

    private T Any<T>(IReadOnlyList<T> choices) => choices[random.Next(choices.Count)];

    /// <summary>
    /// Target is null only for the ways that FindWayBack adds itself.
    /// </summary>
    private readonly record struct Pressable(UIComponent? Target, string Name, Vector2 At);
}
