namespace Kelvo.Main.View;

/// <summary>The list of news, or a line that says that it could not be fetched.</summary>
public sealed class AnnouncementTransform : ColumnScreen
{
    public AnnouncementTransform()
    {
        var error = Bind(main => main.Messages.Main.View.AnnouncementTransform.Error);
        BuildColumn(
            TitleBar(Bind(main => main.Messages.Main.View.AnnouncementTransform.Title)),
            new Element
            {
                Name = "Error", [IsActiveProperty] = Bind(main => main.Announcement.HasError),
                Children = { new Label(error, 5, TextOnWhite.Medium) { Alignment = Alignment.MiddleCenter } },
            },
            List([ListRows.Of<ArticleTransform>(Bind(main => main.Announcement.Articles), new() { PaddingBottom = 11 })]));
    }
}
