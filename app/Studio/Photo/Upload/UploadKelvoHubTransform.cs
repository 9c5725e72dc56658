/*
 * Lays out the upload form as a title bar and a scrolling list, then puts layers over it: two
 * choice sheets, a failure dialog and a loading cover. The upload's state lives in the view model,
 * not here: bindings read its flags, names and lists, and clicks call its methods. A layer
 * therefore appears or goes only when the view model's flag changes, never because a click handler
 * here hides it.
 */
using Kelvo.Main.Studio.Stage;
using Kelvo.Main.Studio.Stage.KelvoHubUpload.View;
using StageMode = Kelvo.Main.Studio.Stage.Mode;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>The form that posts the photo to the sharing service, with its caption, event and age limit.</summary>
public sealed partial class UploadKelvoHubTransform : ColumnScreen
{
    public UploadKelvoHubTransform()
    {
        Name = "UploadKelvoHub";
        // The handler is not told which property changed, so it runs for changes other than those
        // of the text too.
        captionField.PropertyChanged += (_, _) => OnCaptionFieldPropertyChanged();
        BuildColumn(
            TitleBar(Bind(main => main.Messages.Main.View.Studio.Stage.UploadKelvoHubTransform.UploadKelvoHub)),
            List([Preview(), CaptionBlock(), TagStrip(), SettingsRows(), NoticeAndButton()]));
        // Later layers cover earlier ones: the failure dialog lies over the sheets, and the
        // loading cover comes last so that it lies over everything while an upload runs.
        Build(
            Sheet<PresetKelvoHubUploadEventTransform>(
                "EventSheet", Bind(main => main.Studio.Stage.KelvoHubUpload.IsSelectingEvent),
                Bind(main => main.Studio.Stage.KelvoHubUpload.Events), () => Upload.CloseEvent()),
            Sheet<PresetKelvoHubUploadAgeLimitTransform>(
                "AgeLimitSheet", Bind(main => main.Studio.Stage.KelvoHubUpload.IsSelectingAgeLimit),
                Bind(main => main.Studio.Stage.KelvoHubUpload.AgeLimits), () => Upload.CloseAgeLimit()),
            FailureLayer(),
            new LoadingCoverTransform(Bind(main => main.Studio.Stage.KelvoHubUpload.IsUploading), new WhiteFade60()));
    }

    /// <summary>
    /// Looked up anew at each use. The click handlers call it inside lambdas, so they reach the
    /// view model at the time of the click and not during construction.
    /// </summary>
    private KelvoHubUploadViewModel Upload => Model.Studio.Stage.KelvoHubUpload;

    /// <summary>
    /// Leaving this way drops the caption, so the form does not show it again on the next visit.
    /// </summary>
    protected override void OnClickPrev()
    {
        // A change of the text here also runs the handler set in the constructor, while the stage
        // is still in its old mode.
        captionField.Text = "";
        Model.Studio.Stage.Mode = StageMode.PhotoPreview;
    }

    /// <summary>
    /// The fixed height keeps the list below from shifting with the photo's shape; less a margin of
    /// 7 above and below, 85 of the 99 units are left for the photo.
    /// </summary>
    private static Element Preview() => new()
    {
        Children =
        {
            new LayoutElement { PreferredHeight = 99 }, new Image { Color = Gray80 }, new CapturedPhotoTransform(margin: 7),
        },
    };

    /// <summary>
    /// Each row shows a name bound to the view model, so a choice made in a sheet appears here
    /// without any call back to the form.
    /// </summary>
    private Element SettingsRows() => new()
    {
        Children =
        {
            new VerticalLayoutGroup { PaddingTop = 1 },
            new SettingsButtonTransform
            {
                Name = "Event", OnClick = { () => Upload.OpenEvent() },
                [SettingsRowTransform.LabelProperty] =
                    Bind(main => main.Messages.Main.View.Studio.Stage.UploadKelvoHubTransform.AttendingEvent),
                [SettingsValueRowTransform.ValueProperty] = Bind(main => main.Studio.Stage.KelvoHubUpload.EventName),
            },
            new SettingsButtonTransform
            {
                Name = "AgeLimit", OnClick = { () => Upload.OpenAgeLimit() },
                [SettingsRowTransform.LabelProperty] =
                    Bind(main => main.Messages.Main.View.Studio.Stage.UploadKelvoHubTransform.AgeLimit),
                [SettingsValueRowTransform.ValueProperty] = Bind(main => main.Studio.Stage.KelvoHubUpload.AgeLimitName),
            },
        },
    };

    /// <summary>
    /// The paddings add up: the notice is inset by 5 + 2 = 7 units at each side, the button by 5
    /// only. The click passes no arguments, so the request has to rely on what the view model holds
    /// by then.
    /// </summary>
    private Element NoticeAndButton() => new()
    {
        Children =
        {
            new VerticalLayoutGroup { Padding = new(Left: 5, Right: 5, Top: 7, Bottom: 11), Spacing = 5 },
            new Element
            {
                Children =
                {
                    new VerticalLayoutGroup { Padding = new(Left: 2, Right: 2) },
                    new Element { Children = { Notice() } },
                },
            },
            new PrimaryTextButtonTransform
            {
                Name = "Post", OnClick = { () => Upload.UploadRequest() },
                [TextButtonTransform.TextProperty] =
                    Bind(main => main.Messages.Main.View.Studio.Stage.UploadKelvoHubTransform.Upload),
            },
        },
    };

    /// <summary>
    /// With rich text off, any markup characters in the message are shown as they are written.
    /// </summary>
    private static Label Notice() =>
        new(Bind(main => main.Messages.Main.View.Studio.Stage.UploadKelvoHubTransform.Notice), 6, new TextMediumEmphasis())
        {
            IsRich = false,
        };

    /// <summary>
    /// Closing the dialog only tells the view model; the layer stays until HasFailedUpload is false
    /// again.
    /// </summary>
    private Element FailureLayer() => new()
    {
        Name = "Failure", X = Fill(), Y = Fill(),
        [IsActiveProperty] = Bind(main => main.Studio.Stage.KelvoHubUpload.HasFailedUpload),
        Children =
        {
            new Image { Color = new BlackFade40() },
            new AlertDialogTransform
            {
                OnClose = { () => Upload.CloseFailureDialog() },
                [TitledClosableDialogTransform.TitleProperty] =
                    Bind(main => main.Messages.Main.View.Studio.Stage.UploadKelvoHubTransform.FailureTitle),
                [MessageDialogTransform.DescriptionProperty] =
                    Bind(main => main.Messages.Main.View.Studio.Stage.UploadKelvoHubTransform.FailureDescription),
            },
        },
    };
}
