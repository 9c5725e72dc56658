/*
 * Ties an OpenGL name to the call that deletes it. Dispose, or the finalizer when the owner
 * forgot, only puts the pair in a shared queue, because OpenGL calls need a thread on which the
 * context is current. DeleteUnwanted empties that queue and must run on such a thread.
 */
using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>Owns one OpenGL name. Disposed or merely forgotten, on any thread, it is deleted before the next drawing.</summary>
internal sealed class GlObject(uint name, Action<GL, uint> delete) : IDisposable
{
    private static readonly ConcurrentQueue<(uint Name, Action<GL, uint> Delete)> Unwanted = new();

    ~GlObject() => Dispose();

    public uint Name { get; private set; } = name;

    /// <summary>For the measures, which hold a steady frame to none.</summary>
    public static long TexturesMade { get; private set; }

    public static GlObject Buffer(GL gl) => new(gl.GenBuffer(), static (gl, name) => gl.DeleteBuffer(name));

    public static GlObject Texture(GL gl)
    {
        TexturesMade++;
        return new(gl.GenTexture(), static (gl, name) => gl.DeleteTexture(name));
    }

    public static GlObject VertexArray(GL gl) => new(gl.GenVertexArray(), static (gl, name) => gl.DeleteVertexArray(name));

    public static GlObject Framebuffer(GL gl) => new(gl.GenFramebuffer(), static (gl, name) => gl.DeleteFramebuffer(name));

    public static GlObject Renderbuffer(GL gl) => new(gl.GenRenderbuffer(), static (gl, name) => gl.DeleteRenderbuffer(name));

    public static void DeleteUnwanted(GL gl)
    {
        while (Unwanted.TryDequeue(out var unwanted))
            unwanted.Delete(gl, unwanted.Name);
    }

    public void Dispose()
    {
        // Zero marks a name already handed over, so a second Dispose queues nothing; otherwise a
        // number that OpenGL had since given to a new object could be deleted.
        if (Name != 0)
            Unwanted.Enqueue((Name, delete));

        Name = 0;
        GC.SuppressFinalize(this);
    }
}
