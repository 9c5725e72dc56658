/*
 * Builds the settings column once, in the constructor: a title, a list with the account and
 * quality rows, and the logout link in an element below the list. Texts and the shown quality are
 * bindings on the main view model, so they are not passed in here. The account row calls a method
 * of the model, the quality row pushes a mode, and logout only raises an overlay that asks for
 * confirmation.
 */
namespace Kelvo.Main.View;

/// <summary>The ways to the account's settings and to the quality, and the way out.</summary>
public sealed class SettingsTransform : ColumnScreen
{
    public SettingsTransform() => BuildColumn(
        TitleBar(Bind(main => main.Messages.Common.Settings)),
        List(
            [
                new SettingsButtonTransform
                {
                    // The lambda reads Model at the click, not while the column is being built.
                    Name = "Account", OnClick = { () => Model.ShowKelvoHubSettings() },
                    [SettingsRowTransform.LabelProperty] = Bind(main => main.Messages.Main.View.SettingsTransform.Account),
                },
                ListRows.Heading(Bind(main => main.Messages.Main.View.SettingsTransform.Screen), top: 11),
                new SettingsButtonTransform
                {
                    Name = "Quality", OnClick = { () => Model.PushMode(Mode.Quality) },
                    [SettingsRowTransform.LabelProperty] = Bind(main => main.Messages.Common.Quality),
                    [SettingsValueRowTransform.ValueProperty] = Bind(main => main.QualityText),
                },
            ],
            isLast: false),
        new Element
        {
            Children =
            {
                new VerticalLayoutGroup
                {
                    // Without expansion the link keeps its own size and stays centred.
                    ChildAlignment = Alignment.MiddleCenter, PaddingBottom = 11, ExpandsWidth = false, ExpandsHeight = false,
                },
                new LinkTransform(
                    new Label(Bind(main => main.Messages.Common.Logout), 6, Assertive),
                    new Button { OnClick = { () => Model.ActiveOverlay = Overlay.LogoutConfirmation } })
                {
                    Name = "Logout",
                },
            },
        });
}
