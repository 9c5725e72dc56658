/*
 * Lists, adds and removes the user's hearts. The GetHearts overloads lead to the first one, which
 * builds its query in HeartsPage; the shorter ones pass a null maxId, drop the page links through
 * OmitApiLinksFormat, or do both.
 */
using KelvoSDK.Networking;
using static KelvoSDK.Endpoint;

namespace KelvoSDK;

// These calls are about the models that the user has hearted.
public static partial class HubApi
{
    public static void GetHearts(
        int count, string? maxId, bool isFilterToAllowCharacterizationEveryone,
        Action<List<CharacterModel>, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Get($"/api/hearts", HeartsPage(count, maxId, isFilterToAllowCharacterizationEveryone)).Send(onSuccess, onError);

    public static void GetHearts(
        int count, string? maxId, bool isFilterToAllowCharacterizationEveryone, Action<List<CharacterModel>>? onSuccess,
        Action<ApiErrorFormat>? onError) =>
        GetHearts(count, maxId, isFilterToAllowCharacterizationEveryone, OmitApiLinksFormat(onSuccess), onError);

    public static void GetHearts(
        int count, bool isFilterToAllowCharacterizationEveryone, Action<List<CharacterModel>, ApiLinksFormat>? onSuccess,
        Action<ApiErrorFormat>? onError) =>
        GetHearts(count, null, isFilterToAllowCharacterizationEveryone, onSuccess, onError);

    public static void GetHearts(
        int count, bool isFilterToAllowCharacterizationEveryone, Action<List<CharacterModel>>? onSuccess,
        Action<ApiErrorFormat>? onError) =>
        GetHearts(count, null, isFilterToAllowCharacterizationEveryone, OmitApiLinksFormat(onSuccess), onError);

    /// <summary>
    /// A heart is addressed by the id of its model, not by an id of its own: here it travels in the
    /// form, and in DeleteHeart it is the end of the path.
    /// </summary>
    public static void PostHeart(string? characterModelId, Action<EmptySerializer>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Post($"/api/hearts", ModelId(characterModelId)).Send(onSuccess, onError);

    public static void DeleteHeart(
        string? characterModelId, Action<EmptySerializer>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Delete($"/api/hearts/{characterModelId}").Send(onSuccess, onError);

    /// <summary>
    /// The filter is either "everyone" or null, so false means that no restriction is asked for,
    /// not that models closed to others are wanted. The key is max_id, unlike the lists of
    /// artworks.
    /// </summary>
    private static ApiRequestParam HeartsPage(int count, string? maxId, bool onlyForEveryone) =>
        Page("max_id", maxId, count).AddParam("characterization_allowed_user", onlyForEveryone ? "everyone" : null);
}
