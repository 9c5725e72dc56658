/*
 * Pools render textures by exact size and format. Take lends a free match or makes one; GiveBack
 * and GiveAllBack only end loans, and the textures live on until DestroyIdle or DestroyAll. Each
 * entry notes the frame of its last loan, from which its idle time is counted.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.PostProcessing;

/// <summary>Lends out textures for one drawing and keeps them for the next, so that a steady frame makes none.</summary>
internal sealed class TemporaryTextures
{
    /// <summary>A photo's large textures go soon after it; those of the live view outlast it.</summary>
    private const int IdleFrames = 30;

    private readonly List<Entry> entries = [];

    public RenderTexture Take(int width, int height, RenderTextureFormat format)
    {
        var entry = Find(width, height, format);
        if (entry is null)
            entries.Add(entry = new Entry(new RenderTexture(width, height) { Format = format, Name = "Effect" }));

        // A reused texture comes as its last borrower left it; its contents are not cleared here.
        entry.IsLent = true;
        entry.LastFrame = Time.Frame;
        return entry.Texture;
    }

    public void GiveBack(RenderTexture texture)
    {
        // Only the matching entry loses its flag; a texture that is not from this pool changes
        // nothing.
        foreach (var entry in entries)
            entry.IsLent &= entry.Texture != texture;
    }

    public void GiveAllBack() => entries.ForEach(static entry => entry.IsLent = false);

    /// <summary>
    /// Counts from the last Take, not from the return: a texture taken in frame 100 stays through
    /// frame 130 and goes from 131 on.
    /// </summary>
    public void DestroyIdle() => Destroy(static entry => Time.Frame - entry.LastFrame > IdleFrames);

    public void DestroyAll() => Destroy(static _ => true);

    private Entry? Find(int width, int height, RenderTextureFormat format)
    {
        foreach (var entry in entries)
        {
            if (!entry.IsLent && (entry.Texture.Width, entry.Texture.Height, entry.Texture.Format) == (width, height, format))
                return entry;
        }

        return null;
    }

    /// <summary>
    /// The test runs twice for each entry and must answer alike both times, or a destroyed texture
    /// would stay in the list.
    /// </summary>
    private void Destroy(Predicate<Entry> isUnwanted)
    {
        foreach (var entry in entries)
        {
            if (isUnwanted(entry))
                entry.Texture.DestroyNow();
        }

        entries.RemoveAll(isUnwanted);
    }

    private sealed class Entry(RenderTexture texture)
    {
        public RenderTexture Texture => texture;

        public bool IsLent { get; set; }

        public long LastFrame { get; set; }
    }
}
