/*
 * Enters the AR stage once any earlier stage has been left: Setup makes an ARModel, begins a visit
 * with it, switches the app's mode and only then lets the model enter.
 */
using Kelvo.Main.Studio.Stage;
using Kelvo.Util;

namespace Kelvo.Main.Studio.StageType.ARType;

/// <summary>The stage that puts characters into the camera's picture.</summary>
public sealed class ARTypeViewModel(StudioViewModel studio, MainModel mainModel) : StageTypeViewModel(studio, mainModel)
{
    public const string Id = "ar";

    public override string Name => "AR";

    public override string Identifier => Id;

    public override void Enter(bool requireLoadInDeviceModel) => WhenNoStageIsEntered(() => Setup(requireLoadInDeviceModel));

    private void Setup(bool requireLoadInDeviceModel)
    {
        // Read before anything changes: the getter throws while no animation data is loaded, and
        // then no stage has been begun.
        var animationData = AnimationData;
        var stage = new ARModel(StudioModel.arManager);
        var character = Character;
        LoadLogos();
        var visit = Studio.Stage.Begin(stage);
        Studio.Stage.Initialize();
        Studio.Main.PushMode(Kelvo.Main.Mode.Stage);
        stage.Enter(GetVrm, visit.Guard(Studio.Stage.Models.LoadHubModels), character, animationData, requireLoadInDeviceModel);
        LogLevelStart(Name);
        AnalyticsUtil.LogEnterStudioEvent(Name);
    }
}
