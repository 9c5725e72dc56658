/*
 * Finds the methods marked with MeasureAttribute by reflection, keeps those whose names begin with
 * an argument, and runs them in ordinal order of name. The exit code is 1 if one of them is over
 * its limit, 2 if no name matches and 0 otherwise.
 */
using System.Reflection;
using Kelvo.Bench;

if (FreshProcess.TryCall(args))
    return 0;

// Runs every measure, or those whose names begin with one of the arguments.
var measures = typeof(MeasureAttribute).Assembly.GetTypes()
    .SelectMany(type => type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
    .Select(method => (method.GetCustomAttribute<MeasureAttribute>()?.Name, Method: method))
    .Where(measure => measure.Name is not null)
    .OrderBy(measure => measure.Name, StringComparer.Ordinal)
    .ToList();
var chosen = measures.FindAll(
    measure => args.Length == 0 || args.Any(name => measure.Name!.StartsWith(name, StringComparison.Ordinal)));
if (chosen.Count == 0)
{
    Console.Error.WriteLine($"No such measure. There are: {string.Join(", ", measures.Select(measure => measure.Name))}");
    return 2;
}

var isAnyOver = false;
foreach (var (name, method) in chosen)
{
    // A measure chosen alone runs right here even if it needs a fresh process, since no other has
    // run before it.
    if (chosen.Count > 1 && method.GetCustomAttribute<MeasureAttribute>()!.NeedsFreshProcess)
    {
        isAnyOver |= !FreshProcess.Succeeds(name!);
        continue;
    }

    var report = new Report(name!);
    method.CreateDelegate<Action<Report>>()(report);
    isAnyOver |= report.IsOver;
}

return isAnyOver ? 1 : 0;
