using KelvoSDK.Localize;

namespace KelvoSDK.Examples.Core;

/// <summary>Holds the language that renderers write in. What is already shown keeps its texts.</summary>
public static class Translator
{
    public enum Locales
    {
        JA,
        EN,
    }

    public static ILocalize Lang { get; set; } = new JaEx();

    public static void ChangeTo(Locales locale) => ChangeTo<JaEx, EnEx>(locale);

    /// <summary>Chooses between an app's own two tables.</summary>
    public static void ChangeTo<TJa, TEn>(Locales locale) where TJa : ILocalize, new() where TEn : ILocalize, new() =>
        Lang = locale switch
        {
            Locales.JA => new TJa(),
            Locales.EN => new TEn(),
            _ => Lang,
        };
}
