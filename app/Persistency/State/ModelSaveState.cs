namespace Kelvo.Persistency.State;

/// <summary>Whether a model has a file of its own yet. The numbers are stored.</summary>
public enum ModelSaveState
{
    /// <summary>The model of a character that is still being made.</summary>
    NewCharacter = 0,

    /// <summary>A further model of a saved character.</summary>
    NewModel = 1,

    Existing = 2,
}
