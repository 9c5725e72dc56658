namespace Kelvo.Engine.Network;

/// <summary>Keeps texts within what the services take.</summary>
public static class TextCutting
{
    /// <summary>Gives at most <paramref name="length"/> UTF-16 units, and never half of a pair.</summary>
    public static string CutTo(this string text, int length) =>
        text.Length <= length ? text : text[..(char.IsHighSurrogate(text[length - 1]) ? length - 1 : length)];
}
