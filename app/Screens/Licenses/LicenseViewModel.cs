using System.Collections.Immutable;
using System.Text;

namespace Kelvo.Main.License;

/// <summary>A notice as the licences screen shows it.</summary>
public sealed class LicenseViewModel(Resources resources, Kelvo.License license) : ViewModel(resources)
{
    private const int MaxBlockLength = 10000;

    public string Title => license.title;

    public string Body => license.body;

    /// <summary>The body in runs of whole lines, each short enough for one text element unless a single line is not.</summary>
    public ImmutableArray<LicenseBodyBlockViewModel> BodyBlocks =>
        field.IsDefault ? field = [.. Cut(Body).Select(text => new LicenseBodyBlockViewModel(Resources, text))] : field;

    private static IEnumerable<string> Cut(string body)
    {
        var block = new StringBuilder();
        var length = 0;
        foreach (var line in body.Split(["\r\n", "\n", "\r"], StringSplitOptions.None))
        {
            if (length > 0 && length + line.Length > MaxBlockLength)
            {
                yield return block.ToString();
                block.Clear();
                length = 0;
            }

            block.Append(line).Append('\n');
            length += line.Length;
        }

        yield return block.ToString();
    }
}

/// <summary>As much of a notice as one text element draws.</summary>
public sealed class LicenseBodyBlockViewModel(Resources resources, string text) : ViewModel(resources)
{
    public string Text { get; } = text;
}
