namespace Kelvo.Util;

/// <summary>The one way in which the program opens web pages.</summary>
public static class WebBrowser
{
    public static void OpenWithLoginSession(string url) => throw new NotImplementedException();
}
