/*
 * Gathers pairs of colliders in one set during a step and compares it with the set of the step
 * before, so that handlers hear only of changes. Touch and FindOverlaps fill the set; Report has
 * to follow them, because it tells the differences and then swaps the sets. A touch is told only
 * when it begins, an overlap also when it ends.
 */
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Physics;

/// <summary>Keeps the pairs of colliders that overlap or touch, and tells their handlers what a step has changed.</summary>
internal static class Contacts
{
    private static readonly List<Solid> Near = [];
    private static readonly List<Component> Handlers = [];

    private static HashSet<Pair> before = [];
    private static HashSet<Pair> now = [];

    public static void Touch(Collider mover, Collider obstacle) => Add(new Pair(mover, obstacle, IsOverlap: false));

    /// <summary>Only bodies search, so what stands still costs nothing.</summary>
    public static void FindOverlaps(RigidBody body)
    {
        foreach (var collider in body.Colliders)
        {
            foreach (var solid in collider.Solids)
            {
                foreach (var other in SolidTree.Find(solid.Bounds, Layers.Everything, withTriggers: true, Near))
                {
                    // The tree is searched by bounding box alone, so the exact shapes are compared
                    // last, after the cheaper tests.
                    if ((collider.IsTrigger || other.Collider.IsTrigger) && !body.Colliders.Contains(other.Collider)
                        && solid.Shape.Overlaps(other.Shape))
                        Add(new Pair(collider, other.Collider, IsOverlap: true));
                }
            }
        }
    }

    /// <summary>Ends a step: exits first, then entries.</summary>
    public static void Report()
    {
        foreach (var pair in before)
        {
            if (pair.IsOverlap && !Holds(now, pair))
                Tell<ITriggerHandler>(pair, static call => call.Handler.OnTriggerExit(call.Other));
        }

        foreach (var pair in now)
        {
            if (Holds(before, pair))
                continue;

            if (pair.IsOverlap)
                Tell<ITriggerHandler>(pair, static call => call.Handler.OnTriggerEnter(call.Other));
            else
                Tell<ICollisionHandler>(pair, static call => call.Handler.OnCollisionEnter(call.Other));
        }

        (before, now) = (now, before);
        // After the swap this holds the older pairs, which must go before the next step collects
        // its own.
        now.Clear();
    }

    public static void Clear()
    {
        before.Clear();
        now.Clear();
    }

    private static void Add(Pair pair)
    {
        if (!Holds(now, pair))
            now.Add(pair);
    }

    /// <summary>
    /// Two bodies can find each other, as (A, B) and (B, A); both orders count as one pair, so
    /// neither side is told twice. A touch and an overlap of the same colliders stay separate.
    /// </summary>
    private static bool Holds(HashSet<Pair> pairs, Pair pair) =>
        pairs.Contains(pair) || pairs.Contains(pair with { First = pair.Second, Second = pair.First });

    private static void Tell<T>(Pair pair, Action<(T Handler, Collider Other)> call)
    {
        Tell(pair.First, pair.Second, call);
        Tell(pair.Second, pair.First, call);
    }

    private static void Tell<T>(Collider own, Collider other, Action<(T Handler, Collider Other)> call)
    {
        // A handler may add and remove components.
        Handlers.AddRange(own.Owner.Components);
        // A body on the collider's own object is already covered by the line above; adding it
        // again would call its handlers twice.
        if (own.Body is { } body && body.Owner != own.Owner)
            Handlers.AddRange(body.Owner.Components);

        foreach (var component in Handlers)
        {
            // Checked just before each call, so a component that an earlier handler disabled is
            // passed over.
            if (component is T handler && component.IsActiveAndEnabled)
                Callback.Run((handler, other), call);
        }

        Handlers.Clear();
    }

    private readonly record struct Pair(Collider First, Collider Second, bool IsOverlap);
}
