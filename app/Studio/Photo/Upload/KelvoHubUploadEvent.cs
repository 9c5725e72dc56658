using System.Collections.Immutable;
using System.Globalization;
using Kelvo.Util;
using KelvoSDK;

namespace Kelvo.Main.Studio.Stage.KelvoHubUpload;

/// <summary>A contest of the sharing service that a photo can be entered in, or the choice of none, which has no slug.</summary>
public sealed record KelvoHubUploadEvent(string Name, string? Slug)
{
    public const int DefaultPresetIndex = 0;

    private const int MostContests = 50;

    private static ImmutableArray<KelvoHubUploadEvent> running = [];

    /// <summary>The choice of none, then the contests that were running when the service last answered.</summary>
    public static ImmutableArray<KelvoHubUploadEvent> Presets =>
        [new(Texts.Current.Main.View.Studio.Stage.UploadKelvoHubTransform.None, null), .. running];

    public static void UpdateEvents(Action onSucceeded, Action<Exception> onFailed) =>
        KelvoHubApiUtil.Issue("コンテストのアップデートに失敗しました", onFailed, () => HubApi.GetContests(MostContests, contests =>
        {
            running = RunningAt(DateTimeOffset.Now, contests);
            onSucceeded();
        }, KelvoHubApiUtil.Wrapping("GetContests", onFailed)));

    /// <summary>A contest whose dates cannot be read is left out.</summary>
    internal static ImmutableArray<KelvoHubUploadEvent> RunningAt(DateTimeOffset now, IEnumerable<Contest?>? contests) =>
    [
        .. from contest in contests ?? []
           where TimeOf(contest?.start_at) < now && now < TimeOf(contest?.end_at)
           select new KelvoHubUploadEvent(contest.name ?? "", contest.slug),
    ];

    private static DateTimeOffset? TimeOf(string? text) =>
        DateTimeOffset.TryParse(text, CultureInfo.InvariantCulture, out var time) ? time : null;
}
