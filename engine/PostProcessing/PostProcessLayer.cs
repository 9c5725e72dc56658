using Kelvo.Engine.Drawing;
using Kelvo.Engine.Drawing.Gl;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.PostProcessing;

/// <summary>
/// Runs the effects of the volumes over what the camera on its object draws. While no effect is on, it costs nothing.
/// </summary>
public sealed class PostProcessLayer : Component
{
    private readonly List<PostProcessVolume> volumes = [];
    private readonly List<EffectSlot> slots = [];
    private readonly EffectContext context = new();

    /// <summary>The layers whose volumes count.</summary>
    [Setting(IsLayerMask = true)]
    public uint VolumeLayers { get; set; } = Layers.Mask(PostProcessVolume.LayerName);

    /// <summary>Raised for each pass or step that an effect asks for, while its sheet has the values for it.</summary>
    public Signal<EffectPass> OnPass => context.OnPass;

    /// <summary>Draws the camera's picture with its effects. False, with nothing drawn, when there are none.</summary>
    internal bool TryDraw(Camera camera, RenderTexture target, int samples)
    {
        context.Temporaries.DestroyIdle();
        if (!IsActiveAndEnabled || camera.PixelRect is not { Width: >= 1, Height: >= 1 })
            return false;

        var photoAspect = BlendVolumes();
        foreach (var slot in slots)
        {
            if (!slot.IsOn)
                slot.ResetHistory();
        }

        if (!slots.Exists(static slot => slot.IsOn))
            return false;

        // Effects compare a pixel's depth with its neighbours', which must lie equally far off.
        var needsDepth = slots.Exists(static slot => slot.IsOn && slot.Renderer.NeedsDepth);
        context.Begin(camera, target, needsDepth ? Sampling.Even(samples) : samples, photoAspect, needsDepth);
        foreach (var slot in slots)
        {
            if (slot.IsOn)
                slot.Renderer.Render(context);
        }

        context.End(target);
        return true;
    }

    protected override void OnDisabled()
    {
        slots.ForEach(slot => slot.Release());
        slots.Clear();
        context.Release();
    }

    /// <summary>Gives each slot its values, and returns the photo's aspect.</summary>
    private float BlendVolumes()
    {
        foreach (var slot in slots)
            slot.Reset();

        var photoAspect = 0f;
        foreach (var volume in VolumesByPriority())
        {
            var effects = volume.Profile.Effects;
            for (var i = 0; i < effects.Count; i++)
                SlotOf(effects[i].GetType()).Blend(effects[i]);

            if (volume.PhotoAspect > 0)
                photoAspect = volume.PhotoAspect;
        }

        return photoAspect;
    }

    private List<PostProcessVolume> VolumesByPriority()
    {
        volumes.Clear();
        foreach (var volume in PostProcessVolume.Running)
        {
            if (volume.Weight <= 0 || (VolumeLayers >> volume.Owner.Layer & 1) == 0)
                continue;

            var place = volumes.Count;
            while (place > 0 && volumes[place - 1].Priority > volume.Priority)
                place--;

            volumes.Insert(place, volume);
        }

        return volumes;
    }

    private EffectSlot SlotOf(Type kind)
    {
        foreach (var slot in slots)
        {
            if (slot.Kind == kind)
                return slot;
        }

        var added = new EffectSlot(kind);
        slots.Add(added);
        slots.Sort(static (a, b) => a.Turn.CompareTo(b.Turn));
        return added;
    }
}
