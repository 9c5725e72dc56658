/*
 * Works the picker through clicks and wheel turns on the stage screen, in two languages and two
 * window shapes. A test starts the program, gives the user models, enters a stage and opens the
 * drawer, then waits for the list before it touches a cell. Results are read from the laid out
 * texts, the cells, and the avatar that ends up on the stage. Pictures are kept under names made
 * from the language and the shape.
 */
using System.Text.RegularExpressions;
using Kelvo.Engine.Hosting;
using Kelvo.Studio.Player;
using KelvoSDK;
using KelvoSDK.OAuth;

namespace Kelvo.Tests;

/// <summary>The picker's drawers and the terms of use on the stage screen, as the user works them.</summary>
public sealed class ModelPickerTests : PickerTest
{
    private const string Heart = "\uE033";

    /// <summary>
    /// Joins the texts as laid out, with "|" between text objects and "/" for a line break, so the
    /// expected strings also fix where the lines wrap: "up/a character" is one text on two lines.
    /// </summary>
    private string PickerTexts => string.Join('|', App.Find("Picker").Owner.GetComponentsInTree<TextGraphic>()
        .Select(text => text.Layout.VisibleText.ReplaceLineEndings("/")).Where(text => text != ""));

    /// <summary>
    /// Looked up anew at each use, because a reload or a further page changes the children of the
    /// list.
    /// </summary>
    private List<UIRect> Cells => [.. App.Find("List/Models").Owner.Children.Select(cell => cell.GetComponent<UIRect>()!)];

    [Theory]
    [InlineData("en", true)]
    [InlineData("en", false)]
    [InlineData("ja", true)]
    [InlineData("ja", false)]
    public void A_hearted_model_is_used_only_after_its_terms_were_accepted(string language, bool isTall)
    {
        Start(language, isTall);
        App.PublishSamples();
        OpenPicker();
        var own = App.Avatar;
        App.Click("HeartedTab");
        // The second click on the same tab must leave it switched on, which the toggle is asked
        // about below.
        App.Click("HeartedTab");
        WaitForList();
        WaitForPortraits();
        Assert.True(App.Find("HeartedTab").Owner.GetComponent<ToggleControl>()!.IsOn);
        AssertTabsAreWhole();
        Assert.Equal(6, Cells.Count);
        // Counts the rows by the rounded height at which cells stand: the six cells share one row
        // in a tall window and fill three in a wide one.
        Assert.Equal(isTall ? 1 : 3, Cells.DistinctBy(cell => MathF.Round(cell.WorldArea.Y)).Count());
        App.Keep($"picker-hearts-{Shape(language, isTall)}");

        // Ticking the agreement is not enough: leaving by either button closes the terms without
        // starting a load. The next opening has to be agreed to again.
        foreach (var answer in new[] { "Cancel", "Close" })
        {
            App.Click(Cells[1]);
            App.Click("Use");
            Assert.True(App.Stage.ShowTermsOfUseConfirmation);
            App.Click("Agreement");
            App.Click(answer);
            Assert.Equal((false, false), (App.Stage.ShowTermsOfUseConfirmation, Picker.IsLoading));
        }

        App.Click(Cells[1]);
        App.Click("Agreement");
        App.Keep($"picker-terms-{Shape(language, isTall)}");
        Assert.Contains(
            language == "en" ? "Redistribution：<color=#5C5C5C>NO</color>" : "再配布：<color=#5C5C5C>NG</color>", App.Texts);
        Assert.All(App.Find("Conditions").Owner.Parent!.GetComponentsInTree<TextGraphic>(), AssertWhole);

        // The answer outlasts a change of the window's shape.
        Resize(!isTall);
        // The agreement was ticked before the window changed shape, and is not ticked again here,
        // so the load starts only if the tick was kept.
        Host.Click(App.Find("Use"));
        // Checked straight after the click, while the load still runs and its notice stands in
        // place of the list.
        Assert.Equal((false, true), (App.Stage.ShowTermsOfUseConfirmation, Picker.IsLoading));
        Assert.Equal((true, false), (App.TryFind("Loading") is not null, App.TryFind("List") is not null));
        Host.StepUntil(() => !Picker.IsLoading);
        // The earlier avatar must be destroyed, not merely hidden, once the new one has taken its
        // place.
        Assert.Equal(("Ren", false), (NameOf(App.Avatar), own.IsAlive));
    }

    [Theory]
    [InlineData("en", true, $"You can call up a character you|{Heart}|on Kelvo Hub", "a character/registered on Kelvo Hub")]
    [InlineData("en", false, $"You can call up|a character you|{Heart}|on Kelvo Hub", "up/a character registered/on Kelvo Hub")]
    [InlineData("ja", true, $"Kelvo Hubで|{Heart}|したキャラクターを|呼び出すことができます", "キャラクターを/呼び出す")]
    [InlineData("ja", false, $"Kelvo Hubで|{Heart}|したキャ|ラクターを呼び出すこと|ができます", "登録した/キャラクターを呼び出す/こと")]
    public void An_empty_list_says_how_to_fill_it(string language, bool isTall, string heartedHint, string ownHint)
    {
        Start(language, isTall);
        OpenPicker();
        Assert.Contains(ownHint, PickerTexts);
        App.Keep($"picker-empty-{Shape(language, isTall)}");

        App.Click("HeartedTab");
        WaitForList();
        Assert.Contains(heartedHint, PickerTexts);
        App.Keep($"picker-no-hearts-{Shape(language, isTall)}");
        App.Click("Link");
        Assert.Single(App.Device.OpenedAddresses);

        // The samples appear on the service only now, so the six cells can come from nothing but
        // the click on Reload.
        App.PublishSamples();
        App.Click("Hint/Reload");
        WaitForList();
        Assert.Equal(6, Cells.Count);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Own_models_are_reached_past_a_failure_and_by_the_wheel_and_need_no_terms(bool isTall)
    {
        Start("en", isTall);
        AddOwnModels(12);
        OpenPicker();
        // The list has already loaded once; cutting the path makes the reload fail, which brings
        // up the error hint with its Retry button.
        App.Services.Faults.Cut(OwnPath);
        Picker.ReloadModels();
        WaitForList();
        Assert.Single(App.TakeErrors());
        Assert.EndsWith($"{Heart}|Reload", PickerTexts);
        App.Keep($"picker-error-{Shape("en", isTall)}");

        App.Click("Retry");
        WaitForList();
        // Forty notches carry the list far enough to bring the button at its end into reach.
        Scroll(-40);
        App.Click("More");
        Host.StepUntil(() => Cells.Count == 12);
        WaitForPortraits();
        Scroll(-40);
        Assert.EndsWith($"{Heart}|Open Kelvo Hub", PickerTexts);
        App.Keep($"picker-end-{Shape("en", isTall)}");

        // A reload begins at the list's start again.
        App.Click("List/Reload");
        WaitForList();
        App.Settle();
        // The first cell is the newest model, Own 12. It becomes the avatar with no click on
        // Agreement or Use in between, as own models need no terms.
        App.Click(Cells[0]);
        Host.StepUntil(() => NameOf(App.Avatar) == "Own 12");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_download_that_fails_is_told_and_the_list_comes_back(bool isLoginLost)
    {
        Start("en", isTall: true);
        AddOwnModels(1);
        OpenPicker();
        // Saved before the logout so that the login can be put back for the second attempt. In the
        // other case the same bytes are written again.
        var login = File.ReadAllBytes(PathUtil.OAuthFilePath);
        if (isLoginLost)
            Authentication.Instance.Logout();
        else
            App.Services.Faults.Answer("/api/download_licenses", 500);

        Host.Click(Cells[0]);
        Host.StepUntil(() => !Picker.IsLoading);
        App.TakeErrors();
        // The avatar from before the attempt stays on the stage when the download fails.
        Assert.Equal(("Failed to load player character", "Hinata"), (Main.Toast.Message, NameOf(App.Avatar)));

        File.WriteAllBytes(PathUtil.OAuthFilePath, login);
        App.Click(Cells[0]);
        Host.StepUntil(() => NameOf(App.Avatar) == "Own 1");
    }

    [Fact]
    public void The_place_drawer_adds_models_until_the_stage_is_full()
    {
        Start("en", isTall: false);
        AddOwnModels(1);
        OpenPicker(RunningProgram.Atelier, "PlaceModel");
        App.Click(Cells[0]);
        Host.StepUntil(() => !Picker.IsLoading);
        // The avatar hangs below the player, so the player component is found on its parent.
        var player = App.Avatar.Parent!.GetComponent<PlayerCore>()!;
        var placed = player.PlacementController.PlaceObject!;
        Assert.Equal(("Hinata", "Own 1"), (NameOf(App.Avatar), NameOf(placed)));

        // Clones are announced through the player's event, which fills the stage without further
        // downloads. The loop ends only because each announced clone counts towards the limit.
        while (App.Stage.CanPlacement)
            player.OnModelInitialized.Invoke(placed.Clone());

        App.Settle();
        Assert.Null(App.TryFind("Picker"));
        App.FindText("You've reached the maximum number of models allowed.");
        App.Keep("picker-full");
    }

    private static string Shape(string language, bool isTall) => $"{language}-{(isTall ? "tall" : "wide")}";

    /// <summary>
    /// Compares the visible length with the text stripped of its markup:
    /// "Redistribution：&lt;color=#5C5C5C&gt;NO&lt;/color&gt;" needs 17 visible characters. Fewer
    /// means that the layout cut some off.
    /// </summary>
    private static void AssertWhole(TextGraphic text) =>
        Assert.True(text.Layout.VisibleText.Length >= Regex.Replace(text.Text, "<.*?>", "").Length, text.Text);

    private void AssertTabsAreWhole()
    {
        var drawer = App.Find("Picker").WorldArea;
        foreach (var tab in new[] { App.Find("OwnTab"), App.Find("HeartedTab") })
        {
            // The upper bound is the drawer's right edge less the tab's width, so the whole tab
            // has to lie inside and not just its left edge.
            Assert.InRange(tab.WorldArea.X, drawer.X, drawer.XMax - tab.WorldArea.Width);
            Assert.All(tab.Owner.GetComponentsInTree<TextGraphic>(), AssertWhole);
        }
    }

    private void Start(string language, bool isTall)
    {
        StartAtHome(language);
        Resize(isTall);
    }

    private void Resize(bool isTall)
    {
        // Only the width differs: 450 by 800 is higher than wide, 1100 by 800 is wider than high.
        Host.Resize(isTall ? 450 : 1100, 800);
        App.Settle();
    }

    private void OpenPicker(string stage = RunningProgram.AR, string button = "ReplaceModel")
    {
        App.EnterStage(stage);
        App.Click(button);
        WaitForList();
    }

    private void Scroll(float notches)
    {
        // The wheel event carries a position, so it is aimed at the middle of the area around the
        // list, where the list will receive it.
        Host.Do(new WheelTurned(new(0, notches), App.Find("List").Owner.Parent!.GetComponent<UIRect>()!.WorldArea.Center));
        App.Settle();
    }
}
