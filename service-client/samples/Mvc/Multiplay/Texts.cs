using static KelvoSDK.Examples.MultiplayExample.MultiplayExampleViewKey;

namespace KelvoSDK.Examples.MultiplayExample;

/// <summary>These keys name the texts about multiplay licences.</summary>
public static class MultiplayExampleViewKey
{
    public const string ViewMultiplayCreateDownloadLicense = "view.multiplay.create_download_license";
    public const string ViewMultiplayUseDownloadLicense = "view.multiplay.use_download_license";
}

/// <summary>These are the English texts; other keys are left to <see cref="EnEx"/>.</summary>
public sealed class EnMultiplayEx : EnEx
{
    private static readonly Dictionary<string, string> Texts = new()
    {
        [ViewMultiplayCreateDownloadLicense] = "Create multiplay license",
        [ViewMultiplayUseDownloadLicense] = "Use Download License",
    };

    public override string Get(string key) => Texts.GetValueOrDefault(key) ?? base.Get(key);
}

/// <summary>These are the Japanese texts; other keys are left to <see cref="JaEx"/>.</summary>
public sealed class JaMultiplayEx : JaEx
{
    private static readonly Dictionary<string, string> Texts = new()
    {
        [ViewMultiplayCreateDownloadLicense] = "ダウンロードライセンスの新規発行",
        [ViewMultiplayUseDownloadLicense] = "ダウンロードライセンスIDで利用",
    };

    public override string Get(string key) => Texts.GetValueOrDefault(key) ?? base.Get(key);
}
