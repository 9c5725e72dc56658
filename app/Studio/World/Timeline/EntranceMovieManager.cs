using Kelvo.Engine.Scenes;
using Kelvo.Engine.Timelines;

namespace Kelvo.Studio.World.TimeLine;

/// <summary>
/// Gives a world's entrance movie the live cameras, and lets its markers take the controls away and give them back. It lies on
/// the object of the world's setting, which the director must name as its marker receiver.
/// </summary>
public sealed class EntranceMovieManager : Component, IMarkerReceiver
{
    public const string CameraTrackName = "Virtual Camera Track";

    /// <summary>The clip of the camera track that shows the view from behind the player.</summary>
    public const string PlayerClipName = "VirtualCamera";

    private SceneController? sceneController;

    [Setting]
    public TimelineDirector? TargetDirector { get => field.OrNull(); set; }

    /// <exception cref="InvalidOperationException">The timeline lacks the track or the clip.</exception>
    public void Initialize(SceneController sceneController, SceneObject mainCamera, SceneObject thirdPersonCamera)
    {
        if (TargetDirector is not { } director)
        {
            Log.Exception(new InvalidOperationException("_targetDirector is null"));
            return;
        }

        this.sceneController = sceneController;
        var track = director.Tracks.Find(track => track.Name == CameraTrackName)
            ?? throw new InvalidOperationException($"The timeline of \"{director.Name}\" has no track \"{CameraTrackName}\".");
        track.Binding = mainCamera;
        var clip = track.Clips.Find(clip => clip.Name == PlayerClipName)
            ?? throw new InvalidOperationException($"The timeline of \"{director.Name}\" has no clip \"{PlayerClipName}\".");
        clip.Target = thirdPersonCamera;
    }

    public void OnMarker(TimelineDirector director, TimelineMarker marker)
    {
        if (marker is EntranceMovieMarker entrance)
            sceneController?.SetInteractable(entrance.isInteractable);
        else
            Log.Exception(new InvalidOperationException("marker is null"));
    }
}

/// <summary>A moment of the entrance movie from which on the user has the controls, or has not.</summary>
public sealed class EntranceMovieMarker : TimelineMarker
{
    [Setting]
    public bool isInteractable { get; set; }
}
