using System.Diagnostics;
using System.IO.Pipes;
using System.Text.Json;
using Kelvo.Engine.Hosting;
using Kelvo.Tests;

/// <summary>
/// .NET runs this inside the program, before the program's own Main, because <see cref="ProgramWindow"/> names this assembly
/// in DOTNET_STARTUP_HOOKS. It tells the test what the window shows, so the program itself needs no way in for tests.
/// </summary>
internal static class StartupHook
{
    public const string PipeVariable = "KELVO_TEST_PIPE";

    public static void Initialize()
    {
        // The services are the program's child, and would run this too.
        Environment.SetEnvironmentVariable("DOTNET_STARTUP_HOOKS", null);
        new Thread(AnswerTest) { IsBackground = true }.Start();
    }

    private static void AnswerTest()
    {
        using var pipe = new NamedPipeClientStream(Environment.GetEnvironmentVariable(PipeVariable)!);
        pipe.Connect();
        using var reader = new StreamReader(pipe);
        using var writer = new StreamWriter(pipe) { AutoFlush = true };
        while (reader.ReadLine() is { } line)
        {
            var request = JsonSerializer.Deserialize<ScreenRequest>(line)!;
            ScreenReport? report = null;
            SpinWait.SpinUntil(() => MainThread.Context is not null);
            MainThread.Send(() => report = ScreenReader.Answer(request));

            // The program has ended in between.
            if (report is null)
                return;

            if (request.Hangs)
                Hang();

            writer.WriteLine(JsonSerializer.Serialize(report, ScreenReport.Json));
        }

        // The test is gone, and the program must not outlive it.
        Process.GetCurrentProcess().Kill();
    }

    /// <summary>Returns once the main thread hangs, since a program that is told to end before that ends in order.</summary>
    private static void Hang()
    {
        using var hangs = new ManualResetEventSlim();
        MainThread.Post(() =>
        {
            hangs.Set();
            Thread.Sleep(Timeout.Infinite);
        });
        hangs.Wait();
    }
}
