namespace Kelvo.Main.Studio.Stage;

/// <summary>A stage that has been entered.</summary>
public abstract class StageModel
{
    /// <summary>Places a model of the sharing service.</summary>
    public abstract void LoadHubCharacterModel(string modelId);
}

/// <summary>The stage that shows the camera's picture.</summary>
public abstract class ARModel : StageModel;
