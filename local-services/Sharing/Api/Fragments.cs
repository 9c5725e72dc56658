using System.Text.RegularExpressions;

namespace Kelvo.LocalServices;

/// <summary>Cuts a description or a caption into plain text, links and tags.</summary>
internal static partial class Fragments
{
    /// <summary>Its one group makes <see cref="Regex.Split(string)"/> give the matches too, at the odd places.</summary>
    [GeneratedRegex(@"(https?://[!-~]+|(?<!\w)[#＃]\w{1,50}(?!\w))")]
    private static partial Regex LinkOrTag { get; }

    public static List<FragmentReply> Of(string text) =>
    [
        .. LinkOrTag.Split(text)
            .Select((piece, index) => (index % 2, piece) switch
            {
                (0, _) => new FragmentReply("plain", piece, piece),
                (_, ['h', ..]) => new FragmentReply("url", piece, piece),
                _ => new FragmentReply("tag", piece, piece[1..]),
            })
            .Where(fragment => fragment.Body != ""),
    ];

    public static IEnumerable<string> TagsIn(string text) =>
        Of(text).Where(fragment => fragment.Type == "tag").Select(fragment => fragment.NormalizedBody);
}
