/*
 * Starts the samples' window: it loads the settings, claims the samples' folder, opens the
 * services and runs the window until it ends. The exit code is 0 after a normal run or when no
 * claim was obtained, and 1 after one of the failures caught below.
 */
using Kelvo.Desktop;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;

try
{
    // The settings, and through them the services, are Kelvo's. All other files are the samples' own.
    DesktopSettings.Current = DesktopSettings.Load(Folders.Root);
    Folders.KeepOthersOut();
    // Moved only after the settings are loaded from the folder above; the claim, the device and
    // the list all use the new root.
    Folders.Root = Path.Combine(Folders.Root, "samples");
    using var claim = WindowClaim.ClaimOrHandOver(Folders.Root, link: null, patience: TimeSpan.FromSeconds(30));
    if (claim is null)
        return 0;

    Device.Current = new DesktopDevice(Folders.Root);
    using var host = new WindowHost("Kelvo SDK samples", width: 1100, height: 800);
    var mainThread = TaskScheduler.FromCurrentSynchronizationContext();
    // Raise touches the window, so it is sent to the main thread's scheduler wherever the listener
    // is called.
    claim.Listen((_, givenUp) => Task.Factory.StartNew(host.Raise, givenUp, TaskCreationOptions.HideScheduler, mainThread));
    var list = new SampleList();
    ServicesConnection.Open(LocalServicesConnection.BuiltContentFolder, list.Connect, list.ShowFailure);
    host.Run();
    return 0;
}
catch (Exception failure) when (failure is WindowException or SettingsException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(failure.Message);
    return 1;
}
