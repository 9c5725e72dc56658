/*
 * Plays a seeded random user against the running editor and checks that the screen and the edited
 * document still agree. Each round enters an editor if the program is at home, then performs up to
 * four acts without waiting in between. Only after input is released and the program has settled
 * do the three checks compare presets, sliders and colours with the edit context. Every act is
 * first noted in the story, whose tail is printed when a check fails.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Main;
using Kelvo.Main.ModelEditor.ColorItem;
using Kelvo.Main.ModelEditor.Configuration;
using Kelvo.Main.ModelEditor.EyeColorSet;
using static Kelvo.Main.ModelEditor.SwatchColors;

namespace Kelvo.Tests;

/// <summary>Somebody who taps, drags and types at random all over the editor, and does not wait for it.</summary>
public sealed class RandomTapTests : EditorViewModelTest
{
    /// <summary>
    /// Mixes text that is no number, numbers outside the range of a slider or even of a float, and
    /// plain ones. "-0.001" matters because it rounds to zero and must not be shown as "-0.00".
    /// </summary>
    private static readonly string[] Typed = ["abc", "1e99", "NaN", "-", "-0.001", "0.25", "-7", ".5"];

    private readonly List<string> story = [];
    private Random random = null!;

    [Theory, InlineData(14, CharacterType.Male), InlineData(15, CharacterType.Female)]
    public void What_is_ticked_and_what_the_sliders_show_is_what_the_document_holds(int seed, CharacterType type)
    {
        // All choices draw from this one generator, so a seed repeats its run. One more or one
        // fewer draw anywhere changes every choice after it.
        random = new Random(seed);
        App = RunningProgram.AtHome(type: type);
        App.ClearHome();
        for (var round = 0; round < 150; round++)
        {
            if (Main.ModeIsHome)
                App.Click(random.Next(4) == 0 ? "Home/ClothingEditor" : "Home/ModelEditor");

            for (var act = 0; act < 4 && Main.IsEditing; act++)
                Act();

            // Ends what the acts left open, such as the number field that was typed into and still
            // has the focus. The comparison would otherwise meet a half-finished entry.
            Host.MouseUp(Vector2.Zero);
            Focus.Set(null);
            App.Settle();
            Check(Context.IsEditing == Main.IsEditing, "An edit is open exactly while the editor shows");
            if (!Main.IsEditing)
                continue;

            CheckPresets();
            CheckSliders();
            CheckColors();
        }
    }

    private void Act()
    {
        var controls = App.Entry.Owner.GetComponentsInTree<Control>().Where(control => control.IsActiveAndEnabled)
            .Select(control => control.Rect).Where(rect => Screen.SafeArea.Contains(rect.WorldArea.Center)).ToList();

        // The ways out are taken seldom, so that an edit grows long.
        if (Main.Mode is Mode.ModelPresetsSelection or Mode.ClothingEdition && random.Next(6) > 0)
            controls.RemoveAll(rect => rect.Owner.IsWithin(App.Find($"{Main.Mode}/NavigationBar").Owner));

        var handles = Shown("Knob", "Grip");
        var entrances = Shown("ColorAddItemCellTransform", "EyeColorSetAddItemCellTransform", "ConfigurationOptionCellTransform");
        // A roll whose guard fails goes on to the later cases. A 3 with no number field on screen
        // becomes a drag if there are handles, and a 12 without entrances becomes a click on any
        // control. Rolls 15 to 19 are always such clicks.
        switch (random.Next(20))
        {
            case 0:
                Tell("back key");
                Host.Press(Key.Escape);
                break;
            case 1 when App.Categories is [_, ..] categories:
                Click(App.Reveal(Any(categories).Cell));
                break;
            case 2 when Main.ModeIsModelPresetsSelection && !Main.ActiveBackdrop:
                // Most of the inner screens are reached from here.
                Click(App.Find("Face"));
                Click(App.CategoryCell("EyeballSet"));
                break;
            case 3 or 4 when Shown("Number") is [_, ..] numbers:
                var text = Any(Typed);
                Tell($"type {text}");
                Host.Click(Any(numbers));
                Host.Type(text);
                break;
            case < 12 when handles.Count > 0:
                var from = Any(handles).WorldArea.Center;
                Tell($"drag from {from}");
                Host.Drag(from, from + new Vector2(random.Next(-250, 250), random.Next(-80, 80)), frames: random.Next(1, 4));
                break;
            case 12 or 13 or 14 when entrances.Count > 0:
                Click(Any(entrances));
                break;
            default:
                Click(Any(controls));
                break;
        }
    }

    private void CheckPresets()
    {
        var worn = Context.GetActiveTransferableGroups();
        // Compared for equality, so a worn preset without a tick fails just like a tick on one
        // that is not worn.
        foreach (var (option, cell) in App.Presets)
            Check(worn.ContainsKey(option.TransferableGroupId) == cell.Owner.FindChild("Frame")!.IsActive, "The tick is right");

        if (App.TryFind("Undo") is not null)
            Check((IsUsable("Undo"), IsUsable("Redo")) == (Context.CanUndo, Context.CanRedo), "Undo and redo look as they are");

        bool IsUsable(string button) => App.Find(button).Owner.GetComponent<ButtonControl>()!.Interactable;
    }

    private void CheckSliders()
    {
        var parameters = Main.ModeIsModelConfiguration ? Editor.SelectedOption!.Parameters : Editor.SelectedParameters;
        // Parameters, knobs and number fields are matched by position, so all three have to come
        // in the same order.
        foreach (var (parameter, knob, number) in parameters.Zip(App.FindAll("Knob"), App.FindAll("Number")))
        {
            var held = (parameter as CombinedParameterViewModel)?.CombinedValue ?? ((SingleParameterViewModel)parameter).Value;
            var slider = knob.Owner.GetComponentInParents<SliderControl>()!.Value;
            var text = number.Owner.GetComponentInTree<TextGraphic>()!.Text;
            // Two decimals can be off by 0.005, as when 0.125 is shown as 0.13, and the limit of
            // 0.0051 leaves a little for float error. The range test also fails on NaN.
            Check(
                held is >= -1 and <= 1 && MathF.Abs(slider - held) < 1e-4f
                    && MathF.Abs(float.Parse(text) - held) < 0.0051f && text != "-0.00",
                $"The slider at {slider} and \"{text}\" show {held}");
        }
    }

    private void CheckColors()
    {
        var irises = Worn("Level3.Iris")!;
        // Single throws unless exactly one set is selected, so a missing or a second halo fails
        // here as well.
        var eyes = Editor.EyeColorSetCollection.ColorSetItems.OfType<EyeColorSetItemViewModel>().Single(set => set.IsSelected);
        Check(
            ColorEquals(eyes.LeftEyeColor, Context.GetColorParameter(irises, "Level2Iris_LeftOverlayColor"))
                && ColorEquals(eyes.RightEyeColor, Context.GetColorParameter(irises, "Level2Iris_RightOverlayColor")),
            "The eyes with the halo are worn");

        var skin = Context.GetColorParameter(Worn("Level0.Skin")!, "Level0Skin_MainColor");
        // Holds in both directions: each swatch of the worn colour is selected and no other is. A
        // skin colour that matches no swatch must leave them all unselected.
        Check(
            Editor.SkinColorSetCollection.ColorSetItems.All(set => set.IsSelected == ColorEquals(set.MainColor, skin)),
            "The skin with the halo is worn");

        if (Editor.SelectedCategory?.TransferableGroupType.EndsWith("HairFront") == true)
        {
            Context.GetRepresentativeFrontHairColor(out var hair, out _, out _);
            var swatch = Editor.ColorCollection.ColorItems.OfType<ColorItemViewModel>().Single(item => item.IsSelected);
            // The document's alpha is replaced by 1, so the opacity of the hair plays no part in
            // the match.
            Check(ColorEquals(swatch.Color, hair with { A = 1 }), "The hair colour with the halo is worn");
        }
    }

    private void Click(UIRect control)
    {
        // Noted before the click, because Tell records the current mode and category and the click
        // may change both.
        Tell($"click {control.Owner.Parent!.Name}/{control.Name} at {control.WorldArea.Center}");
        Host.Click(control);
    }

    private List<UIRect> Shown(params string[] names) => [.. names.SelectMany(name => App.FindAll($"{Main.Mode}/{name}"))];

    /// <summary>
    /// The list must not be empty: Next(0) returns 0 and the index then throws.
    /// </summary>
    private T Any<T>(IReadOnlyList<T> choices) => choices[random.Next(choices.Count)];

    private void Tell(string act) => story.Add($"{Main.Mode} {Editor.SelectedCategory?.Name}: {act}");

    /// <summary>
    /// Twelve acts reach back at least three rounds, as a round has at most four.
    /// </summary>
    private void Check(bool holds, string claim) =>
        Assert.True(holds, $"Not true: {claim}. The last acts were:\n{string.Join('\n', story.TakeLast(12))}");
}
