/*
 * Makes the calls of the application itself: its view of the account, the acceptance of a policy,
 * resource files, tags and contests. Requests are built with Endpoint as in HubApi, and some use
 * the same paths but read the answer into other types. The list overloads without maxId or page
 * links lead to the fuller ones.
 */
using static KelvoSDK.Endpoint;

namespace KelvoSDK.Extension.KelvoApp;

/// <summary>Makes the calls that only Kelvo itself needs.</summary>
public static class HubKelvoAppApi
{
    /// <summary>
    /// HubApi.GetAccount asks the same path but reads an Account, so a change to the path concerns
    /// both.
    /// </summary>
    public static void GetAccount(Action<KelvoAccount>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Get($"/api/account").Send(onSuccess, onError);

    public static void PostOrvanePrivacyPolicyAgreementAccept(Action<KelvoAccount>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Post($"/api/account/orvane_privacy_policy_agreement_accept").Send(onSuccess, onError);

    /// <summary>Needs no login.</summary>
    public static void GetResources(int schemaVersion, Action<ResourceFile[]>? onSuccess, Action<ApiErrorFormat>? onError) =>
        (Get($"/api/resources", new GetResourceParams(schemaVersion)) with { IsOpen = true }).Send(onSuccess, onError);

    /// <summary>
    /// The path and query match those of HubApi.GetTags; only the element type differs, Tag here
    /// and SimpleTag there.
    /// </summary>
    public static void GetTagsComplte(
        int count, string? prefix, Action<List<Tag>, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Get($"/api/tags/complete", Page("prefix", prefix, count)).Send(onSuccess, onError);

    public static void GetTagsComplte(int count, string? prefix, Action<List<Tag>>? onSuccess, Action<ApiErrorFormat>? onError) =>
        GetTagsComplte(count, prefix, OmitApiLinksFormat(onSuccess), onError);

    /// <summary>
    /// Forwards to HubApi, which keeps the path and the maxId key in one place; the overloads below
    /// arrive here.
    /// </summary>
    public static void GetContests(
        int count, string? maxId, Action<List<Contest>, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError) =>
        HubApi.GetContests(count, maxId, onSuccess, onError);

    public static void GetContests(int count, string? maxId, Action<List<Contest>>? onSuccess, Action<ApiErrorFormat>? onError) =>
        GetContests(count, maxId, OmitApiLinksFormat(onSuccess), onError);

    public static void GetContests(
        int count, Action<List<Contest>, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError) =>
        GetContests(count, null, onSuccess, onError);

    public static void GetContests(int count, Action<List<Contest>>? onSuccess, Action<ApiErrorFormat>? onError) =>
        GetContests(count, null, OmitApiLinksFormat(onSuccess), onError);
}
