/*
 * Builds the upload form and turns its fields into one call to the controller. The controls are
 * tied to the reactive properties of UploadCanvasModel and ProgressBarModel, so the canvas changes
 * the button, message and bar through the controller and not directly. A click on the button
 * starts the upload, which ends in OnUploaded or OnFailed. Open puts the form back to its starting
 * state.
 */
namespace KelvoSDK.Extension.Upload.Example;

/// <summary>Takes a name, a description and an age limit, and uploads the figure of boxes as a new character.</summary>
public sealed class UploadCanvas : MenuCanvas
{
    private readonly UploadCanvasController controller;
    private readonly TextField characterName, characterDescription;
    private readonly DropdownControl dropdown;
    private readonly Action<Uri> openPage;

    public UploadCanvas(KelvoHubController hub, Action<Uri> openPage) : base(hub, hub.Rect.Card("Upload", width: 520))
    {
        this.openPage = openPage;
        var model = new UploadCanvasModel();
        var progressBar = new ProgressBarModel();
        controller = new UploadCanvasController(model, progressBar);

        var header = Rect.Row();
        header.Column().Heading("New character");
        AddAccountButtons(header);
        Rect.Label("Name");
        characterName = Rect.Field("Name");
        characterName.Changed.AddListener(OnChangedCharacterName);
        Rect.Label("Description");
        characterDescription = Rect.Field("Description", lines: 3);
        Rect.Label("Age limit");
        dropdown = Rect.Dropdown("All ages", "R-15", "R-18");
        model.UploadButton.Shows(Rect.Button("Upload", OnUploadClicked));
        progressBar.Shows(Rect.ProgressBar());
        var messageArea = Rect.Label();
        model.MessageArea.Subscribe(message => messageArea.Show(message != "").Text = message);
    }

    /// <summary>
    /// The cases follow the order of the entries given to Rect.Dropdown: 0 is "All ages", 1 is
    /// "R-15" and 2 is "R-18". A change to one list needs the same change in the other.
    /// </summary>
    public static EnumAgeLimit DropdownToEnumAgeLimit(DropdownControl dropdown) => dropdown.Value switch
    {
        1 => EnumAgeLimit.r15,
        2 => EnumAgeLimit.r18,
        _ => EnumAgeLimit.normal,
    };

    public override void Open()
    {
        base.Open();
        controller.ShowUploadButton();
        // An empty message hides the label, and ShowMessage also hides the progress bar of an
        // earlier upload.
        controller.ShowMessage("");
        characterName.Text = "";
        characterDescription.Text = "";
        dropdown.Value = 0;
    }

    public void OnChangedCharacterName(string text)
    {
        // Keeps the name on one line: a pasted "a\r\nb" becomes "ab". The cleaned text no longer
        // meets this condition, so setting it cannot start a loop.
        if (text.AsSpan().ContainsAny('\r', '\n'))
            characterName.Text = text.Replace("\r", "").Replace("\n", "");
    }

    public void OnUploadClicked()
    {
        var file = SampleStage.ReadBlockman();
        Log.Information($"file size : {file.Length}");
        controller.CreateNewCharacterAsync(
            file, characterName.Text, characterDescription.Text, DropdownToEnumAgeLimit(dropdown), OnUploaded,
            controller.UpdateUploadProgress, OnFailed);
    }

    private void OnUploaded(CharacterModelDetail detail)
    {
        controller.ShowMessage("アップロードできました");
        openPage(HubRouteUri.CharacterModel(detail.character_model));
    }

    private void OnFailed(ApiErrorFormat error)
    {
        controller.ShowMessage(error.message ?? "");
        // The start of the upload hid the button. The fields keep their text, so the user can try
        // again at once.
        controller.ShowUploadButton();
        Log.Error(error.message ?? "");
    }
}
