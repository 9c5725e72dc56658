/*
 * Keeps the stages on offer and the index of the chosen one. The list is replaced as a whole on
 * two occasions, when AR becomes ready and when a load of the worlds completes, and both go
 * through ReplaceStageTypes, which settles what is selected afterwards. Entries are compared by
 * Identifier, not by reference, so a choice can outlive the view models it was made with.
 */
using System.Collections.Immutable;
using Kelvo.Engine.AR;
using Kelvo.Main.Studio.Stage;
using Kelvo.Main.Studio.StageType;
using Kelvo.Main.Studio.StageType.ARType;
using Kelvo.Main.Studio.StageType.WorldType;

namespace Kelvo.Main.Studio;

/// <summary>The list of stages, the choice among them, and the way onto the chosen one.</summary>
public sealed partial class StudioViewModel : ViewModel
{
    private readonly MainModel mainModel;
    private readonly StudioModel model;
    private int selectedStageTypeIndex;

    public StudioViewModel(MainViewModel main, MainModel mainModel, StudioModel model) : base(main.Resources)
    {
        this.mainModel = mainModel;
        this.model = model;
        Main = main;
        model.arManager.OnAvailabilityRetrievedEvent.AddListener(HandleARAvailability);
        // The session may have become ready before the listener was added, so the state is also
        // checked once by hand. A second run adds nothing, as the handler first looks for an AR
        // entry.
        HandleARAvailability();
        Stage = new StageViewModel(this, model, mainModel.quality);
    }

    public MainViewModel Main { get; }

    public StageViewModel Stage { get; }

    /// <summary>The AR stage, where there is one, and then the worlds.</summary>
    public ImmutableArray<StageTypeViewModel> StageTypes { get; private set; } = [];

    public int SelectedStageTypeIndex
    {
        get => selectedStageTypeIndex;
        set
        {
            // Has to be read before the index changes, because SelectedStageType is worked out
            // from the index.
            var previous = SelectedStageType;
            selectedStageTypeIndex = value;
            previous?.UpdateIsSelected();
            SelectedStageType?.UpdateIsSelected();
            Announce(nameof(SelectedStageTypeIndex), nameof(CanMultiplay), nameof(SelectedStageType));
        }
    }

    /// <summary>Takes an item of an earlier list too, since every load of the worlds makes new ones.</summary>
    public StageTypeViewModel? SelectedStageType
    {
        // An index outside the list, such as the -1 of an empty one, gives null.
        get => StageTypes.ElementAtOrDefault(selectedStageTypeIndex);
        set => SelectedStageTypeIndex = IndexOf(value);
    }

    public bool CanMultiplay => SelectedStageType is WorldTypeViewModel;

    public bool IsLoadingWorlds { get; set => Set(ref field, value); }

    /// <summary>
    /// Initializing and Tracking count as well as Ready, so worlds that load during a running AR
    /// session do not push the AR entry out of the list.
    /// </summary>
    public bool CheckARIsAvailable() =>
        model.arManager.SessionState is ARSessionState.Ready or ARSessionState.Initializing or ARSessionState.Tracking;

    public void LoadWorlds(Action<Exception>? onFailed, Action<ImmutableArray<StageTypeViewModel>>? onCompleted)
    {
        IsLoadingWorlds = true;
        model.LoadWorlds(worlds =>
        {
            // The list is replaced first, so that onCompleted and whoever watches IsLoadingWorlds
            // find the new entries.
            HandleLoadWorldTypes(worlds);
            IsLoadingWorlds = false;
            onCompleted?.Invoke(StageTypes);
        }, error =>
        {
            IsLoadingWorlds = false;
            onFailed?.Invoke(error);
        });
    }

    private void HandleARAvailability()
    {
        if (model.arManager.SessionState == ARSessionState.Ready && !StageTypes.Any(type => type is ARTypeViewModel))
            ReplaceStageTypes([new ARTypeViewModel(this, mainModel), .. StageTypes], selectedIndex: 1);
    }

    private void HandleLoadWorldTypes(ImmutableArray<WorldTypeModel> worlds)
    {
        var types = worlds.Select(world => new WorldTypeViewModel(this, mainModel, world));
        if (CheckARIsAvailable())
            ReplaceStageTypes([new ARTypeViewModel(this, mainModel), .. types], selectedIndex: 1);
        else
            ReplaceStageTypes([.. types], selectedStageTypeIndex);
    }

    private void ReplaceStageTypes(ImmutableArray<StageTypeViewModel> types, int selectedIndex)
    {
        // A link loads the list at any time, and the selection also says which stage the user is on, or on the way to.
        var inUse = IsEntering || model.stage is not null ? SelectedStageType : null;
        StageTypes = types;
        // An entry in use keeps its selection wherever it now stands. Otherwise the wish is
        // clamped: 1 passes over the AR entry to the first world, becomes 0 when AR is alone in
        // the list, and -1 when the list is empty.
        selectedStageTypeIndex = IndexOf(inUse) is >= 0 and var kept
            ? kept
            : Math.Min(Math.Max(selectedIndex, 0), types.Length - 1);
        Announce(nameof(CanMultiplay), nameof(SelectedStageType), nameof(SelectedStageTypeIndex), nameof(StageTypes));
    }

    private int IndexOf(StageTypeViewModel? type) => StageTypes.ToList().FindIndex(item => item.Identifier == type?.Identifier);
}
