namespace Kelvo.LocalServices;

/// <summary>Answers the API's calls about download licences.</summary>
internal sealed class LicenseHandlers(Records records)
{
    public LicenseReply Grant(ApiCall call, Form form) => Grant(call, form, isMultiplay: false);

    public LicenseReply GrantForMultiplay(ApiCall call, Form form) => Grant(call, form, isMultiplay: true);

    public LicenseReply Get(ApiCall call) => Replies.License(records.Licenses.Get(call.Id, call.Viewer));

    /// <summary>Sends the file as it is, although the client would take gzip: most of it is pictures, packed already.</summary>
    public IResult Download(ApiCall call) =>
        Results.File(records.Versions.FileOf(records.Licenses.Get(call.Id, call.Viewer).VersionId), "model/gltf-binary");

    public EmptyReply Revoke(ApiCall call, Form form)
    {
        records.Licenses.Revoke(call.Id, call.Account);
        return new EmptyReply();
    }

    private LicenseReply Grant(ApiCall call, Form form, bool isMultiplay) =>
        Replies.License(records.Licenses.Grant(form.Required("character_model_id"), call.Account, isMultiplay));
}
