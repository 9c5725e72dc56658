namespace Kelvo.LocalServices;

/// <summary>
/// Hands out the catalogue, its hash and the bundles of a built content folder, and follows when that is rebuilt.
/// </summary>
internal sealed class ContentService(string folder, Func<Uri> ownAddress)
{
    private volatile PublishedCatalog? published;

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet("/catalog.json.gz", context =>
            Catalog(catalog => Results.Bytes(catalog.Gzip, "application/gzip")).ExecuteAsync(context));
        routes.MapGet("/catalog.sha256", context => Catalog(catalog => Results.Text(catalog.Hash + "\n")).ExecuteAsync(context));
        routes.MapGet(
            "/bundles/{name}.bundle", context => Bundle($"{context.GetRouteValue("name")}.bundle").ExecuteAsync(context));
    }

    private IResult Catalog(Func<PublishedCatalog, IResult> answer)
    {
        var file = new FileInfo(Path.Combine(folder, "catalog.json"));
        if (!file.Exists)
            return Results.NotFound();

        if (published is not { } catalog || catalog.Stamp != PublishedCatalog.StampOf(file))
            published = catalog = PublishedCatalog.Read(file, ownAddress());

        return answer(catalog);
    }

    private IResult Bundle(string fileName)
    {
        var path = Path.Combine(folder, "bundles", fileName);
        return Path.GetFileName(fileName) == fileName && File.Exists(path) ? Results.File(path) : Results.NotFound();
    }
}
