/*
 * Holds the upload form's texts in two languages under shared keys. Routes makes one of the two
 * classes the current translation, and the form's renderer names its texts by key. Get looks in
 * the class's own table first and leaves a missing key to the base class.
 */
using static KelvoSDK.Examples.UploadExample.UploadExampleViewKey;

namespace KelvoSDK.Examples.UploadExample;

/// <summary>These keys name the texts of the upload form.</summary>
public static class UploadExampleViewKey
{
    /// <summary>
    /// Both tables below are indexed by these constants, so a new key needs an entry in each;
    /// otherwise that language falls back to its base class.
    /// </summary>
    public const string ViewUploadModelCharacterDescription = "view.upload_model.character_description";
    public const string ViewUploadModelCharacterName = "view.upload_model.character_name";
    public const string ViewUploadModelAgeLimit = "view.upload_model.age_limit";
    public const string ViewUploadModelAgeLimitAll = "view.upload_model.age_limit_all";
    public const string ViewUploadModelAgeLimitR15 = "view.upload_model.age_limit_r15";
    public const string ViewUploadModelAgeLimitR18 = "view.upload_model.age_limit_r18";
    public const string ViewUploadModelUpload = "view.upload_model.upload";
    public const string ViewUploadModelClose = "view.upload_model.close";
}

/// <summary>These are the English texts; other keys are left to <see cref="EnEx"/>.</summary>
public sealed class EnUploadEx : EnEx
{
    /// <summary>
    /// The table is static, so switching languages does not build it again. Entries are set through
    /// the indexer: a key written twice would not throw, and the later text would win.
    /// </summary>
    private static readonly Dictionary<string, string> Texts = new()
    {
        [ViewUploadModelCharacterDescription] = "Profile",
        [ViewUploadModelCharacterName] = "Character name",
        [ViewUploadModelAgeLimit] = "Age limit",
        [ViewUploadModelAgeLimitAll] = "All age",
        [ViewUploadModelAgeLimitR15] = "R-15",
        [ViewUploadModelAgeLimitR18] = "R-18",
        [ViewUploadModelUpload] = "Upload",
        [ViewUploadModelClose] = "Close",
    };

    /// <summary>
    /// A missing key gives null, and only null moves on to the base class; an entry with an empty
    /// text would be returned as it is.
    /// </summary>
    public override string Get(string key) => Texts.GetValueOrDefault(key) ?? base.Get(key);
}

/// <summary>These are the Japanese texts; other keys are left to <see cref="JaEx"/>.</summary>
public sealed class JaUploadEx : JaEx
{
    /// <summary>
    /// Has the same eight keys as the English table, and the two have to stay in step.
    /// </summary>
    private static readonly Dictionary<string, string> Texts = new()
    {
        [ViewUploadModelCharacterDescription] = "プロフィール",
        [ViewUploadModelCharacterName] = "キャラクター名",
        [ViewUploadModelAgeLimit] = "閲覧制限",
        [ViewUploadModelAgeLimitAll] = "全年齢",
        [ViewUploadModelAgeLimitR15] = "R-15",
        [ViewUploadModelAgeLimitR18] = "R-18",
        [ViewUploadModelUpload] = "アップロード",
        [ViewUploadModelClose] = "閉じる",
    };

    public override string Get(string key) => Texts.GetValueOrDefault(key) ?? base.Get(key);
}
