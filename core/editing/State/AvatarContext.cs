using KelvoCore.ModelIR.Builder;
using KelvoCore.ModelIR.Context.State;

namespace KelvoCore.ModelIR.Context;

/// <summary>Pairs the current avatar state with the builder that shows it, and owns both.</summary>
public sealed class AvatarContext(IAvatarBuilder builder) : IDisposable
{
    /// <summary>
    /// Whoever replaces it disposes the old state, but only after the next build: until then its textures are shown.
    /// </summary>
    public AvatarState? State { get; set; }

    public void Build(bool needsUpdateAvatar)
    {
        var state = State ?? throw new InvalidOperationException("There is no avatar state to build.");
        builder.Build(state, blendShapeState: null, needsUpdateAvatar);
    }

    public void Dispose()
    {
        State?.Dispose();
        builder.Dispose();
    }
}
