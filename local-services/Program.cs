using System.Runtime;
using System.Runtime.InteropServices;
using Kelvo.LocalServices;
using Microsoft.Data.Sqlite;

try
{
    switch (args)
    {
        case ["private", var content, var state, var records]:
            await RunPrivate(content, state, records);
            return 0;
        case ["shared", var content, .. var settings]:
            await ServiceHost.Serve(content, settings);
            return 0;
        default:
            Console.Error.WriteLine("Kelvo starts private services by itself. To share services, run ./serve.");
            return 2;
    }
}
catch (Exception error) when (error is IOException or UnauthorizedAccessException or InvalidOperationException
    or InvalidDataException or FormatException or SqliteException or System.Net.Sockets.SocketException)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}

static async Task RunPrivate(string contentFolder, string stateFolder, string recordsFolder)
{
    // The terminal of the window that started the services may go while other windows still need them.
    using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, signal => signal.Cancel = true);
    using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, signal => signal.Cancel = true);

    using var state = StateFolder.TryTake(stateFolder);
    if (state is null)
        return;

    // The runtime notes what it compiles; at the next start another core compiles that ahead of its first call.
    ProfileOptimization.SetProfileRoot(stateFolder);
    ProfileOptimization.StartProfile("start.jit");

    // Windows that outlived the services before these still hold a catalogue with their port in it.
    var options = new ServiceOptions(contentFolder, recordsFolder) { Port = state.AbandonedPort, OnError = state.Log };
    using var services = ServiceHost.Start(options.With(new ConfigurationBuilder().AddEnvironmentVariables("KELVO_").Build()));
    state.Announce(services.ConnectAddress);
    services.WarmUp();
    await services.Clients.AllGone();

    // This writes the notes now, while the folder is still ours.
    ProfileOptimization.StartProfile(null);
}
