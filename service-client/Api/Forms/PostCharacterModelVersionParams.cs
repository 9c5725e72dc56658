/*
 * Turns a model file and its terms into the form that HubUploadApi posts as a version of a model.
 * The constructor takes the file, the terms start from defaults that a caller may overwrite, and
 * GetParam reads the fields as they are when it is called, so changes have to come before that.
 */
using KelvoSDK.Networking;

namespace KelvoSDK.Extension.Upload;

/// <summary>Holds a VRM file, and the terms of use that the program sets for it; "default" leaves one to the author.</summary>
public sealed class PostCharacterModelVersionParams(byte[] model_file) : IHttpParam
{
    public byte[] model_file = model_file;
    /// <summary>
    /// Both flags are sent as "true" or handed over as null, never as "false". With only this one
    /// set, the form gets "true" here and null for is_vendor_forbidden_use_by_others.
    /// </summary>
    public bool is_vendor_protected_download;
    public bool is_vendor_forbidden_use_by_others;
    /// <summary>
    /// These terms are added without a condition, so an untouched one goes out as the word
    /// "default".
    /// </summary>
    public string vendor_specified_modification = "default";
    public string vendor_specified_redistribution = "default";
    public string vendor_specified_credit = "default";
    public string vendor_specified_characterization_allowed_user = "default";
    public string vendor_specified_sexual_expression = "default";
    public string vendor_specified_violent_expression = "default";
    public string vendor_specified_corporate_commercial_use = "default";
    public string vendor_specified_personal_commercial_use = "default";
    public string[] attached_items = [];

    public WebForm GetParam() => new WebForm()
        .AddFile("model_file", model_file)
        .Add("is_vendor_protected_download", is_vendor_protected_download ? "true" : null)
        .Add("is_vendor_forbidden_use_by_others", is_vendor_forbidden_use_by_others ? "true" : null)
        .Add("vendor_specified_modification", vendor_specified_modification)
        .Add("vendor_specified_redistribution", vendor_specified_redistribution)
        .Add("vendor_specified_credit", vendor_specified_credit)
        .Add("vendor_specified_characterization_allowed_user", vendor_specified_characterization_allowed_user)
        .Add("vendor_specified_sexual_expression", vendor_specified_sexual_expression)
        .Add("vendor_specified_violent_expression", vendor_specified_violent_expression)
        .Add("vendor_specified_corporate_commercial_use", vendor_specified_corporate_commercial_use)
        .Add("vendor_specified_personal_commercial_use", vendor_specified_personal_commercial_use)
        .AddEach("attached_items[]", attached_items);
}
