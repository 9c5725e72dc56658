namespace Kelvo;

/// <summary>What a studio link asks for: a model of the sharing service on a stage.</summary>
public sealed class StudioLaunchRequest(string characterModelId, string stageType)
{
    public readonly string characterModelId = characterModelId;
    public readonly string stageType = stageType;
}
