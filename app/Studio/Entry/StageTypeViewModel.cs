using Kelvo.Main.Character;
using Kelvo.Studio.Player;

namespace Kelvo.Main.Studio.StageType;

/// <summary>A stage that the studio offers, and the last step into it, once everything has been downloaded.</summary>
public abstract class StageTypeViewModel(StudioViewModel studio, MainModel mainModel) : ViewModel(studio.Resources)
{
    public StudioViewModel Studio { get; } = studio;

    public abstract string Name { get; }

    /// <summary>What links call it.</summary>
    public abstract string Identifier { get; }

    public bool IsSelected => Studio.SelectedStageType == this;

    protected MainModel MainModel { get; } = mainModel;

    protected StudioModel StudioModel => MainModel.studio;

    protected CharacterModel Character => MainModel.characters[MainModel.selectedCharacterIndex];

    protected AnimationData AnimationData =>
        StudioModel.AnimationData ?? throw new InvalidOperationException("You must call StudioModel.LoadAnimationData first");

    public void Select() => Studio.SelectedStageType = this;

    public void UpdateIsSelected() => OnPropertyChanged(nameof(IsSelected));

    /// <param name="requireLoadInDeviceModel">False when a model of the sharing service is to take the stage.</param>
    public abstract void Enter(bool requireLoadInDeviceModel);

    /// <summary>There is never more than one stage, so one that is still there is left first.</summary>
    protected void WhenNoStageIsEntered(Action setup)
    {
        if (StudioModel.stage is null)
            setup();
        else
            Studio.Stage.Exit(preserveAnimationAndLogo: true, setup);
    }

    protected void GetVrm(Action<byte[]> onSuccess, Action<Exception> onError)
    {
        if (Studio.Main.ModelEditor is { } editor)
            editor.GetVrm(onSuccess, onError);
        else
            onError(new InvalidOperationException("No model is loaded that could be exported."));
    }

    /// <summary>The stage does not wait for them, and works without.</summary>
    protected void LoadLogos() => StudioModel.LoadLogos(null, error =>
    {
        Log.Exception(error);
        Studio.Main.Toast.ShowWarningAndForget(Messages.Main.Studio.StageType.StageTypeViewModel.MarkDownloadFailed);
    });

    protected static void LogLevelStart(string name) => Util.CustomAnalytics.CustomEvent("level_start", ("level_name", name));
}
