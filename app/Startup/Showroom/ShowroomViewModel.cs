/*
 * Loads the showroom's character and steers its camera. Load opens the content folder, Dress keeps
 * the opened assets and builds a Context from them, and setting Character hands that to the bound
 * page, which answers through OnCharacterShown. Either step can end in Fail instead, after which
 * Load may be called again. The opened assets belong to this object until Fail or Dispose closes
 * them.
 */
using Kelvo.Main.ModelEditor;
using Kelvo.Services;
using KelvoCore.AssetStorage;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Editing;
using KelvoCore.Restorable;

namespace Kelvo.Main.Showroom;

/// <summary>Fetches the starter content, dresses the default character and frames her.</summary>
public sealed class ShowroomViewModel(Resources resources, PreviewCameraController orbit, string contentFolder)
    : ViewModel(resources), IDisposable
{
    private const string ModelType = "F00";
    /// <summary>
    /// The two ends of the zoom: at 3.6 away the camera looks at height 0.8, at 1 away it looks at
    /// 1.38.
    /// </summary>
    private const float FigureDistance = 3.6f, FigureHeight = 0.8f;
    private const float FaceDistance = 1, FaceHeight = 1.38f;

    private LocalAssets? assets;
    private bool isFramed;
    private bool isDisposed;

    public CameraViewModel Camera { get; } = new(resources, orbit, scissor: null);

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
            // HasFailed is computed from Failure and has no setter to announce it, so its bindings
            // depend on this call.
            OnPropertyChanged(nameof(HasFailed));
        }
    }

    public bool HasFailed => Failure is not null;

    public void Load()
    {
        Failure = null;
        IsLoading = true;
        LocalAssets.Open(contentFolder, _ => { }, Dress, Fail);
    }

    public void OnCharacterShown() => IsLoading = false;

    /// <summary>The character has the whole window to herself.</summary>
    public void SetHeight(float height)
    {
        Camera.SetScreenHeight(height);
        Camera.SetModelAreaHeight(height);
        // Only the first height frames the figure; later resizes leave the camera where the user
        // has moved it.
        if (!isFramed)
            Camera.MoveImmediatelyTo(new Vector3(0, FigureHeight, 0), FigureDistance, altitude: -6, azimuth: 180);

        isFramed = true;
    }

    /// <summary>Coming closer also looks higher, so that the way in ends at the face.</summary>
    public void Zoom(float pinch)
    {
        // Only the change in height across the pinch is added. Going from 3.6 to 2.3 is halfway,
        // so the height goes from 0.8 to 1.09, and the rise of 0.29 is passed as 0.29 / 2.3, about
        // 0.126 of the distance.
        var before = HeightFor(orbit.CurrentDistance);
        Camera.HandlePinch(pinch);
        var rise = HeightFor(orbit.CurrentDistance) - before;
        orbit.AddToLookAtScaled(new Vector3(0, rise / orbit.CurrentDistance, 0), force: false);

        static float HeightFor(float distance) =>
            MathUtil.Lerp(FaceHeight, FigureHeight, (distance - FaceDistance) / (FigureDistance - FaceDistance));
    }

    public void Dispose()
    {
        isDisposed = true;
        Character = null;
        CloseAssets();
    }

    private void Dress(LocalAssets opened)
    {
        assets = opened;
        // Opening may finish after Dispose, which then had no assets to close, so they are closed
        // here.
        if (isDisposed)
        {
            CloseAssets();
            return;
        }

        var storage = opened.Storage;
        var restoration = new RestorationInfo(storage, new AsyncResourceRequestOption(timeoutMilliseconds: null));
        var update = new AssetUpdateInfo(storage.AssetCatalog);
        DefaultCharacter.Create(
            storage, ModelType, model => Character = new Context(restoration, update, model, ModelType), Fail);
    }

    private void Fail(Exception error)
    {
        Log.Exception(error);
        CloseAssets();
        IsLoading = false;
        Failure = error.Message;
    }

    private void CloseAssets()
    {
        assets?.Dispose();
        assets = null;
    }
}
