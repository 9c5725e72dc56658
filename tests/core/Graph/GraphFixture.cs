/*
 * Gives graph tests a host, a character and a live graph built on both; a test calls Update and
 * then reads the resulting state through the shortcuts.
 */
using Kelvo.Engine;
using Kelvo.Engine.Hosting;
using KelvoCore.ModelIR.Context.State;

namespace KelvoCore.Tests.Graphs;

/// <summary>The small character with a graph that follows it.</summary>
public abstract class GraphFixture : IDisposable
{
    /// <summary>
    /// Property initialisers run before this body, so Host and Character exist here.
    /// </summary>
    private protected GraphFixture() => Live = new LiveGraph(Host, Character.Info);

    private protected TestHost Host { get; } = new();
    private protected SmallCharacter Character { get; } = new();
    private protected LiveGraph Live { get; }

    /// <summary>
    /// Read afresh at each access, so Parts[0] follows the last update.
    /// </summary>
    private protected IPartState[] Parts => [.. Live.State.GetPartEntries().Select(entry => entry.PartState)];
    private protected IPartState Body => Parts[0];
    private protected IMaterialState Skin => Body.GetMaterialStates()[0];
    private protected Color32 SkinPixel => Skin.GetTextureParameters()["Main"].GetTexture()!.ReadBack()[0, 0];

    public void Dispose()
    {
        Live.Dispose();
        Host.Dispose();
        GC.SuppressFinalize(this);
    }

    private protected AvatarState Update() => Live.Update(Character.Model);
}
