/*
 * Reads the user's own account, models and characters, within a partial class that also covers
 * artworks, hearts, licences and other people's models. Get from Endpoint makes the request, Page
 * adds the paging query, and Send starts it with the two callbacks. Each list has four overloads,
 * with or without maxId and with or without page links, and only the fullest one names the path,
 * so a change to the request belongs there.
 */
using static KelvoSDK.Endpoint;

namespace KelvoSDK;

/// <summary>
/// Calls the sharing service as the user. Each call ends in one of its callbacks, on the main thread; when nobody is signed
/// in, it throws instead. A list comes in pages, and <c>maxId</c> names where one begins.
/// </summary>
public static partial class HubApi
{
    public static void GetAccount(Action<Account>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Get($"/api/account").Send(onSuccess, onError);

    public static void GetAccountCharacterModels(
        int count, string? maxId, Action<List<CharacterModel>, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Get($"/api/account/character_models", Page("max_id", maxId, count)).Send(onSuccess, onError);

    /// <summary>
    /// OmitApiLinksFormat turns the one-argument callback into the two-argument kind that the
    /// fuller overload takes.
    /// </summary>
    public static void GetAccountCharacterModels(
        int count, string? maxId, Action<List<CharacterModel>>? onSuccess, Action<ApiErrorFormat>? onError) =>
        GetAccountCharacterModels(count, maxId, OmitApiLinksFormat(onSuccess), onError);

    public static void GetAccountCharacterModels(
        int count, Action<List<CharacterModel>, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError) =>
        GetAccountCharacterModels(count, null, onSuccess, onError);

    /// <summary>
    /// The number of arguments in a caller's lambda selects between this overload and the one with
    /// links. A bare null for onSuccess fits both and doesn't compile without a cast.
    /// </summary>
    public static void GetAccountCharacterModels(
        int count, Action<List<CharacterModel>>? onSuccess, Action<ApiErrorFormat>? onError) =>
        GetAccountCharacterModels(count, null, OmitApiLinksFormat(onSuccess), onError);

    public static void GetAccountCharacters(
        int count, string? maxId, Action<List<Character>, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Get($"/api/account/characters", Page("max_id", maxId, count)).Send(onSuccess, onError);

    public static void GetAccountCharacters(
        int count, string? maxId, Action<List<Character>>? onSuccess, Action<ApiErrorFormat>? onError) =>
        GetAccountCharacters(count, maxId, OmitApiLinksFormat(onSuccess), onError);

    public static void GetAccountCharacters(
        int count, Action<List<Character>, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError) =>
        GetAccountCharacters(count, null, onSuccess, onError);

    public static void GetAccountCharacters(int count, Action<List<Character>>? onSuccess, Action<ApiErrorFormat>? onError) =>
        GetAccountCharacters(count, null, OmitApiLinksFormat(onSuccess), onError);
}
