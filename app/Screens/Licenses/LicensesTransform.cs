using Kelvo.Main.License.View;

namespace Kelvo.Main.View;

/// <summary>The notices of everything from other makers that the program is shipped with, in one long column.</summary>
public sealed class LicensesTransform : ColumnScreen
{
    public LicensesTransform() => BuildColumn(
        TitleBar(Bind(main => main.Messages.Main.View.LicensesTransform.Title)),
        List(
        [
            ListRows.Of<LicenseTransform>(
                Bind(main => main.Licenses), new() { Padding = new(Left: 7, Right: 7, Top: 7), Spacing = 11 }),
        ]));
}
