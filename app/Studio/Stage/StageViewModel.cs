namespace Kelvo.Main.Studio.Stage;

/// <summary>What the stage screen binds to.</summary>
public sealed class StageViewModel(MainViewModel main, StudioModel studio) : ViewModel(main.Resources)
{
    public Rect SafeArea => main.SafeArea;

    public bool IsMultiplayMode => throw new NotImplementedException();

    public void OpenTermsOfUseDialog(KelvoSDK.CharacterLicense license, Action? onAccept, Action? onCancel, Action? onClose) =>
        throw new NotImplementedException();

    public void UpdateSafeArea() => OnPropertyChanged(nameof(SafeArea));

    public void LoadHubCharacterModel(string modelId) => studio.stage?.LoadHubCharacterModel(modelId);
}
