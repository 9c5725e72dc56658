/*
 * Puts the context in brackets before each message; A logs at the same level as L, set apart by
 * yellow markup.
 */
namespace Kelvo.Studio.World;

/// <summary>Writes the worlds' lines into the log.</summary>
public static class D
{
    public static void L(string msg, string context) => Log.Information($"[{context}]: {msg}");

    public static void A(string msg, string context) => Log.Information($"<color=yellow>[{context}]: {msg}</color>");

    public static void E(string msg, string context) => Log.Error($"<Color=red>[{context}]: {msg}</color>");
}
