/*
 * Fills a scrolling column with one row per document and a last row for the version, whose text
 * can be copied. Each link hands its click to the main model, and only the licences open as a mode
 * pushed from here.
 */
namespace Kelvo.Main.View;

/// <summary>The ways to the program's terms and notices, and its version.</summary>
public sealed class AboutTransform : ColumnScreen
{
    public AboutTransform() => BuildColumn(
        TitleBar(Bind(main => main.Messages.Common.About)),
        List(
        [
            Link("Terms", Bind(main => main.Messages.Common.TOS), () => Model.ShowTOS()),
            Link("Privacy", Bind(main => main.Messages.Common.PrivacyPolicy), () => Model.ShowPrivacyPolicy()),
            Link("Guidelines", Bind(main => main.Messages.Common.Guideline), () => Model.ShowGuidline()),
            Link("ModelTerms", Bind(main => main.Messages.Main.View.AboutTransform.ModelTerms), () => Model.ShowModelTerms()),
            Link("Licenses", Bind(main => main.Messages.Main.View.AboutTransform.Licenses), () => Model.PushMode(Mode.Licenses)),
            new SettingsCopyableTextTransform
            {
                Name = "Version",
                [SettingsRowTransform.LabelProperty] = Bind(main => main.Messages.Main.View.AboutTransform.Version),
                [SettingsValueRowTransform.ValueProperty] = Bind(main => main.Version),
            },
        ]));

    /// <summary>
    /// Static, so it cannot reach Model itself: the callers' lambdas do, and they read it at the
    /// click rather than while the column is built.
    /// </summary>
    private static SettingsButtonTransform Link(string name, Binding label, Action onClick) =>
        new() { Name = name, OnClick = { onClick }, [SettingsRowTransform.LabelProperty] = label };
}
