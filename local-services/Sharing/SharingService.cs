/*
 * Connects the addresses of the sharing API to the methods that answer them, all in one call of
 * Map. It makes one handler object each for models, licences and artworks over the same records,
 * and the routes keep those objects for the requests that follow. A route made with Send names its
 * HTTP method and a scope, and one that takes files also names each file's field with its largest
 * size. Only the list of content bundles is answered here, from the content folder.
 */
namespace Kelvo.LocalServices;

/// <summary>The sharing service: characters and their models, licences to download them, and photos.</summary>
internal sealed class SharingService(Records records, string contentFolder)
{
    /// <summary>The version of the content's catalogue, and so of the bundles that it lists.</summary>
    private const int ContentSchema = 5;

    public void Map(ApiRoutes api)
    {
        // The routes below hold on to this one instance through its methods, so a field in it that
        // kept the state of one request would be shared with others.
        var models = new ModelHandlers(records);
        (string, int)[] pictures = [("portrait_image", PictureStore.LargestFile), ("full_body_image", PictureStore.LargestFile)];
        api.Get("/api/account/characters", models.OwnCharacters);
        api.Get("/api/account/character_models", models.OwnModels);
        api.Get("/api/characters/{id}", models.GetCharacter);
        api.Send("PUT", "/api/characters/{id}", Scopes.Upload, models.UpdateCharacter);
        api.Get("/api/characters/{id}/models", models.ModelsOfCharacter);
        api.Send("POST", "/api/characters/{id}/models", Scopes.Upload, models.AddModel, pictures);
        api.Send("POST", "/api/character_models", Scopes.Upload, models.AddCharacter, pictures);
        api.Get("/api/character_models/{id}", models.GetModel);
        api.Send("PUT", "/api/character_models/{id}", Scopes.Upload, models.UpdateModel, pictures);
        api.Send(
            "POST", "/api/character_models/{id}/versions", Scopes.Upload, models.AddVersion,
            ("model_file", VersionStore.LargestFile));
        api.Get("/api/character_models/{id}/property", models.GetProperty);
        api.Send("POST", "/api/character_models/batch", Scopes.Default, models.GetModels);
        api.Send("POST", "/api/character_models/properties/batch", Scopes.Default, models.GetProperties);
        api.Get("/api/staff_picks", models.StaffPicks);
        api.Get("/api/hearts", models.Hearted);
        api.Send("POST", "/api/hearts", Scopes.Heart, models.AddHeart);
        api.Send("DELETE", "/api/hearts/{id}", Scopes.Heart, models.RemoveHeart);

        var licenses = new LicenseHandlers(records);
        api.Send("POST", "/api/download_licenses", Scopes.Default, licenses.Grant);
        api.Send("POST", "/api/download_licenses/multiplay", Scopes.Multiplay, licenses.GrantForMultiplay);
        api.GetOpen("/api/download_licenses/{id}", licenses.Get);
        api.GetOpen("/api/download_licenses/{id}/download", licenses.Download);
        api.Send("DELETE", "/api/download_licenses/{id}", Scopes.Default, licenses.Revoke);

        var artworks = new ArtworkHandlers(records);
        api.Send("POST", "/api/artwork_media/images", Scopes.Upload, artworks.AddMedium, ("file", PictureStore.LargestFile));
        api.Send("POST", "/api/artworks", Scopes.Upload, artworks.Add);
        api.Get("/api/artworks/{id}", artworks.Get);
        api.Get("/api/users/{id}/artworks", artworks.OfUser);
        api.Get("/api/tags/complete", artworks.CompleteTag);
        api.Get("/api/contests", artworks.Contests);

        api.GetOpen("/api/resources", Resources);
    }

    /// <summary>
    /// Reads the folder anew on each call, so a bundle that is added or removed shows in the next
    /// answer.
    /// </summary>
    private List<ResourceReply> Resources(ApiCall call)
    {
        var bundles = new DirectoryInfo(Path.Combine(contentFolder, "bundles"));
        // A client that asks for another schema, say 4, or sends no number at all gets an empty
        // list and not an error. A missing folder ends the same way, where GetFiles would throw.
        if (call.Context.Number("schema_version") != ContentSchema || !bundles.Exists)
            return [];

        // GetFiles promises no order. Ordinal sorting gives the same list under any culture, with
        // "B.bundle" before "a.bundle".
        var files = bundles.GetFiles("*.bundle").OrderBy(file => file.Name, StringComparer.Ordinal);
        // A file "my room.bundle" is listed as "my room", with an address that ends in
        // /bundles/my%20room.bundle. Without the escaping, a # in a name would cut the address
        // short.
        return [.. files.Select(file => new ResourceReply(
            Path.GetFileNameWithoutExtension(file.Name), file.Name,
            $"{call.Context.Origin()}/bundles/{Uri.EscapeDataString(file.Name)}", ContentSchema, file.Length))];
    }
}
