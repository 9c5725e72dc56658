namespace Kelvo.Engine.Scenes;

/// <summary>A component that takes part in every physics step.</summary>
public interface IPhysicsUpdate
{
    void PhysicsUpdate();
}

/// <summary>A component that is called once a frame, before tasks and animators.</summary>
public interface IUpdate
{
    void Update();
}

/// <summary>A component that poses skeletons or interface elements, after the stepped tasks.</summary>
public interface IPoseUpdate
{
    void PoseUpdate();
}

/// <summary>A component that follows the finished pose, as spring bones do.</summary>
public interface IFollowUpdate
{
    void FollowUpdate();
}

/// <summary>A component that is called once a frame, after everything has moved.</summary>
public interface ILateUpdate
{
    void LateUpdate();
}

/// <summary>Knows which running components take part in which phase of the frame.</summary>
internal static class Phases
{
    private static readonly Queue<Component> Unstarted = new();

    public static Phase<IPhysicsUpdate> Physics { get; } = new(static member => member.PhysicsUpdate());
    public static Phase<IUpdate> Update { get; } = new(static member => member.Update());
    public static Phase<IPoseUpdate> Pose { get; } = new(static member => member.PoseUpdate());
    public static Phase<IFollowUpdate> Follow { get; } = new(static member => member.FollowUpdate());
    public static Phase<ILateUpdate> Late { get; } = new(static member => member.LateUpdate());

    /// <summary>How many components are called in a frame, each counted once for every phase that it takes part in.</summary>
    public static int MemberCount => Physics.Count + Update.Count + Pose.Count + Follow.Count + Late.Count;

    public static void Join(Component component)
    {
        if (!component.HasStarted)
            Unstarted.Enqueue(component);

        SetMember(component, true);
    }

    public static void Leave(Component component) => SetMember(component, false);

    public static void Clear() => Unstarted.Clear();

    private static void SetMember(Component component, bool isMember)
    {
        Physics.SetMember(component, isMember);
        Update.SetMember(component, isMember);
        Pose.SetMember(component, isMember);
        Follow.SetMember(component, isMember);
        Late.SetMember(component, isMember);
    }

    /// <summary>Calls its members in the order in which they were enabled.</summary>
    internal sealed class Phase<T>(Action<T> call) where T : class
    {
        private readonly LiveList<T> members = new();

        public int Count => members.Count;

        public void SetMember(Component component, bool isMember)
        {
            if (component is not T member)
                return;

            if (isMember)
                members.Add(member);
            else
                members.Remove(member);
        }

        public void Run()
        {
            while (Unstarted.TryDequeue(out var component))
                component.StartOnce();

            members.ForEach(call);
        }
    }
}
