using System.Diagnostics.CodeAnalysis;

namespace Kelvo.Messages;

/// <summary>All texts of one language, as a tree whose nodes the build makes from <c>Messages.csv</c>.</summary>
public sealed partial class Messages
{
    public const string FallbackCrowdinLanguageCode = "en";

    private static readonly Dictionary<string, OrderedDictionary<string, string>> Dictionaries = BuildDictionaries();

    /// <summary>The trees by language code.</summary>
    public static IReadOnlyDictionary<string, Messages> All { get; } = BuildTrees().AsReadOnly();

    public static Messages Fallback => All[FallbackCrowdinLanguageCode];

    public static Messages Current => All.GetValueOrDefault(CurrentCrowdinLanguageCode) ?? Fallback;

    /// <summary>The texts of the current language that content names by key.</summary>
    public static IReadOnlyDictionary<string, string> CurrentDictionary =>
        Dictionaries.GetValueOrDefault(CurrentCrowdinLanguageCode) ?? Dictionaries[FallbackCrowdinLanguageCode];

    /// <summary>Set once by the <see cref="Initializer"/>. A code without texts reads as English.</summary>
    [AllowNull]
    public static string CurrentCrowdinLanguageCode
    {
        get
        {
            if (field is not null)
                return field;

            Log.Error("Translation was happen before CurrentCrowdinLanguageCode setup. "
                + $"Use fallback crowdin language code ({FallbackCrowdinLanguageCode})");
            return FallbackCrowdinLanguageCode;
        }
        set;
    }
}
