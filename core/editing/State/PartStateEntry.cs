using Kelvo.Engine;
using Kelvo.Engine.Scenes;

namespace KelvoCore.ModelIR.Context.State;

/// <summary>A part within an avatar state, with the scene object that was built for it.</summary>
public sealed class PartStateEntry(IPartState partState)
{
    public IPartState PartState => partState;

    /// <summary>Null until a builder has built the part.</summary>
    public SceneObject? SceneObject { get => field.OrNull(); set; }
}
