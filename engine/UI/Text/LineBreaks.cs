using System.Buffers;

namespace Kelvo.Engine.UI;

/// <summary>Where a line may end: Latin after blanks and hyphens, Japanese anywhere but beside marks that cling.</summary>
internal static class LineBreaks
{
    private static readonly SearchValues<char> NeverFirst = SearchValues.Create(
        ",.:;!?)]}%’”…‥、。，．・：；！？）］｝〕〉》」』】〙〗ー～〜ゝゞヽヾ々ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ｡｣､･ｰﾞﾟ");

    private static readonly SearchValues<char> NeverLast = SearchValues.Create("([{‘“（［｛〔〈《「『【〘〖｢");

    public static bool EndsLine(char character) => character is '\n' or '\r' or '\u2028' or '\u2029';

    public static bool IsBlank(char character) => character is ' ' or '\t' or '\u3000' or '\u200B';

    /// <summary>Whether the character is of a script that is written without blanks, or a picture.</summary>
    public static bool IsWide(char character) =>
        character is (>= '\u2E80' and <= '\u9FFF') or (>= '\uD800' and <= '\uDFFF')
            or (>= '\uF900' and <= '\uFAFF') or (>= '\uFF00' and <= '\uFFEF');

    public static bool AllowedBetween(char before, char after)
    {
        if (IsBlank(after))
            return false;

        if (IsBlank(before))
            return true;

        if (NeverFirst.Contains(after) || NeverLast.Contains(before))
            return false;

        return IsWide(before) || IsWide(after) || (before is '-' or '–' or '—' && char.IsLetter(after));
    }
}
