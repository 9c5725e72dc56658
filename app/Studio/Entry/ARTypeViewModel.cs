namespace Kelvo.Main.Studio.StageType.ARType;

/// <summary>The stage that puts characters into the camera's picture.</summary>
public abstract class ARTypeViewModel(Resources resources) : StageTypeViewModel(resources)
{
    public const string Id = "ar";

    public sealed override string Identifier => Id;
}
