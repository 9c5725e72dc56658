using static KelvoSDK.Endpoint;

namespace KelvoSDK.Extension.Backend;

/// <summary>Tells who the user is at the game back-end.</summary>
public static class HubBackendApi
{
    public static void PostBackendUser(Action<BackendUser>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Post($"/api/playfab/user").Send(onSuccess, onError);
}
