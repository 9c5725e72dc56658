using System.Collections;
using System.ComponentModel.DataAnnotations;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World;

/// <summary>Tells a world's maker of the settings that are marked as required and were left empty.</summary>
internal static class RequiredSettings
{
    public static void Report(Component component)
    {
        foreach (var setting in Settings.Of(component.GetType()))
        {
            if (setting.IsDefined(typeof(RequiredAttribute), inherit: false)
                && setting.GetValue(component) is null or "" or ICollection { Count: 0 })
                Log.Error($"The {component.GetType().Name} of \"{component.Name}\" has no {setting.Name}.");
        }
    }
}
