namespace Kelvo.Engine.Animation;

/// <summary>One state machine of an <see cref="AnimatorController"/>.</summary>
internal sealed class ControllerLayer
{
    /// <summary>Whether it plays each of the controller's channels; null if it plays all.</summary>
    private readonly bool[]? plays;

    public ControllerLayer(AnimatorController controller, LayerFile file, Motion[] motions)
    {
        if (file.States.Length == 0 || file.States.DistinctBy(state => state.Name).Count() < file.States.Length)
            throw new InvalidDataException($"The layer \"{file.Name}\" needs at least one state, and no two of one name.");

        Weight = file.Weight;
        if (file.Only?.Select(Channel.Parse).ToList() is { } only)
            plays = Array.ConvertAll(controller.Channels, only.Contains);

        States = [.. file.States.Select((state, index) => new ControllerState(controller, file, state, motions[index]))];
    }

    public float Weight { get; }

    public ControllerState[] States { get; }

    public bool Plays(int slot) => plays?[slot] ?? true;

    /// <summary>The state of that name, or of that full path such as "Base.Idle".</summary>
    public ControllerState? Find(string name)
    {
        foreach (var state in States)
        {
            if (state.Name == name || state.FullPath == name)
                return state;
        }

        return null;
    }
}
