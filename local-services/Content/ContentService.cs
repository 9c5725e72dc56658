/*
 * Serves a built content folder over HTTP. Bundles and the address table go out as they lie on
 * disk, while the catalogue is rewritten for the caller's origin and kept in memory until the file
 * or the origin changes.
 */
namespace Kelvo.LocalServices;

/// <summary>
/// Hands out the catalogue, its hash, the address table and the bundles of a built content folder, and follows a rebuild.
/// </summary>
internal sealed class ContentService(string folder)
{
    private volatile PublishedCatalog? published;

    public void Map(Routes routes)
    {
        routes.Get("/catalog.json.gz", context => Catalog(context, catalog => Results.Bytes(catalog.Gzip, "application/gzip")));
        routes.Get("/catalog.sha256", context => Catalog(context, catalog => Results.Text(catalog.Hash + "\n")));
        routes.Get("/bundles/{name}.bundle", context => FileIn("bundles", $"{context.Route("name")}.bundle"));
        routes.Get("/addressed/table.json", _ => FileIn("addressed", "table.json"));
        routes.Get("/addressed/{name}.bundle", context => FileIn("addressed", $"{context.Route("name")}.bundle"));
    }

    private IResult Catalog(HttpContext context, Func<PublishedCatalog, IResult> answer)
    {
        var file = new FileInfo(Path.Combine(folder, "catalog.json"));
        if (!file.Exists)
            return Results.NotFound();

        var origin = new Uri(context.Origin());
        // Holds one origin at a time, so callers at two origins in turn cause a new read each
        // time. The answer uses the local variable, since another request may replace the field
        // meanwhile.
        if (published is not { } catalog || catalog.Stamp != PublishedCatalog.StampOf(file) || catalog.Origin != origin)
            published = catalog = PublishedCatalog.Read(file, origin);

        return answer(catalog);
    }

    private IResult FileIn(string subfolder, string fileName)
    {
        var path = Path.Combine(folder, subfolder, fileName);
        // A name with a directory part differs from its own file name, so "../x.bundle" gets 404.
        return Path.GetFileName(fileName) == fileName && File.Exists(path) ? Results.File(path) : Results.NotFound();
    }
}
