/*
 * Reads characters, their models and the properties of models, singly, in pages or in batches.
 * Single reads put the id in the path, pages get their query from Page, and batches carry their
 * ids in a form built by Ids. The shorter GetCharactersModels overloads pass a null maxId or drop
 * the page links, and end in the one that makes the request.
 */
using KelvoSDK.Networking;
using static KelvoSDK.Endpoint;

namespace KelvoSDK;

// These calls read characters and their models.
public static partial class HubApi
{
    public static void GetCharacter(string? characterId, Action<CharacterDetail>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Get($"/api/characters/{characterId}").Send(onSuccess, onError);

    public static void GetCharactersModels(
        string? characterId, int count, string? maxId, Action<List<CharacterModel>, ApiLinksFormat>? onSuccess,
        Action<ApiErrorFormat>? onError) =>
        Get($"/api/characters/{characterId}/models", Page("max_id", maxId, count)).Send(onSuccess, onError);

    public static void GetCharactersModels(
        string? characterId, int count, string? maxId, Action<List<CharacterModel>>? onSuccess,
        Action<ApiErrorFormat>? onError) =>
        GetCharactersModels(characterId, count, maxId, OmitApiLinksFormat(onSuccess), onError);

    public static void GetCharactersModels(
        string? characterId, int count, Action<List<CharacterModel>, ApiLinksFormat>? onSuccess,
        Action<ApiErrorFormat>? onError) =>
        GetCharactersModels(characterId, count, null, onSuccess, onError);

    public static void GetCharactersModels(
        string? characterId, int count, Action<List<CharacterModel>>? onSuccess, Action<ApiErrorFormat>? onError) =>
        GetCharactersModels(characterId, count, null, OmitApiLinksFormat(onSuccess), onError);

    public static void GetCharacterModel(
        string? characterModelId, Action<CharacterModelDetail>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Get($"/api/character_models/{characterModelId}").Send(onSuccess, onError);

    /// <summary>
    /// This only reads, yet it is a POST, because the ids go in the form instead of the path. The
    /// answer has no page links, so onSuccess takes the list alone.
    /// </summary>
    public static void PostCharacterModelBatch(
        IEnumerable<string> characterModelIds, Action<List<CharacterModel>>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Post($"/api/character_models/batch", Ids(characterModelIds)).Send(onSuccess, onError);

    public static void GetCharacterModelsProperty(
        string? characterModelId, Action<CharacterModelProperty>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Get($"/api/character_models/{characterModelId}/property").Send(onSuccess, onError);

    public static void PostCharacterModelsPropertiesBatch(
        IEnumerable<string> characterModelIds, Action<List<CharacterModelProperty>>? onSuccess,
        Action<ApiErrorFormat>? onError) =>
        Post($"/api/character_models/properties/batch", Ids(characterModelIds)).Send(onSuccess, onError);

    /// <summary>
    /// No maxId is taken from the caller and null is passed on, so each call asks for the list from
    /// its beginning, even though onSuccess receives page links.
    /// </summary>
    public static void GetStaffPicks(
        int count, Action<List<StaffPicksCharacterModel>, ApiLinksFormat>? onSuccess, Action<ApiErrorFormat>? onError) =>
        Get($"/api/staff_picks", Page("max_id", null, count)).Send(onSuccess, onError);

    /// <summary>
    /// Adds one "ids[]" entry per id, in order and with duplicates kept: "a", "b", "a" gives three
    /// entries. The form that AddParam returns is carried into the next step, so that return value
    /// must not be dropped. An empty sequence gives a form without ids, and a null one throws
    /// ArgumentNullException before a request is made.
    /// </summary>
    private static ApiRequestParam Ids(IEnumerable<string> ids) =>
        ids.Aggregate(new ApiRequestParam(), (form, id) => form.AddParam("ids[]", id));
}
