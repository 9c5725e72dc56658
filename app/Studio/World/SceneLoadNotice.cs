using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World;

/// <summary>Hands a world's controller to the receivers; on an inactive object it waits for the first activation.</summary>
public sealed class SceneLoadNotice : Component
{
    private Action? deliver;

    /// <summary>A receiver that fails is named in the log, and keeps no other from being told.</summary>
    public static void Send(SceneObject root, SceneController controller)
    {
        foreach (var component in root.GetComponentsInTree<Component>(includeInactive: true))
        {
            if (component is not ISceneLoadReceiver receiver || !component.IsAlive)
                continue;

            if (component.Owner.IsActiveInHierarchy)
                Tell();
            else
                component.Owner.AddComponent(new SceneLoadNotice { deliver = Tell });

            void Tell() => SetUp(component, () => receiver.SceneLoadCompleted(controller));
        }
    }

    /// <summary>Runs a step in the setting up of one part of a world, which is not worth the whole visit.</summary>
    public static void SetUp(Component part, Action step)
    {
        try
        {
            step();
        }
        catch (Exception fault)
        {
            Log.Error($"The world's {part.GetType().Name} at \"{part.Owner.PathFrom(null)}\" is badly set: {fault}");
        }
    }

    protected override void OnCreated()
    {
        deliver?.Invoke();
        Destroy();
    }
}
