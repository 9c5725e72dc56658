using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Files;

/// <summary>
/// Keeps what its owner has let go of for as long as anything in a scene uses it, so that releasing an asset never breaks
/// a living copy. A use is a field of a component that holds the asset itself, or a list or another asset that does.
/// </summary>
public static class UnusedAssets
{
    private static readonly List<(EngineObject[] Members, Action? OnFreed)> Released = [];
    private static readonly ConcurrentDictionary<Type, FieldInfo[]> Fields = new();

    static UnusedAssets() => FrameLoop.Ended.AddListener(Released.Clear);

    /// <summary>Destroys, in the next frame, everything released that nothing uses any more.</summary>
    public static void Unload(Action? onComplete = null) => MainThread.Post(() =>
    {
        Sweep();

        // An ending host runs posted work once more, when the scene that asked for this is already gone.
        if (!FrameLoop.IsEnding)
            onComplete?.Invoke();
    });

    /// <summary>Hands over objects that stay or go together.</summary>
    internal static void Release(EngineObject[] members, Action? onFreed = null) => Released.Add((members, onFreed));

    private static void Sweep()
    {
        var used = new HashSet<object>(ReferenceEqualityComparer.Instance);
        var pending = new Stack<object>(Scene.All.SelectMany(scene => scene.Roots).Where(root => !Templates.IsShelf(root)));
        while (pending.TryPop(out var holder))
        {
            if (!used.Add(holder))
                continue;

            foreach (var held in HeldBy(holder))
                pending.Push(held);
        }

        foreach (var group in Released.FindAll(group => !group.Members.Any(used.Contains)))
        {
            Released.Remove(group);
            foreach (var member in group.Members)
                Callback.Run(member.DestroyNow);

            if (group.OnFreed is { } onFreed)
                Callback.Run(onFreed);
        }
    }

    private static IEnumerable<object> HeldBy(object holder) => holder switch
    {
        EngineObject { IsAlive: false } or SceneTransform or GpuMesh or GpuTexture => [],
        SceneObject member => member.Children.Concat<object>(member.Components),
        RenderMaterial material => material.Textures.Values.Select(slot => slot.Texture).OfType<object>(),
        EngineObject => ValuesOf(holder),
        IDictionary map => map.Values.OfType<object>(),
        IList list => StoredTypes.ElementOf(list.GetType()) is { IsValueType: true } ? [] : list.OfType<object>(),
        _ => Settings.Of(holder.GetType()).Count > 0 ? ValuesOf(holder) : [],
    };

    private static IEnumerable<object> ValuesOf(object holder) =>
        FieldsOf(holder.GetType()).Select(member => member.GetValue(holder)).OfType<object>();

    private static FieldInfo[] FieldsOf(Type type) => Fields.GetOrAdd(type, static type =>
    [
        .. type.BaseType is { } baseType ? FieldsOf(baseType) : [],
        .. type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
            .Where(member => !member.FieldType.IsValueType),
    ]);
}
