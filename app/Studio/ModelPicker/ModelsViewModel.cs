using System.Collections.Immutable;
using Kelvo.Main.Studio.Model;
using Kelvo.Util;
using KelvoSDK;

namespace Kelvo.Main.Studio.Stage;

/// <summary>The model picker: the user's own and hearted models of the sharing service, a tab for each.</summary>
public sealed partial class ModelsViewModel : ViewModel
{
    private const string SingleSearch = "/models?is_other_users_available=1&credit=unnecessary";
    private const string MultiSearch =
        "/models?is_other_users_available=1&characterization_allowed_user=everyone&credit=unnecessary";

    private readonly StageViewModel stage;
    private ModelsSource ownModels;
    private ModelsSource heartedModels;
    private Tabs selectedTab;

    public ModelsViewModel(StageViewModel stage) : base(stage.Resources)
    {
        this.stage = stage;
        ownModels = new AccountCharacterModelModelsSource(stage);
        heartedModels = new HeartsModelsSource(stage);
    }

    public enum Tabs
    {
        KelvoHubCharacterModels,
        KelvoHubHeartedCharacterModels,
    }

    public ModelsSource SelectedTabModelsSource => IsKelvoHubCharacterModelsSelected ? ownModels : heartedModels;

    public ImmutableArray<ModelViewModel> Models => SelectedTabModelsSource.Models;

    /// <summary>Writing false keeps the tab and announces it again, which turns its toggle back on.</summary>
    public bool IsKelvoHubCharacterModelsSelected
    {
        get => selectedTab == Tabs.KelvoHubCharacterModels;
        set => SelectTab(value ? Tabs.KelvoHubCharacterModels : selectedTab);
    }

    /// <inheritdoc cref="IsKelvoHubCharacterModelsSelected"/>
    public bool IsKelvoHubHeartedCharacterModelsSelected
    {
        get => selectedTab == Tabs.KelvoHubHeartedCharacterModels;
        set => SelectTab(value ? Tabs.KelvoHubHeartedCharacterModels : selectedTab);
    }

    public bool CanLoadMoreKelvoHubCharacterModel => SelectedTabModelsSource.CanLoadNext;

    public bool ShowKelvoHubLink => !CanLoadMoreKelvoHubCharacterModel;

    public bool HasModelListLoadError => SelectedTabModelsSource.State == ModelsSource.States.Error;

    public bool ShowModels => IsListReady && !SelectedTabModelsSource.IsEmpty;

    public bool HasNoModels => IsListReady && SelectedTabModelsSource.IsEmpty;

    /// <summary>A picked model is being put on the stage.</summary>
    public bool IsLoading
    {
        get;
        set
        {
            Set(ref field, value);
            OnPropertyChanged(nameof(ShowModels));
            OnPropertyChanged(nameof(HasNoModels));
        }
    }

    private bool IsListReady => SelectedTabModelsSource.State == ModelsSource.States.Completed && !IsLoading;

    public void UpdateIsLoading(bool isLoading) => IsLoading = isLoading;

    /// <summary>Begins a visit with two lists that have not been asked for yet.</summary>
    public void InitializeModels() => Release();

    /// <summary>Drops both lists, with their portraits and whatever is still on its way for them.</summary>
    public void Release()
    {
        Replace(ref ownModels, new AccountCharacterModelModelsSource(stage));
        Replace(ref heartedModels, new HeartsModelsSource(stage));
        AnnounceList();
    }

    /// <summary>Asks for the first page of both lists, once after each <see cref="InitializeModels"/>.</summary>
    public void LoadHubModels()
    {
        ownModels.Load(OnModelsSourceLoadSucceeded, OnModelsSourceLoadFailed);
        heartedModels.Load(OnModelsSourceLoadSucceeded, OnModelsSourceLoadFailed);
    }

    /// <summary>Starts the selected tab's list again from its first page.</summary>
    public void ReloadModels()
    {
        if (IsKelvoHubCharacterModelsSelected)
            Replace(ref ownModels, new AccountCharacterModelModelsSource(stage));
        else
            Replace(ref heartedModels, new HeartsModelsSource(stage));

        SelectedTabModelsSource.Load(OnModelsSourceLoadSucceeded, OnModelsSourceLoadFailed);
        AnnounceList();
    }

    /// <summary>Follows an upload: a list that was asked for before lacks the model, or its picture.</summary>
    public void RenewOwnModels()
    {
        if (!ownModels.IsRequested)
            return;

        Replace(ref ownModels, new AccountCharacterModelModelsSource(stage));
        ownModels.Load(OnModelsSourceLoadSucceeded, OnModelsSourceLoadFailed);
        AnnounceList();
    }

    public void LoadNext()
    {
        SelectedTabModelsSource.LoadNext(OnModelsSourceLoadSucceeded, OnModelsSourceLoadFailed);
        OnPropertyChanged(nameof(CanLoadMoreKelvoHubCharacterModel));
        OnPropertyChanged(nameof(ShowKelvoHubLink));
    }

    /// <summary>Opens the service's search for models that may be used on this kind of stage.</summary>
    public void OpenKelvoHub() =>
        WebBrowser.Open(EnvironmentConfig.HttpHostUrl + (stage.IsMultiplayMode ? MultiSearch : SingleSearch));

    public void OnModelsSourceLoadSucceeded(ModelsSource sender) => AnnounceList();

    public void OnModelsSourceLoadFailed(ModelsSource sender, Exception exception)
    {
        Log.Exception(exception);
        AnnounceList();
    }

    private static void Replace(ref ModelsSource source, ModelsSource next)
    {
        source.Release();
        source = next;
    }

    private void SelectTab(Tabs tab)
    {
        selectedTab = tab;
        OnPropertyChanged(nameof(IsKelvoHubCharacterModelsSelected));
        OnPropertyChanged(nameof(IsKelvoHubHeartedCharacterModelsSelected));
        AnnounceList();
    }

    private void AnnounceList()
    {
        OnPropertyChanged(nameof(Models));
        OnPropertyChanged(nameof(ShowModels));
        OnPropertyChanged(nameof(HasNoModels));
        OnPropertyChanged(nameof(CanLoadMoreKelvoHubCharacterModel));
        OnPropertyChanged(nameof(ShowKelvoHubLink));
        OnPropertyChanged(nameof(HasModelListLoadError));
    }
}
