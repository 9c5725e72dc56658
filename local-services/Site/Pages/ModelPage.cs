/*
 * Shows a model and sends its file, both for the address /characters/{character}/models/{id}. Show
 * and Download start with Find, which gets the model on behalf of the viewer and checks that it
 * belongs to the character in the path. MayDownload then decides both whether the button is shown
 * and whether the file is sent, so the two can't disagree. Views and downloads are counted for
 * everybody but the owner.
 */
namespace Kelvo.LocalServices;

/// <summary>Shows one model with its terms of use, and hands out its file.</summary>
internal sealed class ModelPage(Records records)
{
    /// <summary>The model that the address names, if the viewer may see it.</summary>
    public static Model Find(Records records, Visit visit) =>
        records.Models.Get(visit.Context.Route("id"), visit.Viewer) is var model
        && model.CharacterId == visit.Context.Route("character")
            ? model
            : throw Refusal.NotFound("model");

    /// <summary>
    /// Prefers the full-body picture and falls back to the portrait when the model has none.
    /// </summary>
    public static Html PictureOf(Records records, Model model) => Html.Of($"""
        <img class="figure" src="{records.Pictures.Of(model.FullBodyId ?? model.PortraitId).PathOf("w600@2x")}"
          alt="{model.Name}">
        """);

    /// <summary>
    /// The size is rounded up to a tenth of a megabyte: 12,340,000 bytes give 123.4, then 124, then
    /// 12.4 MB. Even a file of one byte reads 0.1 MB and not 0.
    /// </summary>
    public static Html DownloadButton(Visit visit, Model model, ModelVersion file) => Html.Of($"""
        <a class="button" href="{Pieces.PathOf(model)}/download" download>
          {visit.Say("Download the VRM file", "VRMファイルをダウンロード")} <small>{Math.Ceiling(file.Size / 1e5) / 10} MB</small>
        </a>
        """);

    public IResult Show(Visit visit)
    {
        var model = Find(records, visit);
        // For somebody who is not signed in the viewer's id is null, which matches no owner's id,
        // so the visit counts as a view.
        var isOwner = model.OwnerId == visit.Viewer?.Id;
        if (!isOwner)
            records.Models.CountView(model);

        var character = records.Characters.Get(model.CharacterId, visit.Viewer);
        // A model without a file gives null here, and its page then has no download button, not
        // even for the owner.
        var file = records.Versions.Find(model.VersionId);
        var terms = model.Terms;
        var state = model.PublishedAt is { } time ? visit.Date(Replies.Time(time)) : visit.Say("Private", "非公開");
        var body = Html.Of($"""
            <div class="split" id="model-{model.Id}">
              {Pieces.Veiled(visit, model.AgeLimit, PictureOf(records, model))}
              <div class="sheet">
                <p class="byline">
                  {Pieces.Person(records.Accounts.Find(model.OwnerId)!)}
                  {Html.When(character.Name != model.Name, $"<a href='/characters/{character.Id}'>{character.Name}</a>")}
                  <span>{state}</span>
                </p>
                {Pieces.Words(model.Description)}
                {Html.When(model.Tags is not [], $"<p class='tags'>{model.Tags.Select(tag => Tag(model, tag))}</p>")}
                <div class="actions">
                  {(file is not null && MayDownload(visit, model) ? DownloadButton(visit, model, file) : Html.Empty)}
                  {(isOwner ? EditButton(visit, model) : Html.Empty)}
                  {new Cards(records, visit).Heart(model)}
                </div>
                <h2>{visit.Say("Usage conditions", "利用条件")}</h2>
                <dl>{TermNames.All.Select(term => Html.Of(
                    $"<dt>{visit.Say(term.Value)}</dt><dd>{visit.Say(TermNames.OfValue(terms[term.Key]))}</dd>"))}</dl>
                <p class="note"><a href="/help/model-terms">{visit.Say("What these mean", "利用条件について")}</a></p>
              </div>
            </div>
            """);
        return visit.Page(model.Name, body, Layout.Wide);
    }

    /// <summary>
    /// The steps go from finding to refusing to counting: a download is counted only once the
    /// model, its version and the permission are settled. A hidden button alone would not be
    /// enough, as anybody can type the address.
    /// </summary>
    public IResult Download(Visit visit)
    {
        var model = Find(records, visit);
        var versionId = model.VersionId ?? throw Refusal.NotFound("model file");
        if (!MayDownload(visit, model))
            throw Refusal.Forbidden(visit.Say("Only its author can download this file.", "このファイルは作者だけがダウンロードできます。"));

        if (model.OwnerId != visit.Viewer?.Id)
            records.Models.CountDownload(model);

        // Keeps the browser from storing the file, so that each download comes back here and is
        // checked and counted again.
        visit.Context.Response.Headers.CacheControl = "no-store";
        // Letters and digits of any script stay, so Japanese names survive. Everything else but
        // the space becomes a dash, which keeps path separators out of the file name: "Mia/2*"
        // becomes "Mia-2-.vrm".
        var name = string.Concat(model.Name.Select(letter => char.IsLetterOrDigit(letter) || letter == ' ' ? letter : '-'));
        return Results.File(records.Versions.FileOf(versionId), "model/gltf-binary", $"{name}.vrm");
    }

    /// <summary>
    /// The owner may download the file whatever IsDownloadable says.
    /// </summary>
    private static bool MayDownload(Visit visit, Model model) => model.IsDownloadable || model.OwnerId == visit.Viewer?.Id;

    private static Html EditButton(Visit visit, Model model) =>
        Html.Of($"<a class='button quiet' href='{Pieces.PathOf(model)}/edit'>{visit.Say("Edit", "編集")}</a>");

    /// <summary>A tag has a page once something that has it is published.</summary>
    private static Html Tag(Model model, string tag) => model.PublishedAt is null
        ? Pieces.Badge($"#{tag}")
        : Html.Of($"<a class='badge' href='/tags/{Uri.EscapeDataString(tag)}'>#{tag}</a>");
}
