/*
 * Adds the showcase, logo, start button and accounts link to the sky of the base class. Tall and
 * wide arrangements are both built at once, and bindings on the shape of the safe area decide
 * which is active. Each has its own elements but shows the same texture from WelcomeViewModel, and
 * reports the height of its showcase back so that the camera can be placed. A click on start leads
 * to the user agreement and login.
 */
using Kelvo.Util;

namespace Kelvo.Main.View;

/// <summary>The screen of those who are not signed in: the showcase, the logo and the way in, arranged tall or wide.</summary>
public sealed class WelcomeTransform : SkyScreen
{
    /// <summary>
    /// Tall needs two roots: its showcase is as wide as the safe area is high, while its panel
    /// keeps to the safe area's frame.
    /// </summary>
    public WelcomeTransform() => Build(TallShowcase(), TallPanel(), WidePanel());

    /// <summary>A square as high as the safe area, of which the window shows the middle.</summary>
    private Element TallShowcase() => new()
    {
        Name = "TallShowcase", [IsActiveProperty] = Bind(main => main.SafeAreaIsTall),
        X = new FixedLayout { [FixedLayout.SizeProperty] = Bind(main => main.SafeArea.Height) },
        Y = new FixedLayout { [FixedLayout.SizeProperty] = Bind(main => main.SafeArea.Height) },
        Children = { HeightReporter(), Showcase() },
    };

    private Element TallPanel() => new()
    {
        Name = "Tall", [IsActiveProperty] = Bind(main => main.SafeAreaIsTall), [FrameProperty] = Bind(main => main.SafeArea),
        Children =
        {
            new VerticalLayoutGroup
            {
                // Nothing is expanded, so only children with a flexible width stretch: the logo
                // and the start button do, while the accounts link stays at the right.
                ChildAlignment = Alignment.MiddleRight, Padding = new(Left: 5, Right: 5, Top: 3, Bottom: 9), Spacing = 5,
                ExpandsWidth = false, ExpandsHeight = false,
            },
            AccountsLink(),
            Logo(flexibleWidth: 1),
            Spacers.Tall(),
            StartButton(new LayoutElement { FlexibleWidth = 1 }),
        },
    };

    private Element WidePanel() => new()
    {
        Name = "Wide", [IsActiveProperty] = Bind(main => main.SafeAreaIsWide), [FrameProperty] = Bind(main => main.SafeArea),
        Children =
        {
            new Element
            {
                // ShowcaseLens repeats this 0.6 as WidthShare, so change both together. In a
                // window of 2000 by 1000 the column is 1200 wide and the square around it 1200
                // high, 1.2 times the window, and the lens widens its view by that factor.
                X = Fill(anchorMax: 0.6f), Y = Fill(),
                Children =
                {
                    HeightReporter(),
                    new Element { Children = { new AspectRatioFitter { Mode = AspectFit.AroundParent }, Showcase() } },
                },
            },
            new Element
            {
                X = Fill(anchorMin: 0.4f), Y = Fill(),
                Children =
                {
                    new VerticalLayoutGroup
                    {
                        ChildAlignment = Alignment.MiddleCenter, Spacing = 5, ExpandsWidth = false, ExpandsHeight = false,
                    },
                    Logo(flexibleWidth: 0),
                    StartButton(new LayoutElement { PreferredWidth = 78 }),
                },
            },
            new Element
            {
                X = Fill(0, -3), Y = Fill(3),
                Children =
                {
                    new VerticalLayoutGroup
                    {
                        // The link has a layer of its own, so that it does not push the logo and
                        // button off centre.
                        ChildAlignment = Alignment.LowerRight, ExpandsWidth = false, ExpandsHeight = false,
                    },
                    AccountsLink(),
                },
            },
        },
    };

    /// <summary>
    /// WelcomeViewModel ignores a height of zero and otherwise aims the camera by screen height
    /// over this height. Equal heights give a look-at height of 1; 900 over 600 gives (1.5 - 1) *
    /// 1.5 + 1 = 1.75.
    /// </summary>
    private DimensionChangeEventEmitterNode HeightReporter() =>
        new() { OnDimensionChange = { area => Model.Welcome.SetModelAreaHeight(area.Size.Y) } };

    private static RawImage Showcase() => new() { [RawImage.TextureProperty] = Bind(main => main.Welcome.RenderTexture) };

    /// <summary>The glyph hangs from the top of a line that is far higher than its row.</summary>
    private static Element Logo(float flexibleWidth) => new()
    {
        Name = "Logo",
        Children =
        {
            new LayoutElement { PreferredHeight = 22, FlexibleWidth = flexibleWidth },
            new Icon(Glyphs.MobileLogo, 111, White) { Alignment = Alignment.UpperCenter, Truncates = false },
        },
    };

    /// <summary>
    /// The caller passes the size, because the button stretches in the tall panel but prefers a
    /// width of 78 in the wide one. It is disabled during a login, so that a second click does not
    /// start another.
    /// </summary>
    private PrimaryTextButtonTransform StartButton(LayoutElement size) => new()
    {
        Name = "Start", IsFirstFocus = true, OnClick = { OnClickStart }, Children = { size },
        [AnimatedButtonTransform.InteractableProperty] = Bind(main => main.IsNotLoggingIn),
        [TextButtonTransform.TextProperty] = Bind(main => main.Messages.Common.Start),
    };

    private LinkTransform AccountsLink()
    {
        var button = new Button
        {
            OnClick = { () => Model.PushMode(Mode.Accounts) }, [Button.InteractableProperty] = Bind(main => main.IsNotLoggingIn),
        };
        var words = new Label(Bind(main => main.Messages.Main.View.WelcomeTransform.Accounts), 6, OrvaneBlue, Fonts.Bold);
        return new LinkTransform(words, button, shade: White) { Name = "Accounts" };
    }

    private void OnClickStart()
    {
        // The event is logged only if this call returns without an exception. The event carries
        // this method's name as its "via" value, so renaming the method changes what is reported.
        Model.AskUserAgreementAndLogin();
        AnalyticsUtil.LogClickEvent("welcome_start", nameof(Mode.Welcome), nameof(OnClickStart), null);
    }
}
