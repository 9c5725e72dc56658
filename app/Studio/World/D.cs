namespace Kelvo.Studio.World;

/// <summary>Writes the worlds' lines into the log.</summary>
public static class D
{
    public static void L(string msg, string context) => Log.Information($"[{context}]: {msg}");
}
