/*
 * Builds the age limits to choose from, with names from the current texts, anew at each read of
 * Presets.
 */
using System.Collections.Immutable;
using KelvoSDK;

namespace Kelvo.Main.Studio.Stage.KelvoHubUpload;

/// <summary>Who may see an uploaded photo.</summary>
public sealed record KelvoHubUploadAgeLimit(string Name, EnumAgeLimit Id)
{
    /// <summary>
    /// An index into Presets, so the entry for normal has to stay first there.
    /// </summary>
    public const int DefaultPresetIndex = 0;

    public static ImmutableArray<KelvoHubUploadAgeLimit> Presets
    {
        get
        {
            var texts = Texts.Current.Main.View.Studio.Stage.UploadKelvoHubTransform;
            return
            [
                new(texts.AgeLimitNormal, EnumAgeLimit.normal),
                new(texts.AgeLimitR15, EnumAgeLimit.r15),
                new(texts.AgeLimitR18, EnumAgeLimit.r18),
            ];
        }
    }
}
