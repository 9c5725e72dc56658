/*
 * Opens the starter content, builds the default character from it and publishes her as Character.
 * Load starts this, Dress goes on once the assets are open, and an error in either step ends in
 * Fail. The loading state lasts until the view reports through OnCharacterShown that she is
 * visible. This object owns the opened assets and closes them on failure or disposal.
 */
using Kelvo.Engine;
using Kelvo.Main.ModelEditor;
using Kelvo.Services;
using KelvoCore.AssetStorage;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Editing;
using KelvoCore.Restorable;

namespace Kelvo.Main.Showroom;

/// <summary>Fetches the starter content, dresses the default character and frames her.</summary>
public sealed class ShowroomViewModel(Resources resources, CameraViewModel camera, string contentFolder) : ViewModel(resources), IDisposable
{
    private const string ModelType = "F00";

    /// <summary>
    /// Held from Dress until CloseAssets; null means there is nothing to close.
    /// </summary>
    private LocalAssets? assets;
    /// <summary>
    /// The camera is placed only at the first height, so that resizing the window later keeps the
    /// view the user has chosen.
    /// </summary>
    private bool isFramed;
    private bool isDisposed;

    public CameraViewModel Camera => camera;

    public Context? Character { get; private set => Set(ref field, value); }

    /// <summary>True until the character stands, or her content has failed to load.</summary>
    public bool IsLoading { get; private set => Set(ref field, value); }

    /// <summary>Why there is no character, or null.</summary>
    public string? Failure
    {
        get;
        private set
        {
            Set(ref field, value);
            OnPropertyChanged(nameof(HasFailed));
        }
    }

    public bool HasFailed => Failure is not null;

    /// <summary>
    /// Clearing Failure first lets a new attempt start without the old message.
    /// </summary>
    public void Load()
    {
        (Failure, IsLoading) = (null, true);
        LocalAssets.Open(contentFolder, _ => { }, Dress, Fail);
    }

    public void OnCharacterShown() => IsLoading = false;

    /// <summary>The character has the whole window to herself.</summary>
    public void SetHeight(float height)
    {
        camera.SetScreenHeight(height);
        camera.SetModelAreaHeight(height);
        if (!isFramed)
            camera.MoveImmediatelyTo(lookAt: new Vector3(0, 0.8f, 0), distance: 3.6f, altitude: -6, azimuth: 180);

        isFramed = true;
    }

    public void Dispose()
    {
        isDisposed = true;
        // The character goes before the assets, because her context refers to their storage.
        Character = null;
        CloseAssets();
    }

    private void Dress(LocalAssets opened)
    {
        assets = opened;
        // Disposal can come while the assets are still opening. They are stored first, so that
        // CloseAssets can release them here.
        if (isDisposed)
        {
            CloseAssets();
            return;
        }

        var storage = opened.Storage;
        var restoration = new RestorationInfo(storage, new AsyncResourceRequestOption(timeoutMilliseconds: null));
        DefaultCharacter.Create(
            storage, ModelType, model => Character = new Context(restoration, new AssetUpdateInfo(storage.AssetCatalog), model, ModelType), Fail);
    }

    private void Fail(Exception error)
    {
        Log.Exception(error);
        // Nothing is open if opening itself failed, but the assets are if the character could not
        // be made. CloseAssets copes with both.
        CloseAssets();
        (IsLoading, Failure) = (false, error.Message);
    }

    private void CloseAssets()
    {
        assets?.Dispose();
        assets = null;
    }
}
