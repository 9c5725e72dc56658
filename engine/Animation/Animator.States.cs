using System.IO.Hashing;
using System.Text;

namespace Kelvo.Engine.Animation;

// Layers and states. A state is named alone or by its full path, "Base.Idle"; without a layer, the first that has it
// is meant. A state or layer that is not there plays nothing and is no error.
public sealed partial class Animator
{
    public int LayerCount => layers.Length;

    /// <summary>A number for a state's full path that is the same on every machine.</summary>
    public static int HashOf(string fullPath) => (int)Crc32.HashToUInt32(Encoding.UTF8.GetBytes(fullPath));

    public bool HasState(string state, int? layer = null) => Find(state, layer) is not null;

    public float GetLayerWeight(int layer) => layers.ElementAtOrDefault(layer)?.Weight ?? 0;

    /// <summary>Layer 0 keeps the weight it is given, but always counts in full.</summary>
    public void SetLayerWeight(int layer, float weight)
    {
        if (layers.ElementAtOrDefault(layer) is { } player && player.Weight != weight)
        {
            player.Weight = weight;
            IsAsleep = false;
        }
    }

    public PlayingState GetState(int layer = 0) =>
        layers.ElementAtOrDefault(layer)?.Current ?? new PlayingState(layer, "", 0, 0, 0);

    /// <summary>Cuts to a state, also when it is playing already.</summary>
    public void Play(string state, int? layer = null, float normalizedTime = 0)
    {
        if (Find(state, layer) is var (player, found))
            Enter(player, found, normalizedTime, 0);
    }

    /// <summary>Cuts to the state that a <see cref="PlayingState.FullPathHash"/> stands for.</summary>
    public void Play(int fullPathHash, int? layer = null, float normalizedTime = 0)
    {
        var states = layers.SelectMany(player => player.Layer.States);
        if (states.FirstOrDefault(state => state.FullPathHash == fullPathHash) is { } found)
            Play(found.FullPath, layer, normalizedTime);
    }

    public void CrossFade(string state, float seconds, int? layer = null, float startSeconds = 0)
    {
        if (Find(state, layer) is var (player, found))
            Enter(player, found, startSeconds / found.LengthFor(parameters), seconds);
    }

    private (LayerPlayer, ControllerState)? Find(string state, int? layer)
    {
        for (var i = 0; i < layers.Length; i++)
        {
            if ((layer ?? i) == i && layers[i].Layer.Find(state) is { } found)
                return (layers[i], found);
        }

        return null;
    }

    private void Enter(LayerPlayer player, ControllerState state, float progress, float fadeSeconds)
    {
        player.Enter(state, progress, fadeSeconds);
        Wake();
    }
}
