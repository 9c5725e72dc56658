using System.Runtime.InteropServices;
using Kelvo.LocalServices;

if (args is not ["private", var contentFolder, var stateFolder, var recordsFolder])
{
    Console.Error.WriteLine("Kelvo starts this program by itself. Its arguments: CONTENT-FOLDER STATE-FOLDER");
    return 2;
}

// The terminal of the window that started the services may go while other windows still need them.
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, signal => signal.Cancel = true);
using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, signal => signal.Cancel = true);

using var state = StateFolder.TryTake(stateFolder);
if (state is null)
    return 0;

// Windows that outlived the services before these still hold a catalogue with their port in it.
using var services = ServiceHost.Start(contentFolder, recordsFolder, state.AbandonedPort);
state.Announce(services.ConnectAddress);
await services.Clients.AllGone();
return 0;
