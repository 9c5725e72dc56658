/*
 * Carries the fixture from a draft to a running world. The constructor makes the draft, Thing and
 * Volume add to it, and Enter turns it into bytes, destroys it and opens the copy that Find, Has
 * and the assertions work on. Controller, Player and the helpers built on them need Enter to have
 * run. Frames are stepped by hand through Run, while loading is awaited by condition, because its
 * length varies. Dispose takes everything down and only then judges the log.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Character;
using Kelvo.Studio;
using Kelvo.Studio.Player;
using Kelvo.Studio.World;
using Kelvo.Studio.World.TimeLine;

namespace Kelvo.Tests;

/// <summary>
/// A floor on which a test builds its spots. <see cref="Enter"/> takes all of it through a bundle, and puts the worlds' own
/// scene root and player into what comes out; an error in the log fails the test.
/// </summary>
public abstract class SpotTest : IDisposable
{
    /// <summary>Where spots lie unless a test says otherwise; the player arrives at the origin.</summary>
    protected static readonly Vector3 There = new(0, 0, 4);

    /// <summary>
    /// Static, so the file is read once and its bytes serve every test.
    /// </summary>
    private static readonly byte[] Vrm = File.ReadAllBytes(Path.Combine(RunningProgram.Content, "built-in", "Blockman.vrm"));

    private readonly ScratchFolders folders = new();
    private readonly StateStore store = StateStore.CreateUniqueInstance();
    private readonly CharacterModel character;
    private readonly SceneObject shelf;
    private readonly SceneObject draft;
    /// <summary>
    /// Null until Enter has opened the bundle; Find and Has depend on it.
    /// </summary>
    private SceneObject world = null!;

    protected SpotTest()
    {
        Texts.CurrentCrowdinLanguageCode = "en";
        character = CharacterModel.CreateNew(store, CharacterType.Female, "Ada");
        character.CreateModelWithId("model", "Ada");
        // Inactive, so the draft and the templates below it are not active in the scene while they
        // are being built.
        shelf = new SceneObject("Shelf", active: false);
        draft = new SceneObject("World", shelf);
        // Enter reads this component from the loaded copy and passes it on, so each draft needs
        // one.
        draft.AddComponent<WorldSetting>();
        // Two metres thick and centred at y -1, which puts the surface at exactly y 0. It reaches
        // 30 m from the origin each way.
        Thing("Floor", -Vector3.UnitY).AddComponent(new BoxCollider { Size = new(60, 2, 60) });
    }

    protected TestHost Host { get; } = new();

    protected SceneController Controller { get; private set; } = null!;

    protected PlayerCore Player => Controller.PlayerCore!;

    protected Vector3 CameraPosition => Controller.CameraManager.MainCamera.Transform.Position;

    protected string PlayingEmote => Player.PlayerAnimator.Animator.GetState(AnimationLayers.Emote.index).Name;

    public void Dispose()
    {
        // Read before the host is disposed and asserted last, so a failure does not keep the rest
        // from being released.
        var errors = Host.Errors;
        Host.Dispose();
        store.Dispose();
        folders.Dispose();
        GC.SuppressFinalize(this);
        Assert.Empty(errors);
    }

    /// <summary>
    /// Adds to the draft, so it must be called before Enter. The object returned is the draft's own
    /// and does not outlive Enter.
    /// </summary>
    protected SceneObject Thing(string name, Vector3 position = default, params Component[] components)
    {
        var thing = new SceneObject(name, draft);
        thing.Transform.Position = position;
        foreach (var component in components)
            thing.AddComponent(component);

        return thing;
    }

    /// <summary>A trigger of two metres each way that stands on the floor.</summary>
    protected SceneObject Volume(string name, Vector3 position, params Component[] components) =>
        Thing(name, position, [new BoxCollider { IsTrigger = true, Center = Vector3.UnitY, Size = new(2) }, .. components]);

    protected void Enter()
    {
        // Going through bytes means that references between things, such as a seat's transform in
        // an action, must survive being saved and loaded.
        var bundle = AssetBundle.FromBytes("world", new BundleWriter().AddScene("World", [draft]).ToBytes());
        // Destroyed before the copy opens, so there are never two sets of the same things.
        draft.DestroyNow();
        world = bundle.Load<SceneAsset>("World")!.Open().Roots.Single();
        var sceneRoot = SceneRootTemplate.Build(shelf, PlaceholderAvatar.Create(shelf)).Clone(new SceneObject("WorldSession"));
        Controller = sceneRoot.GetComponent<SceneController>()!;
        Controller.Name = "SceneRoot";
        var cameras = Controller.CameraManager;
        var setting = world.GetComponent<WorldSetting>()!;
        cameras.SetCameraSettings(setting);
        // Most worlds have no entrance movie, hence the optional call. It throws if the timeline
        // lacks what the movie needs, and then Enter ends here.
        world.GetComponentInTree<EntranceMovieManager>()?
            .Initialize(Controller, cameras.MainCamera.Owner, cameras.ThirdPersonCamera.VirtualCamera.Owner);
        Controller.InitializeSinglePlayMode(
            "World", Vrm, character, PlayerTemplate.Single(shelf), setting,
            Controller.Owner.FindChild(SceneRootTemplate.PlayerContainer)!,
            PlayerTest.Animations);
        // Sent only after the controller is initialized, to its own objects first and then to the
        // world's.
        SceneLoadNotice.Send(Controller.Owner, Controller);
        SceneLoadNotice.Send(world, Controller);

        // However long the load takes, the idle motions of the test are the same.
        Host.StandStillUntil(() => Controller.CurrentVRM is not null);
        Run(0.1f);
    }

    /// <summary>An object of the world that has been entered.</summary>
    protected SceneObject Find(string name) => world.FindDescendant(name) ?? throw new KeyNotFoundException($"{name} is gone.");

    protected T Find<T>(string name) where T : class => Find(name).GetComponent<T>()!;

    protected bool Has(string name) => world.FindDescendant(name) is not null;

    /// <summary>
    /// Counts 60 frames to the second and rounds, so 0.1 gives 6 frames even if the product is
    /// slightly off.
    /// </summary>
    protected void Run(float seconds) => Host.Step((int)MathF.Round(seconds * 60));

    /// <summary>
    /// Jumps there without crossing what lies between, then gives the triggers six frames to
    /// report.
    /// </summary>
    protected void GoTo(Vector3 position)
    {
        Player.Transform.Position = position;
        Run(0.1f);
    }

    /// <summary>Steps into a spot, uses it, and lets emotes fade in.</summary>
    protected InteractionSpot Use(string name)
    {
        var spot = Find<InteractionSpot>(name);
        GoTo(spot.Transform.Position);
        // Checked after the move, because a spot that is already taken would otherwise fail later
        // and less clearly.
        Assert.True(spot.IsValid, $"{name} is not offered.");
        spot.ExecuteInteraction();
        Run(0.5f);
        return spot;
    }

    /// <summary>
    /// Only starts the loading; the former avatar may remain current for some time.
    /// </summary>
    protected void BeginReplacing(CharacterType type = CharacterType.Female) =>
        Controller.ReplaceModelByBytes(Vrm, new InDeviceCharacterModel("Next", type));

    protected void ReplaceAvatar(CharacterType type = CharacterType.Female)
    {
        var former = Controller.CurrentVRM;
        BeginReplacing(type);
        // The former avatar does not count as the new one, and neither does a gap with none. If
        // there was none before, any avatar will do.
        Host.StandStillUntil(() => Controller.CurrentVRM is { } current && current != former);
        Run(0.1f);
    }

    protected SceneObject PlaceAvatar(Vector3 position)
    {
        var placement = Player.PlacementController;
        Controller.PlaceModelByBytes(Vrm, new InDeviceCharacterModel(character));
        Host.StandStillUntil(() => placement.PlaceObject is not null);
        var placed = placement.PlaceObject!;
        placement.RayOffset = new Vector2(0, -0.45f);
        Host.StepUntil(() => placement.CanPlacement);
        Controller.SelectModel(placed);
        // Set after the placement has been completed, so it does not matter where the ray happened
        // to put the avatar. To take control of it, a caller selects it again.
        placed.Transform.Position = position;
        return placed;
    }

    /// <summary>Stands for the copy of another member's player.</summary>
    protected PlayerCore Member(Vector3 position)
    {
        var member = PlayerTemplate.Single(shelf);
        // The tag is set on the template before cloning, so the copy has it from the start.
        member.Tag = StageTags.MultiPlayer;
        var core = member.Clone(position, Quaternion.Identity).GetComponent<PlayerCore>()!;
        core.PlayerAnimator.AnimationData = Player.PlayerAnimator.AnimationData;
        // The placeholder gives the member a body at once, so its bones can be read without
        // waiting for a load.
        core.ReplaceByTemplate(Controller.PlaceholderTemplate!);
        return core;
    }

    protected void Redress(PlayerCore member)
    {
        var former = member.VRMObject;
        member.ReplaceByModelBytes(Vrm, new InDeviceCharacterModel(character));
        // The member's old model may stay until the new one is ready, so the wait is for a
        // different one.
        Host.StandStillUntil(() => member.VRMObject is { } current && current != former);
        Run(0.1f);
    }

    /// <summary>
    /// Needs an avatar that has been loaded and has this bone; otherwise it throws.
    /// </summary>
    protected static SceneTransform BoneOf(PlayerCore player, HumanBone bone) =>
        player.VRMObject!.GetComponent<Animator>()!.GetBone(bone)!.Transform;
}
