/*
 * Builds the entry screen as a column of title, stage name, card pager and entry buttons, with
 * three covers for downloading, a failed download and the back-end check. The screen keeps no
 * state of its own: the bindings follow flags of StudioViewModel, and the click handlers set those
 * flags or call EnterStage. Singleplay enters at once, while multiplay first asks the back-end
 * whether rooms are open. From EnterStage on, the view model runs the downloads and raises the
 * flags that show the covers.
 */
using Kelvo.Main.Studio;
using Kelvo.Main.Studio.StageType.View;

namespace Kelvo.Main.View.Studio;

/// <summary>Where to shoot: the stages as cards, and the buttons that enter the middle one, alone or in a room.</summary>
public sealed class StudioSelectorTransform : ColumnScreen
{
    public StudioSelectorTransform()
    {
        BuildColumn(
            new CanvasGroup { [CanvasGroup.InteractableProperty] = Bind(main => main.Studio.IsNotCheckingBackendTitle) },
            TitleBar(Bind(main => main.Messages.Main.View.Studio.StudioSelectorTransform.Title)),
            Half(
                new VerticalLayoutGroup { ChildAlignment = Alignment.MiddleCenter, ExpandsHeight = false, Padding = new(8, 8) },
                CarouselScreen.Headline(Bind(main => main.Studio.SelectedStageType!.Name))),
            CarouselScreen.Pager<StageTypeTransform>(
                Bind(main => main.Studio.StageTypes), Bind(main => main.Studio.SelectedStageTypeIndex),
                new Vector2(StageTypeTransform.Size), spacing: 2),
            Half(
                new HorizontalLayoutGroup
                {
                    ChildAlignment = Alignment.LowerCenter, Padding = new(Bottom: 12),
                    ExpandsWidth = false, ExpandsHeight = false,
                },
                EntryButtons()));
        Build(DownloadCover(), ErrorCover(), new LoadingCoverTransform(Bind(main => main.Studio.IsCheckingBackendTitle), Veil));
    }

    private static Color Veil => new WhiteFade60();

    private StudioViewModel Studio => Model.Studio;

    /// <summary>The covers stop the pointer, but not the keyboard.</summary>
    private bool IsCovered => Studio.IsEntering || Studio.IsShowingWorldDownloadError;

    /// <summary>
    /// Going back is ignored while an entry runs or the error dialog is open, since the entry would
    /// otherwise carry on and open its stage after the user had left this screen.
    /// </summary>
    protected override void OnClickPrev()
    {
        if (!IsCovered)
            base.OnClickPrev();
    }

    /// <summary>
    /// Used once above and once below the pager. Both halves have the same preferred and flexible
    /// height, so they share the spare height equally and keep the cards in the middle.
    /// </summary>
    private static Element Half(params MarkupNode[] parts) =>
        new() { Children = { new LayoutElement { PreferredHeight = 30, FlexibleHeight = 1 }, parts } };

    /// <summary>A row that the buttons share, or that the first has to itself.</summary>
    private Element EntryButtons() => new()
    {
        Children =
        {
            new LayoutElement { PreferredWidth = 172, FlexibleWidth = 0 },
            new HorizontalLayoutGroup { Spacing = 4, ExpandsHeight = false },
            EntryButton(
                "Singleplay", Bind(main => main.Messages.Main.View.Studio.StudioSelectorTransform.Singleplay), OnClickSingleplay),
            MultiplayButton(),
        },
    };

    /// <summary>
    /// Two buttons of 84 and the gap of 4 make up the 172 that the row prefers, so a change to one
    /// of these widths needs the others adjusted.
    /// </summary>
    private static DefaultTextButtonTransform EntryButton(string name, Binding text, Action onClick) => new()
    {
        Name = name, OnClick = { onClick }, [TextButtonTransform.TextProperty] = text,
        Children = { new LayoutElement { PreferredWidth = 84 } },
    };

    /// <summary>
    /// Hidden while CanMultiplay is false, which leaves the row to the first button.
    /// </summary>
    private DefaultTextButtonTransform MultiplayButton()
    {
        var text = Bind(main => main.Messages.Main.View.Studio.StudioSelectorTransform.Multiplay);
        var button = EntryButton("Multiplay", text, OnClickMultiplay);
        button[IsActiveProperty] = Bind(main => main.Studio.CanMultiplay);
        return button;
    }

    /// <summary>
    /// Visible for the whole of an entry's downloads. The message is bound because it changes on
    /// the way, from the animation data to the world.
    /// </summary>
    private static Element DownloadCover() => new()
    {
        Name = "Downloading", X = Fill(), Y = Fill(), [IsActiveProperty] = Bind(main => main.Studio.IsDownloadingScene),
        Children =
        {
            new Image { Color = Veil },
            new VerticalLayoutGroup { ChildAlignment = Alignment.MiddleCenter, ExpandsWidth = false, ExpandsHeight = false },

            // The cards show through the veil, so the message has a ground of its own.
            new Element
            {
                Children =
                {
                    new VerticalLayoutGroup
                    {
                        ChildAlignment = Alignment.MiddleCenter, Padding = new(11, 11, 7, 7), Spacing = 2,
                        ExpandsWidth = false, ExpandsHeight = false,
                    },
                    new CornerRadius { Radius = 4 },
                    Shadows.High(),
                    new Element
                    {
                        Children =
                        {
                            new Label(Bind(main => main.Studio.DownloadingSceneMessage), 7, TextOnWhite.High, Fonts.Bold),
                        },
                    },
                    new LoadingIndicatorTransform(),
                },
            },
        },
    };

    /// <summary>
    /// Closing the dialog resets the flag that the cover is bound to. That hides the cover and also
    /// makes IsCovered false again, so the buttons and the way back work once more.
    /// </summary>
    private Element ErrorCover() => new()
    {
        Name = "DownloadError", X = Fill(), Y = Fill(),
        [IsActiveProperty] = Bind(main => main.Studio.IsShowingWorldDownloadError),
        Children =
        {
            new Image { Color = Veil },
            new AlertDialogTransform
            {
                [TitledClosableDialogTransform.TitleProperty] =
                    Bind(main => main.Messages.Main.View.Studio.StudioSelectorTransform.WorldDownloadError.Title),
                [MessageDialogTransform.DescriptionProperty] = Bind(main => main.Studio.WorldDownloadErrorReason),
                OnClose = { () => Studio.IsShowingWorldDownloadError = false },
            },
        },
    };

    /// <summary>
    /// No check for a missing selection is needed, as EnterStage returns at once when the stage is
    /// null. The last argument is null because no model of the sharing service is asked for, so the
    /// AR stage loads the user's own.
    /// </summary>
    private void OnClickSingleplay()
    {
        if (!IsCovered)
            Studio.EnterStage(Studio.SelectedStageType, isMultiplay: false, null);
    }

    private void OnClickMultiplay()
    {
        if (IsCovered)
            return;

        // Set before the request goes out: it makes IsEntering true, which turns away a second
        // click and an invitation until the answer is there. Both callbacks must reset it, or the
        // screen would stay blocked.
        Studio.IsCheckingBackendTitle = true;
        BackendUserModel.GetBackendTitleData(title =>
        {
            Studio.IsCheckingBackendTitle = false;
            // A required update comes before maintenance, so when both are set only the update
            // message shows. The stage is entered only if neither is set, and it is the one
            // selected when the answer arrives.
            if (title.updateRequired)
                Model.ActiveOverlay = Overlay.UpdateRequiredMessage;
            else if (title.isInMultiplayMaintenance)
                Model.ActiveOverlay = Overlay.MaintenanceMessage;
            else
                Studio.EnterStage(Studio.SelectedStageType, isMultiplay: true, null);
        }, error =>
        {
            // A failed check enters nothing; the user gets a warning and can try again from the
            // same screen.
            Model.Toast.ShowWarningAndForget(Model.Messages.Main.View.Studio.StudioSelectorTransform.Error);
            Studio.IsCheckingBackendTitle = false;
            Log.Exception(error);
        });
    }
}
