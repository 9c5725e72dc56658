/*
 * Presents one world of the list and starts visits to it. Both ways to enter lead through
 * WhenNoStageIsEntered to Setup, which enters the WorldModel, hands it to the stage as a visit and
 * switches the main mode. StudioModel.WorldCommon has to be loaded before that.
 */
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.World.Network;

namespace Kelvo.Main.Studio.StageType.WorldType;

/// <summary>A stage that is a world to walk in, alone or in a room.</summary>
public sealed class WorldTypeViewModel(StudioViewModel studio, MainModel mainModel, WorldTypeModel model)
    : StageTypeViewModel(studio, mainModel)
{
    private const string TutorialWorld = "ArdelMain";

    public override string Name => model.GetDisplayName(Texts.CurrentCrowdinLanguageCode);

    /// <summary>
    /// StudioViewModel finds the entry again by this name after a reload and takes the first match,
    /// so two worlds must not share a scene name.
    /// </summary>
    public override string Identifier => SceneName;

    public string SceneName => model.sceneName;

    public string ShareHashTag => model.shareHashTag;

    public Sprite? Image => model.image;

    /// <summary>
    /// Width over height: 400 by 200 gives 2. Without an image the card counts as square.
    /// </summary>
    public float ImageAspect => Image is { } image ? image.Size.X / image.Size.Y : 1;

    public bool HasTutorial => SceneName == TutorialWorld;

    public override void Enter(bool requireLoadInDeviceModel) => Enter(multiplay: false, null);

    /// <param name="connectionTargetRoom">The room of an invitation; without one, multiplay opens a new room.</param>
    public void Enter(bool multiplay, ConnectionTargetRoom? connectionTargetRoom) =>
        WhenNoStageIsEntered(() => Setup(multiplay, connectionTargetRoom));

    public void Setup(bool multiplay, ConnectionTargetRoom? connectionTargetRoom)
    {
        var animationData = AnimationData;
        // Checked before the visit begins, so a missing WorldCommon leaves no stage half entered.
        var common = StudioModel.WorldCommon
            ?? throw new InvalidOperationException("You must call StudioModel.LoadWorldCommon first");
        var character = Character;
        LoadLogos();

        // The world calls back in later frames only, when the visit has begun.
        var stage = Studio.Stage;
        // The callbacks below capture the variable and not its value, so they see the visit that
        // Begin returns, provided they run after the assignment.
        StageVisit visit = null!;
        visit = stage.Begin(WorldModel.Enter(
            model, multiplay, connectionTargetRoom, () => visit.Run(stage.Initialize), GetVrm,
            () => visit.Run(stage.Models.LoadHubModels), character, animationData, common, MainModel.persistency,
            MainModel.modelEditor!.Context));
        Studio.Main.PushMode(Kelvo.Main.Mode.Stage);
        LogLevelStart(SceneName);
    }

    public void DownloadScene(Action? onLoad, Action<Exception>? onFail) => model.DownloadScene(onLoad, onFail);

    public void GetShareUriString(
        string regionCode, string roomId, string roomVersion, Action<string>? onSuccess, Action<Exception>? onFailure) =>
        StudioModel.GetWorldShareUriString(model, regionCode, roomId, roomVersion, onSuccess, onFailure);
}
