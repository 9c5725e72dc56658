using System.Globalization;
using Kelvo.Engine.Hosting;

namespace Kelvo;

/// <summary>What is set once a host runs and before any scene is built: language, culture and frame rate.</summary>
public static class Initializer
{
    /// <param name="languageCode">Without one, the user's language if there are texts in it, else English.</param>
    public static void Initialize(string? languageCode = null)
    {
        Texts.CurrentCrowdinLanguageCode = languageCode ?? AndroidPlugin.GetCrowdinLanguageCode();
        Screen.TargetFrameRate = 60;
        if ((FindCulture(Texts.Current) ?? FindCulture(Texts.Fallback)) is not { } culture)
            return;

        // The system's long date in Japanese ends in the day of the week, which ours leaves out.
        if (culture.TwoLetterISOLanguageName == "ja")
        {
            culture = (CultureInfo)culture.Clone();
            culture.DateTimeFormat.LongDatePattern = "yyyy'年'M'月'd'日'";
        }

        CultureInfo.CurrentCulture = CultureInfo.CurrentUICulture = culture;
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.DefaultThreadCurrentUICulture = culture;
    }

    private static CultureInfo? FindCulture(Texts texts)
    {
        try
        {
            return CultureInfo.GetCultureInfo(texts.Translation.CultureName, predefinedOnly: true);
        }
        catch (CultureNotFoundException exception)
        {
            Log.Exception(exception);
            return null;
        }
    }
}
