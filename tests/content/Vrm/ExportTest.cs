/*
 * Exports a starter character to the bytes of a VRM file on a host that each test owns. Export
 * starts the creator as a coroutine and awaits its result on that host; Dispose then judges the
 * log.
 */
using Kelvo.Engine;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Content.Tests.Vrm;

/// <summary>A host in which starter characters are exported; any warning fails the test.</summary>
public abstract class ExportTest : IDisposable
{
    protected ExportTest() => Messages.Messages.CurrentCrowdinLanguageCode = "en";

    protected TestHost Host { get; } = new();

    public void Dispose()
    {
        // Listed before the host goes, but asserted last, so the host is freed even when the check
        // fails.
        var warnings = Host.Entries.Where(entry => entry.Level >= LogLevel.Warning).ToList();
        Host.Dispose();
        GC.SuppressFinalize(this);
        Assert.Empty(warnings);
    }

    private protected byte[] Export(StarterCharacter character)
    {
        KelvoSDK.EnvironmentConfig.Use(() => "https://hub.kelvo.example");
        var model = character.Session("あかり");
        return Host.Await<byte[]>((done, fail) => FrameTasks.Start(VrmCreator.CreateVRMCoroutine(
            model, KelvoCoreShaderLibrary.Create(), "Mio", "42", done, fail)));
    }
}
