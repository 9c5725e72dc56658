using System.Globalization;
using Kelvo.Backend;

namespace Kelvo.Main;

// Whether this version may still be used, and what is in maintenance.
public sealed partial class BackendUserModel
{
    private const string UpdateRequiredKey = "UpdateRequired", MaintenanceModeKey = "MaintenanceMode";

    public static void GetBackendTitleData(Action<BackendTitleData> onSucceeded, Action<Exception> onError) =>
        BackendClient.GetTitleData(
            [UpdateRequiredKey, MaintenanceModeKey],
            data => Callback.Report(() => ReadTitleData(data, AppInfo.Version), onSucceeded, onError), AsException(onError));

    public static int[] ParseVersion(string version) => Array.ConvertAll(version.Split('.'), piece =>
        int.TryParse(piece, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new ArgumentException($"\"{piece}\" is not a number.", nameof(version)));

    /// <summary>Less than 0 if <paramref name="a"/> is older; a missing number counts as 0.</summary>
    public static int CompareVersion(int[] a, int[] b) => Enumerable.Range(0, Math.Max(a.Length, b.Length))
        .Select(i => a.ElementAtOrDefault(i).CompareTo(b.ElementAtOrDefault(i)))
        .FirstOrDefault(order => order != 0);

    /// <summary>The back-end names the newest version that must be updated, not the oldest that may stay.</summary>
    internal static BackendTitleData ReadTitleData(IReadOnlyDictionary<string, string> data, string appVersion)
    {
        var outdated = Parse(
            data.GetValueOrDefault(UpdateRequiredKey)
                ?? throw new InvalidOperationException($"TitleData does not contain: {UpdateRequiredKey}"),
            "TitleDataVersion");
        var updateRequired = CompareVersion(Parse(appVersion, "ApplicationVersion"), outdated) <= 0;
        return new BackendTitleData(updateRequired, data.GetValueOrDefault(MaintenanceModeKey));

        static int[] Parse(string version, string whose)
        {
            try
            {
                return ParseVersion(version);
            }
            catch (ArgumentException error)
            {
                throw new FormatException($"Invalid {whose} Format: {version}", error);
            }
        }
    }
}
