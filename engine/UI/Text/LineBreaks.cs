using System.Buffers;

namespace Kelvo.Engine.UI;

/// <summary>Where a line may end: Latin after blanks and hyphens, Japanese anywhere but beside marks that cling.</summary>
internal static class LineBreaks
{
    private static readonly SearchValues<char> NeverFirst = SearchValues.Create(
        ",.:;!?)]}%’”…‥、。，．・：；！？）］｝〕〉》」』】〙〗ー～〜ゝゞヽヾ々ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ｡｣､･ｰﾞﾟ");

    private static readonly SearchValues<char> NeverLast = SearchValues.Create("([{‘“（［｛〔〈《「『【〘〖｢");

    /// <summary>Between two Chinese characters these don't end a word, but join its halves, as in 読み込み.</summary>
    private static readonly SearchValues<char> JoinsHalves = SearchValues.Create("いきぎしじちびみりえけげせべめれ");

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

    /// <summary>
    /// Whether a line that may end before the character also ends with a whole word there. Japanese has no blanks, but its
    /// phrases end in marks or hiragana, and most begin with something else.
    /// </summary>
    public static bool IsBetweenPhrases(string text, int index)
    {
        var (before, after) = (text[index - 1], text[index]);
        if ((!IsWide(before) && !IsWide(after)) || IsBlank(before) || before is '、' or '。' or '！' or '？' or 'を')
            return true;

        // お and ご belong to the word that they make polite.
        if (NeverLast.Contains(after) || (after is 'お' or 'ご' && index + 1 < text.Length && IsChinese(text[index + 1])))
            return true;

        if (!IsHiragana(before) || IsHiragana(after) || before is 'お' or 'ご')
            return false;

        return !(JoinsHalves.Contains(before) && index > 1 && IsChinese(text[index - 2]) && IsChinese(after));
    }

    private static bool IsHiragana(char character) => character is >= '\u3041' and <= '\u309F';

    private static bool IsChinese(char character) => character is >= '\u3400' and <= '\u9FFF';
}
