/*
 * Builds the sign-in body from top to bottom: known names, name field, error. Text goes both ways
 * between the field and the model's Name, and Enter and Escape lead to the model's Confirm and
 * Cancel. A known name skips the field, since its row signs in directly.
 */
namespace Kelvo.Sheets;

/// <summary>The body of the private sign-in sheet: the known names, the field for a new one, and what went wrong.</summary>
public sealed class PrivateSignInTransform : Page<PrivateSignInViewModel>
{
    private const float RowHeight = 21;
    private const float RowGap = 2;

    /// <summary>Half a row shows that the list goes on.</summary>
    private const float MostRowsShown = 2.5f;

    /// <summary>
    /// The limit is the exchange's own LongestName, so typing stops where the exchange would
    /// refuse.
    /// </summary>
    private readonly InputField input = new()
    {
        CharacterLimit = Desktop.PrivateSignIn.LongestName, IsFirstFocus = true, Colors = TextFields.GroundColors,
        [InputField.TextProperty] = Bind(sheet => sheet.Name),
    };

    public PrivateSignInTransform()
    {
        input.OnSubmit.AddListener(Submit);
        input.OnEscape.AddListener(() => Model.Cancel());
        var error = SheetTransform.Paragraph(Bind(sheet => sheet.Error), 6, Assertive);
        error[IsActiveProperty] = Bind(sheet => sheet.HasError);
        Build(new VerticalLayoutGroup { Spacing = 4 }, new KnownNames(), Field(), error);
    }

    private Element Field() => new()
    {
        Children =
        {
            new LayoutElement { PreferredHeight = RowHeight },
            new HorizontalLayoutGroup { Padding = new(Left: 6, Right: 6) },
            TextFields.OnGround(input, radius: 4),
            TextFields.Content(input, 7, Gray90, Bind(sheet => sheet.Placeholder), Gray40),
        },
    };

    /// <summary>The field keeps the keyboard, so that a name that is refused can be changed at once.</summary>
    private void Submit()
    {
        // Enter does not ask CanConfirm. A blank name goes on to the exchange and its refusal
        // shows as an error, while a second Enter during a request is stopped in the model's
        // SignIn.
        Focus.Set(input.Body);
        Model.Confirm();
    }

    private sealed class KnownNames : Page<PrivateSignInViewModel>
    {
        public KnownNames()
        {
            // The rows grow to their full height inside the mask, so the visible height has to be
            // set apart from them, by this element.
            var size = new LayoutElement();
            var rows = new Element
            {
                X = Fill(), Y = Fixed(0, anchor: 1, pivot: 1),
                ItemTemplate = new DataTemplate(() => new Row()), [ItemsSourceProperty] = Bind(sheet => sheet.KnownNames),
                Children =
                {
                    new VerticalLayoutGroup { Spacing = RowGap }, new ContentSizeFitter { Vertical = ContentFit.Preferred },
                },
            };
            // The names arrive after the sheet is shown, so the height is worked out again on each
            // change of the rows. A missing list counts as none.
            rows.PropertyChanged += (_, _) => size.PreferredHeight = HeightFor(rows.ItemsSource?.Cast<object>().Count() ?? 0);
            this[IsActiveProperty] = Bind(sheet => sheet.HasKnownNames);
            Build(
                size,
                new RectMask(),
                new ScrollRect
                {
                    Horizontal = false, Movement = ScrollMovement.Clamped,
                    [ScrollRect.ContentProperty] = Bind(rows, list => list.Body),
                },
                rows);
        }

        /// <summary>
        /// Each row takes 21 and a gap of 2, less the gap after the last. Three names give 3 * 23 -
        /// 2 = 67 and all show; four give 2.5 * 23 - 2 = 55.5, and the rest is scrolled to. No
        /// names would give -2, but the list is then inactive.
        /// </summary>
        private static float HeightFor(int count) => (count > 3 ? MostRowsShown : count) * (RowHeight + RowGap) - RowGap;
    }

    private sealed class Row : Page<KnownNameViewModel>
    {
        public Row()
        {
            var button = new Button
            {
                OnClick = { () => Model.SignIn() },
                Colors = new() { Normal = Blue00, Highlighted = Blue10, Pressed = Blue10, Selected = Blue10 },
            };
            // Rich text is off, so that a name with markup in it shows as it was typed.
            var name = new TextWithEllipsis
            {
                FontSize = 7, Color = Gray90, Alignment = Alignment.MiddleLeft, IsRich = false, LineSpacing = 2,
                [TextWithEllipsis.FontProperty] = Fonts.Bold, [TextWithEllipsis.ContentProperty] = Bind(known => known.Name),
            };
            // The name leaves 20 free on the right for the arrow, which is the back glyph turned
            // by 180 degrees to point onward.
            Build(
                new LayoutElement { PreferredHeight = RowHeight },
                button,
                new CornerRadius { Radius = 4, [CornerRadius.BodyProperty] = Bind(button, control => control.TargetGraphic) },
                new Element { X = Fill(6, -20), Y = Fill(), Children = { name } },
                new Element
                {
                    X = Fixed(RowHeight, anchor: 1, position: -RowHeight / 2), Y = Fill(),
                    LocalEulerAngles = new(0, 0, 180), Children = { new Icon(Glyphs.Back, 8, OrvaneBlue) },
                });
        }
    }
}
