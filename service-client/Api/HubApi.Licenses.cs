/*
 * Obtains, reads and deletes download licences, and fetches a model's bytes under one.
 * PostDownloadLicense comes first, since it alone takes a model's id; the others put a licence's
 * id in their path. Most answers go through Send as typed objects, but the model goes through
 * Download as bytes.
 */
using KelvoSDK.Networking;
using static KelvoSDK.Endpoint;

namespace KelvoSDK;

// These calls are about download licences.
public static partial class HubApi
{
    public static void PostDownloadLicense(
        string? characterModelId, Action<DownloadLicense>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Post($"/api/download_licenses", ModelId(characterModelId)).Send(onSuccess, onError);

    public static void GetDownloadLicense(
        string? licenseId, Action<DownloadLicense>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Get($"/api/download_licenses/{licenseId}", new ApiRequestParam()).Send(onSuccess, onError);

    public static void DeleteDownloadLicense(
        string? licenseId, Action<EmptySerializer>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Delete($"/api/download_licenses/{licenseId}").Send(onSuccess, onError);

    /// <summary>Hands over the body as it came: a VRM file, or its gzip.</summary>
    public static void GetDownloadLicenseDownload(
        string? licenseId, int timeout, Action<byte[]>? onSuccess, Action<float>? onProgress,
        Action<ApiErrorFormat>? onError) =>
        (Get($"/api/download_licenses/{licenseId}/download") with { Timeout = timeout }).Download(onSuccess, onProgress, onError);

    /// <summary>
    /// Fills in TransferTimeout, the limit that HubUploadApi also uses by default, because a whole
    /// model is transferred here.
    /// </summary>
    public static void GetDownloadLicenseDownload(
        string? licenseId, Action<byte[]>? onSuccess, Action<float>? onProgress, Action<ApiErrorFormat>? onError) =>
        GetDownloadLicenseDownload(licenseId, ServiceConnection.TransferTimeout, onSuccess, onProgress, onError);
}
