/*
 * Stacks a notice's title over its body, which arrives cut into blocks so that no label has to
 * hold a long notice whole.
 */
namespace Kelvo.Main.License.View;

/// <summary>One notice under its title.</summary>
public sealed class LicenseTransform : Page<LicenseViewModel>
{
    public LicenseTransform() => Build(
        new VerticalLayoutGroup { Spacing = 8 },
        new Element
        {
            Children = { new Label(Bind(license => license.Title), 9, TextOnWhite.Medium, Fonts.Bold) { LineSpacing = 1.4f } },
        },
        ListRows.Of<Block>(Bind(license => license.BodyBlocks)));

    private sealed class Block : Page<LicenseBodyBlockViewModel>
    {
        /// <summary>
        /// Markup is off, unlike in the title, so angle brackets in a notice show as written.
        /// </summary>
        public Block() =>
            Build(new Label(Bind(block => block.Text), 6, TextOnWhite.Medium) { LineSpacing = 1.57f, IsRich = false });
    }
}
