using System.Globalization;
using System.Net;
using System.Runtime.CompilerServices;
using System.Text;

namespace Kelvo.LocalServices;

/// <summary>
/// A piece of a page. It can be made only from an interpolated string, whose holes are escaped unless they are
/// <see cref="Html"/> themselves. Attributes must be quoted, and an address from a user must still be checked for its scheme.
/// </summary>
internal sealed class Html
{
    public static readonly Html Empty = new("");

    private readonly string markup;

    private Html(string markup) => this.markup = markup;

    public static Html Of(Builder builder) => new(builder.Markup.ToString());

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
