namespace Kelvo.Main;

/// <summary>What the back-end says of this version of the program, and of the features that are in maintenance.</summary>
public readonly struct BackendTitleData
{
    public readonly bool updateRequired;
    public readonly bool isInMultiplayMaintenance;
    public readonly bool isInShareMaintenance;

    /// <param name="maintenance">Names of features between commas, without blanks.</param>
    public BackendTitleData(bool updateRequired, string? maintenance)
    {
        var features = maintenance?.Split(',') ?? [];
        this.updateRequired = updateRequired;
        isInMultiplayMaintenance = features.Contains("MultiPlay");
        isInShareMaintenance = features.Contains("Share");
    }
}
