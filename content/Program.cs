/*
 * Packs the starter content of an art folder into an output folder and answers with an exit code:
 * 0 when it is built or already up to date, 1 when art or files fail, 2 for wrong arguments.
 */
using System.Diagnostics;
using Kelvo.Content;

if (args is not [var artFolder, var outputFolder])
{
    Console.Error.WriteLine("Usage: Kelvo.Content ART_FOLDER OUTPUT_FOLDER");
    return 2;
}

try
{
    var build = new ContentBuild(artFolder, outputFolder);
    if (build.IsUpToDate)
        return 0;

    Console.WriteLine("Packing the starter content ...");
    var clock = Stopwatch.StartNew();
    build.Run();
    Console.WriteLine($"Packed in {clock.Elapsed.TotalSeconds:0.0} s.");
    return 0;
}
catch (Exception error) when (error is InvalidDataException or IOException)
{
    Console.Error.WriteLine($"The starter content cannot be built. {error.Message}");
    return 1;
}
