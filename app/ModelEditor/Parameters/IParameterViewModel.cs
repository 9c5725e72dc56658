namespace Kelvo.Main.ModelEditor.Configuration;

/// <summary>A slider of the editor.</summary>
public interface IParameterViewModel
{
    /// <summary>Reads the document again, and announces the value if it has changed. It never writes.</summary>
    void UpdateValue();
}
