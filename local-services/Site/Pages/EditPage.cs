/*
 * Shows the form for a model, saves it and deletes the model, each for a signed-in owner whose
 * model comes through OwnModel. Show and a refused Save both end in Page. Show hands it an empty
 * change, so the fields fall back to what is stored, while Save hands it the typed values with a
 * complaint. A good save goes on to the model's page, a deletion to the settings.
 */
namespace Kelvo.LocalServices;

/// <summary>The page on which an upload ends: its owner gets the file there, describes the model and publishes it.</summary>
internal sealed class EditPage(Records records)
{
    public IResult Show(Visit visit)
    {
        if (visit.Viewer is not { } viewer)
            return Visit.SignInFirst(visit.Address);

        return Page(visit, OwnModel(visit, viewer), new ModelChange(), complaint: null);
    }

    public IResult Save(Visit visit, Form form)
    {
        if (visit.Viewer is not { } viewer)
            return Visit.SignInFirst(visit.Address);

        // Stands before the try because the catch needs the model to show the form again. A
        // refusal raised here is therefore not turned into a complaint.
        var model = OwnModel(visit, viewer);
        // Tags are split first and stripped of their # after that, so blanks are dropped last:
        // "#cat, #, ＃sea" gives "cat" and "sea". Line breaks become a single character each, as
        // browsers send two. A term that the form lacks becomes NotSet, which is also what happens
        // to terms set by the app, since their boxes are not sent. Any visibility but "published"
        // counts as private.
        var change = new ModelChange
        {
            Name = form["name"]?.Trim(),
            Description = form["description"]?.ReplaceLineEndings("\n"),
            Tags = form["tags"]?.Split([',', '、', '，'], StringSplitOptions.TrimEntries)
                .Select(tag => tag.TrimStart('#', '＃')).Where(tag => tag != "").ToList(),
            AgeLimit = form["age_limit"],
            Terms = TermNames.All.Keys.ToDictionary(term => term, term => form[term] ?? TermsOfUse.NotSet),
            IsPublished = form["visibility"] == "published",
        };
        try
        {
            records.Models.Update(model.Id, viewer, change);
            return Results.Redirect(Pieces.PathOf(model));
        }
        catch (Refusal refusal) when (refusal.Field is not null)
        {
            // Only a refusal that names a field gets here, as its user can mend the form; others
            // pass on to the caller. The typed change goes back in, so nothing has to be written
            // again.
            return Page(visit, model, change, Explain(visit, refusal));
        }
    }

    /// <summary>
    /// Signing in leads to the settings and not back to this address, unlike in Save, so that
    /// nobody is sent on to the address of a deletion.
    /// </summary>
    public IResult Delete(Visit visit, Form form)
    {
        if (visit.Viewer is not { } viewer)
            return Visit.SignInFirst("/settings");

        records.Models.Delete(OwnModel(visit, viewer).Id, viewer);
        return Results.Redirect("/settings");
    }

    /// <summary>
    /// Matches the field names that refusals carry, which are not all those of the form: the form's
    /// "tags" is "tags[]" here. Another field shows the refusal's own message, whatever the
    /// language.
    /// </summary>
    private static string Explain(Visit visit, Refusal refusal) => refusal.Field switch
    {
        "name" => visit.Say("The name needs 1 to 200 characters.", "名前は1〜200文字で入力してください。"),
        "description" => visit.Say("The description can have 3000 characters at most.", "説明は3000文字までです。"),
        "tags[]" => visit.Say("There can be 20 tags at most, of 50 characters each.", "タグは20個まで、それぞれ50文字までです。"),
        _ => refusal.Message,
    };

    /// <summary>
    /// When no value equals the chosen one, a browser selects the first, so callers put the most
    /// neutral value at the front.
    /// </summary>
    private static Html Select(string label, string name, IEnumerable<string> values, string chosen, Func<string, string> word) =>
        Html.Of($"""
            <label>{label}<select name="{name}">{values.Select(value => Html.Of(
                $"<option value='{value}' {(value == chosen ? "selected" : "")}>{word(value)}</option>"))}</select></label>
            """);

    /// <summary>
    /// Gives one condition as a list to choose from, or as a fixed text when the uploaded file
    /// already sets it.
    /// </summary>
    private static Html Term(Visit visit, string term, string chosen, ModelVersion? file)
    {
        var label = visit.Say(TermNames.All[term]);
        if (term == TermsOfUse.AvatarUse)
            label += visit.Say(" (a yes lets others wear it in rooms)", "（OKなら他の人もルームで使えます）");

        string Word(string value) => visit.Say(TermNames.OfValue(value));
        // Without a file, or with a term that the file leaves at NotSet, this does not match and
        // the owner chooses. Otherwise the file's value is shown in place of the stored or typed
        // one. The box is disabled and has no name, so a browser does not send it.
        if (file?.VendorTerms[term] is { } set and not TermsOfUse.NotSet)
        {
            var text = Word(set) + visit.Say(" (set by the app)", "（アプリが指定）");
            return Html.Of($"<label>{label}<input value='{text}' disabled></label>");
        }

        return Select(label, term, [TermsOfUse.NotSet, .. TermsOfUse.Choices[term]], chosen, Word);
    }

    /// <summary>
    /// Exactly one of the two choices is checked, as they get opposite flags. The file changes only
    /// the words.
    /// </summary>
    private static Html Visibility(Visit visit, bool isPublished, ModelVersion? file)
    {
        // The narrower promise needs a file that is download protected; while there is no file,
        // the general text is shown.
        var published = file is { IsDownloadProtected: true }
            ? visit.Say("Everybody can see it and call it up when shooting alone. Only you can download its file here.",
                "誰でも閲覧でき、「ひとりで撮影」に呼び出せます。ここでファイルをダウンロードできるのは自分だけです。")
            : visit.Say("Everybody can see it, call it up when shooting alone, and download its file.",
                "誰でも閲覧でき、「ひとりで撮影」に呼び出したり、ファイルをダウンロードしたりできます。");
        var hidden = visit.Say(
            "Only you, and the people in a room where you wear it.", "自分と、使用中のルームにいる人だけに表示されます。");
        return Html.Of($"""
            {Choice("private", !isPublished, visit.Say("Private", "非公開"), hidden)}
            {Choice("published", isPublished, visit.Say("Published", "公開"), published)}
            """);

        static Html Choice(string value, bool isChosen, string name, string meaning) => Html.Of($"""
            <label class="choice">
              <input type="radio" name="visibility" value="{value}" {(isChosen ? "checked" : "")}>{name}<small>{meaning}</small>
            </label>
            """);
    }

    /// <summary>
    /// Of what Find gives, only the id is used. GetOwn loads the model again for this viewer, and
    /// Show, Save and Delete all rely on it for ownership, so none of them should use the result of
    /// Find directly.
    /// </summary>
    private Model OwnModel(Visit visit, Account viewer) => records.Models.GetOwn(ModelPage.Find(records, visit).Id, viewer);

    /// <param name="typed">What a refused form held, which is shown again in place of what is stored.</param>
    private IResult Page(Visit visit, Model model, ModelChange typed, string? complaint)
    {
        // Null until a file has been uploaded. The page then has a note instead of the download
        // button, and each condition is open to choose.
        var file = records.Versions.Find(model.VersionId);
        // Typed terms replace the stored ones as a whole, not one by one. Either set needs an
        // entry for each key of TermNames.All, because the form looks all of them up; Save fills
        // them in for that reason.
        var terms = typed.Terms ?? model.Terms;
        var download = file is null
            ? Html.Of($"<p>{visit.Say("No file has been uploaded yet.", "ファイルはまだアップロードされていません。")}</p>")
            : ModelPage.DownloadButton(visit, model, file);

        // A browser drops the first line break of a text area, so one is there to be dropped.
        var description = "\n" + (typed.Description ?? model.Description);
        // The form names no action, so a browser posts it to the address that the page was shown
        // at. For the visibility, "is not null" binds tighter than "??": a typed choice wins, and
        // only without one does the stored date decide.
        var body = Html.Of($"""
            <div class="split">
              <div class="file">
                {ModelPage.PictureOf(records, model)}
                {download}
                <p class="note"><a href="/apps">{visit.Say("What you can do with it", "ファイルの使いかた")}</a></p>
                {Pieces.DeleteForm(visit, $"{Pieces.PathOf(model)}/delete", visit.Say(
                    "It disappears from this site with its file. The character in Kelvo stays.",
                    "ファイルと一緒にこのサイトから消えます。Kelvoのキャラクターは残ります。"))}
              </div>
              <form class="sheet" method="post">
                {Pieces.Complaint(complaint)}
                {visit.AntiForgeryField}
                <label>{visit.Say("Name (the next upload from Kelvo sets it again)", "名前（Kelvoからのアップロードで上書きされます）")}
                  <input name="name" value="{typed.Name ?? model.Name}" maxlength="200" required>
                </label>
                <label>{visit.Say("Description", "説明")}
                  <textarea name="description" rows="3" maxlength="3000">{description}</textarea>
                </label>
                <div class="pairs">
                  <label>{visit.Say("Tags, with commas between", "タグ（カンマ区切り）")}
                    <input name="tags" value="{string.Join(", ", typed.Tags ?? model.Tags)}">
                  </label>
                  {Select(
                      visit.Say("Browsing restrictions", "閲覧制限"), "age_limit", ["normal", "r15", "r18"],
                      typed.AgeLimit ?? model.AgeLimit, limit => Pieces.AgeLimit(visit, limit))}
                </div>
                <h2>{visit.Say("Usage conditions", "利用条件")}</h2>
                <div class="pairs">{TermNames.All.Keys.Select(term => Term(visit, term, terms[term], file))}</div>
                <h2>{visit.Say("Who can see it", "公開範囲")}</h2>
                <div class="pairs">{Visibility(visit, typed.IsPublished ?? model.PublishedAt is not null, file)}</div>
                <button id="save">{visit.Say("Save", "保存する")}</button>
              </form>
            </div>
            """);
        // A complaint is what marks a refused form, so the same page then goes out with status
        // 400. Its title keeps the stored name, even when another was typed.
        var status = complaint is null ? StatusCodes.Status200OK : StatusCodes.Status400BadRequest;
        return visit.Page(visit.Say($"Edit {model.Name}", $"{model.Name}を編集"), body, Layout.Wide, status);
    }
}
