namespace Kelvo.Main.Studio.Stage.KelvoHubUpload;

/// <summary>An item of one of the upload form's lists.</summary>
public abstract class ChoiceViewModel(KelvoHubUploadViewModel upload, string name) : ViewModel(upload.Resources)
{
    public string Name => name;

    protected KelvoHubUploadViewModel Upload { get; } = upload;

    public abstract void Select();
}

/// <summary>A tag that completes the one which is being typed.</summary>
public sealed class KelvoHubTagViewModel(KelvoHubUploadViewModel upload, string name) : ChoiceViewModel(upload, name)
{
    public override void Select() => Upload.CaptionFieldConfirmTag(Name);
}

/// <summary>An event that the photo can be entered in.</summary>
public sealed class KelvoHubUploadEventViewModel(KelvoHubUploadViewModel upload, KelvoHubUploadEvent uploadEvent)
    : ChoiceViewModel(upload, uploadEvent.Name)
{
    public KelvoHubUploadEvent UploadEvent { get; } = uploadEvent;

    public override void Select() => Upload.SelectEvent(UploadEvent);
}

/// <summary>An age limit that the photo can be given.</summary>
public sealed class KelvoHubUploadAgeLimitViewModel(KelvoHubUploadViewModel upload, KelvoHubUploadAgeLimit ageLimit)
    : ChoiceViewModel(upload, ageLimit.Name)
{
    public KelvoHubUploadAgeLimit UploadEvent { get; } = ageLimit;

    public override void Select() => Upload.SelectAgeLimit(UploadEvent);
}
