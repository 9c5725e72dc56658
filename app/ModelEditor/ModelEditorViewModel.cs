namespace Kelvo.Main.ModelEditor;

/// <summary>What the editor's screens bind to.</summary>
public sealed class ModelEditorViewModel(Resources resources) : ViewModel(resources)
{
    public void ClearVrm() => throw new NotImplementedException();
}
