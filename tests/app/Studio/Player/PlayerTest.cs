/*
 * Sets up a floor, a scene hierarchy and a player from its template, and gives tests the helpers
 * to dress, move, observe and film that player. Loading a model takes several steps of the host,
 * so Wear and Place start it and then step until a new object appears. The properties that reach
 * into the player look it up on each access and so follow a change of model or animator. At the
 * end Dispose turns logged errors into a failure.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Tests;

/// <summary>A world's player on a wide floor, without a world. An error in the log fails the test.</summary>
public abstract class PlayerTest : IDisposable
{
    protected const string Doll = "built-in/Blockman.vrm";
    protected const string Girl = "samples/Shiori.vrm";
    protected const string Boy = "samples/Ren.vrm";

    /// <summary>
    /// Host has an initializer and therefore exists before this body creates the first scene
    /// object. The animation data goes in last, as it needs the finished player.
    /// </summary>
    protected PlayerTest()
    {
        Texts.CurrentCrowdinLanguageCode = "en";
        Solids.Floor();
        Root = new SceneObject("SceneRoot", new SceneObject("WorldSession"));
        Container = new SceneObject("VrmContainer", Root);
        Player = PlayerTemplate.Single(Root).GetComponent<PlayerCore>()!;
        Player.PlayerAnimator.InitializeAnimationData(Animations);
    }

    /// <summary>
    /// Builds a new set on each access. The hips height is also what StagedModelTests expects of
    /// the packed animations.
    /// </summary>
    public static AnimationData Animations => new()
    {
        FemaleAnimation = new() { controller = AnimatorController.Load("FemalePlayer") },
        MaleAnimation = new() { controller = AnimatorController.Load("MalePlayer"), HipsHeight = 0.938f },
    };

    protected TestHost Host { get; } = new();

    protected SceneObject Root { get; }

    protected SceneObject Container { get; }

    protected PlayerCore Player { get; }

    protected PlayerController Controller => Player.PlayerController;

    protected Animator Animator => Player.PlayerAnimator.Animator;

    protected EmotionController Emotes => Player.Owner.GetComponent<EmotionController>()!;

    protected Vector3 Position => Player.Transform.Position;

    public void Dispose()
    {
        // Reads the errors before the host is gone and asserts only after the clean-up, so a
        // failure here does not leave the host running.
        var errors = Host.Errors;
        Host.Dispose();
        GC.SuppressFinalize(this);
        Assert.Empty(errors);
    }

    public static Vector3 Bone(SceneObject model, HumanBone bone) =>
        model.GetComponent<Animator>()!.GetBone(bone)!.Transform.Position;

    /// <summary>Writes down a player's events, each with the name of its model.</summary>
    public static List<string> Record(PlayerCore player)
    {
        var events = new List<string>();
        player.OnModelDestroyed.AddListener(model => Note("destroyed", model));
        player.OnModelInitialized.AddListener(model => Note("initialized", model));
        player.OnModelReplaced.AddListener(model => Note("replaced", model));
        player.OnModelLoadCompleted.AddListener(model => Note("completed", model));
        // The event comes while PlayerState still holds the old value, which is how one line can
        // name both, as in "Normal to Chair".
        player.OnPlayerStateChanged.AddListener(state => events.Add($"{player.PlayerState} to {state}"));
        player.OnModelLoadError.AddListener(events.Add);
        return events;

        // A model without ModelInfo is noted with an empty name instead of failing.
        void Note(string what, SceneObject model) => events.Add($"{what} {model.GetComponent<ModelInfo>()?.Name}");
    }

    protected static byte[] FileOf(string model) => File.ReadAllBytes(Path.Combine(RunningProgram.Content, model));

    protected Vector3 Bone(HumanBone bone) => Bone(Player.VRMObject!, bone);

    protected SceneObject Wear(string model = Doll, string name = "Mio") =>
        Wear(FileOf(model), name, model == Boy ? CharacterType.Male : CharacterType.Female);

    protected SceneObject Wear(byte[] file, string name = "Mio", CharacterType type = CharacterType.Female)
    {
        // The old model may stay for some steps while the new one loads, so waiting for any model
        // would return too early. Comparing objects also works when the same file is worn twice.
        var before = Player.VRMObject;
        Player.ReplaceByModelBytes(file, new InDeviceCharacterModel(name, type));
        Host.StepUntil(() => Player.VRMObject is { } now && now != before);
        return Player.VRMObject!;
    }

    /// <summary>Stands a further doll in the world, where no camera is needed to aim at.</summary>
    protected SceneObject Place(Vector3 position)
    {
        var before = Player.PlacementController.PlaceObject;
        Player.PlaceModelByBytes(FileOf(Doll), new InDeviceCharacterModel("Placed", CharacterType.Female));
        Host.StepUntil(() => Player.PlacementController.PlaceObject != before);
        Player.PlacementController.PlaceObject!.Transform.Position = position;
        return Player.PlacementController.PlaceObject;
    }

    /// <summary>
    /// Rounds to whole steps, so that a product just below a whole number does not lose one.
    /// </summary>
    protected void Run(float seconds) => Host.Step((int)MathF.Round(seconds * 60));

    /// <summary>Keeps pictures of the player side by side, each after one more call of <paramref name="advance"/>.</summary>
    protected void Film(string name, int count, Action advance, Vector3 from)
    {
        // Size of one picture; the sheet is as high as one and as wide as all of them.
        const int Width = 240, Height = 360;
        var camera = new SceneObject("Camera").AddComponent(new Engine.Drawing.Camera
        {
            Target = new RenderTexture(Width, Height),
            FieldOfView = 32,
            BackgroundColor = new Color(0.85f, 0.87f, 0.9f),
            Enabled = false,
        });
        camera.Owner.AddComponent<Light>();
        var sheet = new Picture(Width * count, Height);
        // The camera is placed anew for each picture, so the player stays in the middle however
        // far it has moved. It aims 0.85 above the feet and, being disabled, draws only when
        // Render is called.
        for (var i = 0; i < count; i++)
        {
            advance();
            camera.Transform.Position = Position + from;
            camera.Transform.LookAt(Position + Vector3.UnitY * 0.85f);
            camera.Render();
            var shot = camera.Target!.ReadBack();
            // Rows are copied one by one because the pictures lie side by side: the third one
            // starts at column 480 of every row.
            for (var y = 0; y < Height; y++)
                shot.Row(y).CopyTo(sheet.Row(y)[(i * Width)..]);
        }

        // Takes the light along, which sits on the same object and would otherwise go on lighting
        // the scene.
        camera.Owner.DestroyNow();
        Gallery.Keep(sheet, $"app/player/{name}");
    }
}
