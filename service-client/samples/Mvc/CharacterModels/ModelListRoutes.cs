namespace KelvoSDK.Examples.CharacterModelExample;

/// <summary>These routes lead through the list to a model's terms; the multiplay app has them too.</summary>
public abstract class ModelListRoutes : BaseRoutes
{
    protected ModelListRoutes(SampleStage stage) : base(stage) => Models = new CharacterModelsController(LoginController);

    protected CharacterModelsController Models { get; }

    protected abstract ModelChoiceController Detail { get; }

    public void ShowCharacterModels() => Models.ShowCharacterModels(Rendering);

    public void HideCharacterModels() => Models.HideCharacterModels(Rendering);

    public void ChangeTab(int index) => Models.ChangeTab((CharacterModelsModel.Tab)index, Rendering);

    public void SeeMore() => Models.ShowNextCharacterModels(Rendering);

    public void ShowCharacterModel(CharacterModel model) => Detail.ShowCharacterModel(model, Rendering);

    public void HideCharacterModel() => Detail.HideCharacterModel(Rendering);

    public void CheckAccept(ToggleControl toggle) => Detail.CheckAccept(toggle.IsOn, Rendering);

    public override void Logout()
    {
        base.Logout();
        HideCharacterModels();
    }
}

/// <param name="onAccept">What the accept button of the licence panel does.</param>
/// <param name="acceptKey">The key of that button's text.</param>
public abstract class ModelListRootView(UIRect canvas, ModelListRoutes routes, Action onAccept, string acceptKey)
    : RootView(canvas, routes)
{
    public readonly CharacterModelsView characterModelsView = new(canvas.Card("Models", width: 760), routes);
    public readonly ModalOverlay overlay = new(canvas);
    public readonly CharacterModelDetailView characterModelDetailView =
        new(canvas.Card("Licence", width: 560), routes, onAccept, acceptKey);
}
