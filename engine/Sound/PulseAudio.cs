using System.Diagnostics;
using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Kelvo.Engine.Sound;

/// <summary>
/// Asks Linux's sound server whether it answers, on a thread of its own. For one that takes connections and says nothing, SDL
/// would hold the main thread up for a minute.
/// </summary>
internal static partial class PulseAudio
{
    private const string Library = "libpulse.so.0";
    private const int NoAutoSpawn = 1;
    private const int Ready = 4;

    /// <summary>Most answers take a few milliseconds, and a sound that did not wait for them would lose its beginning.</summary>
    private const int PatienceMilliseconds = 100;

    private static Thread? question;

    /// <summary>Whether its answer is still awaited; a server that is not there is none to wait for.</summary>
    public static bool IsSilent()
    {
        // The other drivers that SDL's settings may choose don't need it. ALSA's usual device does.
        if (SDL_GetHint(SDL_HINT_AUDIO_DRIVER) is { Length: > 0 } chosen
            && !chosen.Contains("pulse", StringComparison.OrdinalIgnoreCase)
            && !chosen.Contains("alsa", StringComparison.OrdinalIgnoreCase))
            return false;

        if (question is null)
        {
            question = new Thread(Ask) { IsBackground = true };
            question.Start();
            question.Join(PatienceMilliseconds);
        }

        if (question.IsAlive)
            return true;

        question = null;
        return false;
    }

    private static void Ask()
    {
        if (!NativeLibrary.TryLoad(Library, out _))
            return;

        // A refusal that took long comes from a server out of reach, and SDL would wait for it as long.
        var clock = Stopwatch.StartNew();
        while (!Connects() && clock.ElapsedMilliseconds > PatienceMilliseconds)
            clock.Restart();
    }

    private static bool Connects()
    {
        var loop = pa_mainloop_new();
        var context = pa_context_new(pa_mainloop_get_api(loop), AppDomain.CurrentDomain.FriendlyName);
        var goesOn = pa_context_connect(context, 0, NoAutoSpawn, 0) >= 0;
        while (goesOn && pa_context_get_state(context) < Ready)
            goesOn = pa_mainloop_iterate(loop, 1, 0) >= 0;

        var isReady = pa_context_get_state(context) == Ready;
        pa_context_disconnect(context);
        pa_context_unref(context);
        pa_mainloop_free(loop);
        return isReady;
    }

    [LibraryImport(Library)]
    private static partial nint pa_mainloop_new();

    [LibraryImport(Library)]
    private static partial nint pa_mainloop_get_api(nint loop);

    [LibraryImport(Library)]
    private static partial int pa_mainloop_iterate(nint loop, int waits, nint result);

    [LibraryImport(Library)]
    private static partial void pa_mainloop_free(nint loop);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint pa_context_new(nint api, string name);

    [LibraryImport(Library)]
    private static partial int pa_context_connect(nint context, nint server, int flags, nint spawning);

    [LibraryImport(Library)]
    private static partial int pa_context_get_state(nint context);

    [LibraryImport(Library)]
    private static partial void pa_context_disconnect(nint context);

    [LibraryImport(Library)]
    private static partial void pa_context_unref(nint context);
}
