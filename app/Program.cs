using System.Runtime;
using Kelvo;
using Kelvo.Desktop;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;

CommandLine command;
try
{
    command = CommandLine.Parse(args);
}
catch (FormatException fault)
{
    Tell($"{fault.Message}\n\n{CommandLine.Usage}");
    return 2;
}

if (command.WantsHelp)
{
    Console.WriteLine(CommandLine.Usage);
    if (OperatingSystem.IsWindows())
        MessageBox.Show("Kelvo", CommandLine.Usage, isError: false);

    return 0;
}

try
{
    // All devices share the settings, and through them the services.
    DesktopSettings.Current = DesktopSettings.Load(Folders.Root);
    Folders.KeepOthersOut();
    Folders.Root = command.FolderIn(Folders.Root);
    using var claim = WindowClaim.ClaimOrHandOver(Folders.Root, command.Link, patience: TimeSpan.FromSeconds(30));
    if (claim is null)
        Console.WriteLine("Kelvo is already open; its window takes over.");
    else
        RunWindow(claim);

    return 0;
}
catch (Exception failure) when (failure is WindowException or SettingsException or IOException or UnauthorizedAccessException)
{
    if (failure is IOException or UnauthorizedAccessException)
        Show(failure);
    else
        Tell(failure.Message);

    return 1;
}

// Whoever starts the program from a menu sees no terminal. There may be no data folder at all.
void Show(Exception fault)
{
    Console.Error.WriteLine(fault.Message);
    try
    {
        Device.Current = new DesktopDevice(Path.GetTempPath());
        using var host = new WindowHost("Kelvo", width: 1100, height: 800);
        Initializer.Initialize();
        Kelvo.Main.Main.Start(LocalServicesConnection.BuiltContentFolder, fault: fault);
        host.Run();
    }
    catch (Exception failure) when (failure is WindowException or IOException or UnauthorizedAccessException)
    {
        Tell(failure.Message);
    }
}

// On Linux, a start that nobody watches, as in a test, would wait for a click.
void Tell(string message)
{
    Console.Error.WriteLine(message);
    if (!OperatingSystem.IsLinux())
        MessageBox.Show("Kelvo", message);
}

void RunWindow(WindowClaim claim)
{
    // The runtime notes what it compiles; at the next start another core compiles that ahead of its first call.
    ProfileOptimization.SetProfileRoot(Folders.Cache);
    ProfileOptimization.StartProfile("start.jit");
    Device.Current = new DesktopDevice(Folders.Root);
    using var host = new WindowHost(command.DeviceName is { } name ? $"Kelvo ({name})" : "Kelvo", width: 1100, height: 800);

    // Not sooner: while the window opens, system libraries wait for the end of pipes that a child process would inherit.
    if (DesktopSettings.Current.Services is null)
        LocalServicesConnection.OpenAhead(LocalServicesConnection.BuiltContentFolder);

    IncomingLinks.Receive(command.Link ?? "");
    var mainThread = TaskScheduler.FromCurrentSynchronizationContext();
    claim.Listen((link, givenUp) => Task.Factory.StartNew(
        () => TakeOver(host, link ?? ""), givenUp, TaskCreationOptions.HideScheduler, mainThread));

    Initializer.Initialize();
    Kelvo.Main.Main.Start(LocalServicesConnection.BuiltContentFolder).Owner.AddComponent<Kelvo.Main.StartLog>();
    host.Run();
}

void TakeOver(WindowHost host, string link)
{
    // The start will then open a window of its own.
    if (FrameLoop.IsEnding)
        throw new OperationCanceledException();

    host.Raise();
    Callback.Run(link, IncomingLinks.Receive);
}
