/*
 * Lays out a news row from bindings to its ArticleViewModel: the title above a line with dot and
 * date, and a chevron. A press calls OpenArticle, which clears IsUnread, and the binding then
 * hides the dot.
 */
using Kelvo.Main.Announcements;

namespace Kelvo.Main.View;

/// <summary>An article's row: its title, its date, and a red dot until it has been opened.</summary>
public sealed class ArticleTransform : Page<ArticleViewModel>
{
    public ArticleTransform()
    {
        Name = "Article";
        // The title is text from the site, so it is shown as plain text and not read as markup.
        var title = new Label(Bind(article => article.Title), 6, TextOnWhite.High, Fonts.Bold) { IsRich = false };
        var texts = new Element
        {
            Children =
            {
                new LayoutElement { PreferredWidth = 0, FlexibleWidth = 1 },
                new VerticalLayoutGroup { ExpandsHeight = false, Spacing = 2 },
                new Element { Children = { title } },
                DateLine(),
            },
        };
        Build([.. ListRows.Ruled(texts, ListRows.Chevron()), .. ListRows.Pressable(() => Model.OpenArticle())]);
    }

    /// <summary>
    /// The dot is a square of 4 with a corner radius of 2, half its side, which makes it a circle.
    /// </summary>
    private static Element DateLine() => new()
    {
        Children =
        {
            new HorizontalLayoutGroup
            {
                // Neither direction expands, so that the dot keeps its 4 by 4 size.
                ChildAlignment = Alignment.MiddleLeft, Spacing = 4, ExpandsWidth = false, ExpandsHeight = false,
            },
            new Element
            {
                Name = "Unread", [IsActiveProperty] = Bind(article => article.IsUnread),
                Children =
                {
                    new LayoutElement { PreferredWidth = 4, PreferredHeight = 4 },
                    new CornerRadius { Color = Assertive, Radius = 2 },
                },
            },
            new Element
            {
                Children = { new Label(Bind(article => article.PostDate, "{0:D}"), 5, TextOnWhite.Medium, Fonts.Bold) },
            },
        },
    };
}
