namespace Kelvo.Util;

/// <summary>One method for each event that the program reports.</summary>
public static class AnalyticsUtil
{
    public static void LogCreateModelEvent(CharacterType type) => throw new NotImplementedException();

    public static void LogOpenAnnouncementArticleEvent(string id) => throw new NotImplementedException();
}
