using System.Runtime.InteropServices;
using Kelvo.Engine.Drawing;
using Silk.NET.OpenGL;

namespace Kelvo.Bench.Drawing;

/// <summary>
/// Replaces OpenGL by a table that only counts calls, until it is disposed. Everything must have been drawn once.
/// </summary>
internal sealed unsafe class CountingGl : IDisposable
{
    private readonly GL real = Gpu.Api;

    public CountingGl() => Gpu.Api = GL.GetApi(static _ => (nint)(delegate* unmanaged<void>)&Count);

    public static long Calls { get; private set; }

    public void Dispose() => Gpu.Api = real;

    [UnmanagedCallersOnly]
    private static void Count() => Calls++;
}
