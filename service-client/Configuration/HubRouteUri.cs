/*
 * Builds absolute addresses of web pages from the services' current origin and a path that holds
 * escaped ids. Page does this for every method and asks for the origin on each call, so an address
 * may go stale if the origin moves.
 */
namespace KelvoSDK;

/// <summary>Gives the addresses of the service's pages. An id that cannot be one is an <see cref="ArgumentException"/>.</summary>
public static class HubRouteUri
{
    public static Uri Home() => Page($"");

    public static Uri Application(string applicationId) => Page($"/apps/{applicationId}");

    public static Uri Character(Character character) => Page($"/characters/{character.id}");

    public static Uri CharacterModel(CharacterModel model) => Page($"/characters/{model.character.id}/models/{model.id}");

    public static Uri CharacterModelEdit(CharacterModel model) =>
        Page($"/characters/{model.character.id}/models/{model.id}/edit");

    public static Uri Hearts() => Page($"/hearts");

    public static Uri Models() => Page($"/models");

    public static Uri Setting() => Page($"/settings");

    public static Uri Tag(string name) => Page($"/tags/{name}");

    /// <summary>
    /// Pages know a user by orvane_user_id, whereas HubApi.GetUsersArtworks uses id; the two must
    /// not be swapped.
    /// </summary>
    public static Uri User(User user) => Page($"/users/{user.orvane_user_id}");

    public static Uri Artwork(Artwork artwork) => Page($"/artworks/{artwork.id}");

    /// <summary>
    /// The parameter is a FormattableString so that Escape gets the inserted values apart from the
    /// fixed text. The origin has no last "/", so a path that isn't empty must begin with one.
    /// </summary>
    private static Uri Page(FormattableString path) =>
        new(EnvironmentConfig.HttpHostUrl + (ApiPath.Escape(path) ?? throw new ArgumentException(ApiPath.Complaint(path))));
}
