/*
 * Suggests tags while the caption is being typed. CaptionFieldCheckTag asks the service about a
 * tag at the very end of the text, and the answer becomes TagSuggestions; choosing one leads to
 * CaptionFieldConfirmTag, which completes the text. The field is known only from the first check
 * on, and until then the caption reads as empty.
 */
using System.Collections.Immutable;
using System.Text.RegularExpressions;
using Kelvo.Main.Studio.Stage.KelvoHubUpload;
using Kelvo.Util;
using KelvoSDK;

namespace Kelvo.Main.Studio.Stage;

// The caption, which lives in the form's field, and the tags that are suggested while it ends in one.
public sealed partial class KelvoHubUploadViewModel
{
    private const int MostSuggestions = 5;

    private InputField? captionField;

    /// <summary>What the caption ends in, without its "#". Only the answer for this one is shown.</summary>
    private string? typedTag;

    public ImmutableArray<KelvoHubTagViewModel> TagSuggestions
    {
        get;
        private set
        {
            Set(ref field, value);
            OnPropertyChanged(nameof(ExistTagSuggestions));
        }
    } = [];

    public bool ExistTagSuggestions => !TagSuggestions.IsEmpty;

    private string Caption { get => captionField?.Text ?? ""; set => captionField?.Text = value; }

    /// <summary>The form calls this whenever its field changes.</summary>
    public void CaptionFieldCheckTag(InputField field)
    {
        captionField = field;
        if (TagAtEnd().Match(Caption) is not { Success: true } match)
        {
            typedTag = null;
            TagSuggestions = [];
            return;
        }

        var tag = match.Groups[1].Value;
        typedTag = tag;
        HubApi.GetTags(MostSuggestions, tag, IfStillTyped<List<SimpleTag>>(tag, OnUpdateTagsSuccess),
            IfStillTyped<ApiErrorFormat>(tag, OnUpdateTagsFailed));
    }

    public void OnUpdateTagsSuccess(List<SimpleTag> tags) =>
        TagSuggestions = [.. tags.Select(tag => tag.name).OfType<string>().Select(name => new KelvoHubTagViewModel(this, name))];

    public void OnUpdateTagsFailed(ApiErrorFormat error)
    {
        Log.Error(KelvoHubApiUtil.WrapApiErrorFormatInException("GetTags", error).Message);
        TagSuggestions = [];
    }

    public void CaptionFieldConfirmTag(string tag)
    {
        if (captionField is null)
            return;

        // For "hi #ca" and the tag "cat", sign is 3, "hi #" is kept and the caption becomes "hi
        // #cat ". The space ends the tag, so TagAtEnd no longer matches. Without a # the tag goes
        // after the whole text.
        var sign = Caption.LastIndexOf('#');
        Caption = $"{(sign < 0 ? Caption : Caption[..(sign + 1)])}{tag} ";
        captionField.Body?.FocusAtEnd();
        TagSuggestions = [];
    }

    /// <summary>
    /// Takes a # at the start or after white space: "a #b" gives "b", while "a#b" and a lone "#"
    /// give no match.
    /// </summary>
    [GeneratedRegex(@"(?:^|\s)#(\S+)\z")]
    private static partial Regex TagAtEnd();

    /// <summary>
    /// Answers can come late: once "ca" has grown to "cat", the answer for "ca" is dropped, success
    /// and failure alike.
    /// </summary>
    private Action<T> IfStillTyped<T>(string tag, Action<T> onAnswer) => answer =>
    {
        if (typedTag == tag)
            onAnswer(answer);
    };
}
