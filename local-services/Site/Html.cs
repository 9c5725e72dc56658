using System.Globalization;
using System.Net;
using System.Runtime.CompilerServices;
using System.Text;

namespace Kelvo.LocalServices;

/// <summary>
/// A piece of a page. It is made from an interpolated string, whose holes are escaped unless they are
/// <see cref="Html"/> themselves. Attributes must be quoted, and an address from a user must still be checked for its scheme.
/// </summary>
internal sealed class Html
{
    public static readonly Html Empty = new("");

    private readonly string markup;

    private Html(string markup) => this.markup = markup;

    public static Html Of(Builder builder) => new(builder.Markup.ToString());

    public static Html When(bool condition, Builder builder) => condition ? Of(builder) : Empty;

    /// <summary>
    /// Reads one of the site's own texts from <c>Texts/</c>. A file holds the English, a rule, and the Japanese; each begins
    /// with its heading.
    /// </summary>
    public static (string Title, Html Body) ReadText(string name, string language)
    {
        using var file = new StreamReader(typeof(Html).Assembly.GetManifestResourceStream($"{name}.html")
            ?? throw new ArgumentException($"The site has no text \"{name}\".", nameof(name)));
        var pieces = file.ReadToEnd().Split("<hr>")[language == "ja" ? 1 : 0].Split(["<h1>", "</h1>"], StringSplitOptions.None);

        // A browser shows a line break as a blank, and Japanese has none between its words.
        return (pieces[1], new Html(language == "ja" ? pieces[2].ReplaceLineEndings("") : pieces[2]));
    }

    public override string ToString() => markup;

    [InterpolatedStringHandler]
    public readonly struct Builder(int literalLength, int formattedCount)
    {
        public StringBuilder Markup { get; } = new(literalLength + (16 * formattedCount));

        public void AppendLiteral(string markup) => Markup.Append(markup);

        public void AppendFormatted(object? value) => Markup.Append(value switch
        {
            Html piece => piece.markup,
            IEnumerable<Html> pieces => string.Concat(pieces),
            _ => WebUtility.HtmlEncode(Convert.ToString(value, CultureInfo.InvariantCulture)),
        });
    }
}
