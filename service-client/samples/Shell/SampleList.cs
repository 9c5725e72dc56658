/*
 * Shows the list of samples and switches between it and a running one. Program creates it before
 * the services are ready and hands over Connect and ShowFailure as the two outcomes; the buttons
 * appear only in Connect. Open hides the list and builds the chosen sample on a new stage, and the
 * stage's onLeave unloads that scene and brings the list back.
 */
using Kelvo.Desktop;
using Kelvo.Engine.Files;

namespace KelvoSDK.Samples;

/// <summary>The first screen lists the samples, and gives the chosen one a scene and a folder of its own.</summary>
public sealed class SampleList
{
    /// <summary>
    /// The first text names the sample's folder, so it has to be unique: two samples with the same
    /// one would share their stored files. The last value is called with a new stage at each
    /// opening.
    /// </summary>
    private static readonly Sample[] Samples =
    [
        new("canvas-basic", "Canvas: basic", "Sign in, choose a model, accept its terms and load it.", BasicScene.Build),
        new("canvas-multiplay", "Canvas: multiplay", "Load a model by a licence that other players can use too.",
            Extension.Multiplay.Example.MultiplayScene.Build),
        new("canvas-upload", "Canvas: upload", "Create a character and upload its VRM file.",
            Extension.Upload.Example.UploadScene.Build),
        new("mvc-models", "MVC: character models", "Three lists of models, their terms and their properties.",
            Examples.CharacterModelExample.MainSystem.Build),
        new("mvc-multiplay", "MVC: multiplay", "Create a licence, then load a model by its id.",
            Examples.MultiplayExample.MainSystem.Build),
        new("mvc-artworks", "MVC: artworks", "Post a screenshot, and look through your posts.",
            Examples.ArtworkExample.MainSystem.Build),
        new("mvc-upload", "MVC: upload", "The upload form, in two languages.", Examples.UploadExample.MainSystem.Build),
    ];

    /// <summary>
    /// Kept from the start because Open changes Folders.Root. Combining with the current root would
    /// nest the folders, such as canvas-basic/mvc-upload for the second sample opened.
    /// </summary>
    private readonly string folder = Folders.Root;
    private readonly UIRect canvas = Ui.Canvas("Samples");
    private readonly UIRect card;
    private readonly TextGraphic status;

    public SampleList()
    {
        card = canvas.Child("Backdrop", new ImageGraphic { Color = Ui.Backdrop }).Fill().Card("List", width: 780);
        card.Heading("Kelvo SDK samples");
        status = card.Label("Starting the services ...");
        card.Show(true);
    }

    public void Connect(ServicesConnection services)
    {
        // Set before any button exists, so no sample can start without it. The origin is passed as
        // a function and can be read again later, while the issuer is read once here.
        EnvironmentConfig.Use(() => services.Origin, services.Issuer);
        status.Text = "Each has a login of its own. Escape leads back here.";
        foreach (var sample in Samples)
        {
            var row = card.Row();
            row.Button(sample.Title, () => Open(sample, services)).Rect.Width(240);
            row.Label(sample.Description);
        }
    }

    /// <summary>
    /// No rows are added in this case, so the message stands alone on the card.
    /// </summary>
    public void ShowFailure(Exception error) => status.Text = $"The services cannot be started. {error.Message}";

    private void Open(Sample sample, ServicesConnection services)
    {
        canvas.Show(false);
        // Comes before the stage is built, so that the sample finds its own login there and not
        // that of the previous one.
        Folders.Root = Path.Combine(folder, sample.Folder);
        // Made active before Build, since the stage creates its objects without naming a scene.
        var scene = Scene.Active = Scene.Open(sample.Title);
        sample.Build(new SampleStage(sample.Title, services, onLeave: () =>
        {
            // Uses the captured scene, not Scene.Active, so it is this sample's scene that goes.
            // Folders.Root stays as it is until the next Open.
            scene.Unload();
            canvas.Show(true);
        }));
    }

    private sealed record Sample(string Folder, string Title, string Description, Action<SampleStage> Build);
}
