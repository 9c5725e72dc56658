/*
 * Gives the sample tests a window without a desktop, local services and helpers that act through
 * what is on the screen. The constructor connects the list of samples to the services, after which
 * a test clicks its way by label text. Nothing moves unless Host is stepped, so the helpers wait
 * by stepping until the screen, the scene or a request shows the expected state. Texts, Thumbnails
 * and LoadedModel are read afresh at each use, and a result kept from before a step may be out of
 * date.
 */
using System.Collections.Concurrent;
using Kelvo.Desktop;
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.LocalServices;
using KelvoSDK.Extension.Upload;

namespace KelvoSDK.Samples.Tests;

/// <summary>Opens the list of samples before the real services. A test that leaves an error in the log fails.</summary>
public abstract class SampleTest : IDisposable
{
    /// <summary>
    /// Initializers run from top to bottom, so the folders are there before the host and the
    /// services start, and they are disposed after both.
    /// </summary>
    private readonly ScratchFolders folders = new();

    protected SampleTest()
    {
        Host.Resize(1100, 800);
        // Attached before the samples connect, so that their first request is recorded too.
        Services.Faults.Requested += request => Requests.Enqueue(request.Path);
        new SampleList().Connect(new ServicesConnection(Services.Address, Services.Key));
    }

    protected TestHost Host { get; } = new();

    protected ServiceHost Services { get; } = ServiceHost.Start(LocalServicesConnection.BuiltContentFolder);

    protected RecordingDevice Desktop { get; } = RecordingDevice.Install();

    /// <summary>
    /// Holds request paths in order of arrival. Requests come in while the test reads, hence the
    /// concurrent queue; tests clear it before they count.
    /// </summary>
    protected ConcurrentQueue<string> Requests { get; } = new();

    protected static List<SceneObject> Thumbnails => [.. Shown.Where(shown => shown.Name == "Thumbnail")];

    /// <summary>
    /// Null while no model is loaded. SingleOrDefault throws on two, so a model left beside its
    /// successor fails the test.
    /// </summary>
    protected static SceneObject? LoadedModel => Scene.Find("/Model")!.Children.SingleOrDefault();

    protected static IEnumerable<string> Texts => Labels.Select(label => label.Text);

    private static IEnumerable<SceneObject> Shown =>
        UICanvas.All.SelectMany(canvas => canvas.Owner.SelfAndDescendants()).Where(member => member.IsActiveInHierarchy);

    private static IEnumerable<TextGraphic> Labels => Shown.SelectMany(shown => shown.GetComponents<TextGraphic>());

    public void Dispose()
    {
        // Read before the host goes, but checked last, so that a failing test still disposes
        // everything.
        var errors = Host.Errors;
        Host.Dispose();
        Services.Dispose();
        folders.Dispose();
        Assert.Empty(errors);
    }

    /// <summary>
    /// The last match wins where a name occurs more than once. Last throws if nothing matches, so
    /// the field has to be on the screen already.
    /// </summary>
    protected static TextField Field(string name) => Shown.Last(shown => shown.Name == name).GetComponent<TextField>()!;

    protected static Rect AreaOf(string text) => Labels.Last(label => label.Text == text).Rect.WorldArea;

    protected void WaitFor(string text) => Host.StepUntil(() => Texts.Contains(text));

    /// <summary>Waits for each text in turn, and clicks where it stands.</summary>
    protected void Click(params string[] texts)
    {
        foreach (var text in texts)
        {
            WaitFor(text);
            Host.Click(Labels.Last(label => label.Text == text).Rect);
        }
    }

    protected void Type(string field, string text)
    {
        Host.Click(Field(field).Rect);
        // Selects the old text, so that typing replaces it and does not add to it.
        Host.Press(Key.A, KeyModifiers.Control);
        Host.Type(text);
    }

    protected void SignIn(string name = "Ada", string button = "Sign in")
    {
        WaitFor(button);
        Type("Account name", name);
        Click(button);
    }

    protected void WaitForSignInToClose() => Host.StepUntil(() => !Texts.Contains("Give up"));

    /// <summary>
    /// The count has to match exactly, which also catches a list that shows too many. Tiles appear
    /// before their textures, so both are waited for.
    /// </summary>
    protected void WaitForPictures(int count) => Host.StepUntil(() =>
        Thumbnails.Count == count && Thumbnails.TrueForAll(tile => tile.GetComponent<TextureGraphic>()!.Texture is not null));

    protected void ClickThumbnail(int index = 0)
    {
        // Waits only for the tile and not for its picture, so index 2 needs three tiles.
        Host.StepUntil(() => Thumbnails.Count > index);
        Host.Click((UIRect)Thumbnails[index].Transform);
    }

    /// <summary>
    /// Pass the model that stands there already as former, or the wait would end with it at once.
    /// </summary>
    protected SceneObject WaitForModel(SceneObject? former = null)
    {
        Host.StepUntil(() => LoadedModel is { } model && model != former);
        return LoadedModel!;
    }

    /// <summary>Lets the next request for the path fail, and waits until the screen says why.</summary>
    protected void Failing(string path, Action act)
    {
        // Set before the act, which sends the request. The message is the text that is then waited
        // for on the screen.
        Services.Faults.Answer(path, 500, """{"error":{"code":"TEST","message":"Out of order."}}"""u8.ToArray());
        act();
        WaitFor("Out of order.");

        // Whoever reads that takes longer than a double click, whose second click is dropped on what the first has brought.
        Host.Step(30);
        // The failure was wanted, and its log entries would make Dispose fail the test.
        Host.ClearLog();
    }

    /// <summary>Keeps a picture of the window once all that it shows has been downloaded.</summary>
    protected Picture Keep(string name)
    {
        // True for objects without a TextureGraphic as well, so only a graphic whose texture is
        // still missing holds this up.
        Host.StepUntil(() => Shown.All(shown => shown.GetComponent<TextureGraphic>() is not { Texture: null }));
        Host.Step(10);
        return Gallery.Keep(Host.Draw(), $"samples/{name}");
    }

    /// <summary>
    /// Steps the host until one of the callbacks comes, and so turns an API call into a return
    /// value. An API error is thrown as an ApiRequestFailException.
    /// </summary>
    protected T Call<T>(Action<Action<T>, Action<ApiErrorFormat>> call) =>
        Host.Await<T>((done, fail) => call(done, error => fail(new ApiRequestFailException(error))));

    /// <summary>
    /// Asks for 100 at most, and for the account that is signed in now.
    /// </summary>
    protected List<CharacterModel> OwnModels() =>
        Call<List<CharacterModel>>((done, fail) => HubApi.GetAccountCharacterModels(100, done, fail));

    /// <summary>Gives the user who is signed in that many models.</summary>
    protected void Upload(int count, string name = "Box")
    {
        // Goes past the screen, so an open list has to be loaded again to show the models. A count
        // of 2 makes Box 0 and Box 1, each given its file in a second call that needs the id from
        // the first.
        for (var i = 0; i < count; i++)
        {
            var id = Call<CharacterModelDetail>((done, fail) =>
                HubUploadApi.PostCharacterModel(new($"{name} {i}", EnumAgeLimit.normal), done, fail)).character_model.id;
            Call<CharacterModelDetail>((done, fail) =>
                HubUploadApi.PostCharacterModelVersion(id, SampleStage.ReadBlockman(), done, null, fail));
        }
    }
}
