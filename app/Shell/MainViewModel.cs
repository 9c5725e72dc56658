namespace Kelvo.Main;

/// <summary>The root view model, and the binding context of the whole view tree.</summary>
public sealed partial class MainViewModel(Resources resources) : ViewModel(resources)
{
    /// <summary>The root view's export element, which puts itself here; null until the root view is bound.</summary>
    public VrmCreatorNode? VrmCreator { get; set; }
}
