/*
 * Times 11 walkers in the whole town against the same walk in a town reduced to what lies near
 * their starts. Town builds both versions from the same mesh and the same list of places,
 * differing only in the filter. Walk makes one of them active, puts the walkers back and times
 * WalkInCircles. The allocation is counted last, over the same walk in the whole town.
 */
using System.Text.Json.Nodes;
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using static Kelvo.Testing.Solids;

namespace Kelvo.Bench;

/// <summary>Shows that a physics step costs what is near the characters, not what the world holds.</summary>
internal static class PhysicsMeasures
{
    private const int Steps = 200;
    /// <summary>
    /// Measured from a walker's start to the nearest point of a solid's box, not to its centre.
    /// </summary>
    private const float Nearby = 5;

    [Measure("physics")]
    private static void Step(Report report)
    {
        using var host = new TestHost();
        // Rows of four, one unit apart: i / 4 divides whole numbers, so walker 10 stands at x = 1,
        // z = 5.5.
        var walkers = Enumerable.Range(0, 11).Select(i => Walker(new Vector3(i % 4 - 1, 0, 3.5f + i / 4), speed: 2.5f)).ToList();
        foreach (var walker in walkers)
        {
            // With a radius of 1.5 and neighbours one unit apart, the triggers of the walkers
            // overlap from the start.
            var head = new SphereCollider { Center = Vector3.UnitY * 1.4f, Radius = 1.5f, IsTrigger = true };
            walker.Owner.AddComponent(head);
        }

        var starts = walkers.ConvertAll(walker => walker.Transform.Position);
        var whole = Town(_ => true);
        var near = Town(solid => starts.Any(start => Distance(solid, start) < Nearby));
        report.RatioOfTimes("11 characters in the town / among what is near", 2, () => Walk(whole), () => Walk(near), rounds: 41);

        // Makes the whole town active, whichever was timed last, and walks once so that buffers
        // have grown before the bytes are counted.
        Walk(whole);
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        WalkInCircles();
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        report.Count($"allocated by {Steps} steps", allocated, 0, "bytes");

        TimeSpan Walk(SceneObject town)
        {
            whole.IsActive = town == whole;
            near.IsActive = town == near;
            foreach (var (walker, start) in walkers.Zip(starts))
                walker.Transform.Position = start;

            // Two steps let the moved walkers and the switched town take effect before the clock
            // starts.
            host.Step(2, Time.PhysicsStep);
            return Report.Time(WalkInCircles);
        }

        void WalkInCircles()
        {
            for (var step = 0; step < Steps; step++)
            {
                // A turn of 7.2 degrees a step closes a circle in 50 steps, so 200 steps are four
                // circles. The 33 degrees between walkers send them in different directions.
                for (var i = 0; i < walkers.Count; i++)
                    walkers[i].MoveDirection = Vector3.Transform(Vector3.UnitZ, MathUtil.Euler(0, step * 7.2f + i * 33, 0));

                host.Step(1, Time.PhysicsStep);
            }
        }
    }

    /// <summary>
    /// Is 0 for a point inside the box. For a box from 0 to 1 on each axis, the point (3, 0.5, 0.5)
    /// is clamped to (1, 0.5, 0.5), which gives 2.
    /// </summary>
    private static float Distance(Bounds box, Vector3 point) => Vector3.Distance(Vector3.Clamp(point, box.Min, box.Max), point);

    /// <summary>The town's solids, and a trigger for each of its places, as far as they are wanted.</summary>
    private static SceneObject Town(Func<Bounds, bool> isWanted)
    {
        var town = new SceneObject("Town");
        var all = TownMesh();
        var kept = Hull.Split(all.Vertices, all.Submeshes[0].Indices).Where(hull => isWanted(Bounds.Around(hull.Corners)));
        foreach (var hull in kept)
        {
            var mesh = new GpuMesh("Solid") { Vertices = hull.Corners, SubmeshCount = 1 };
            mesh.SetSubmesh(0, hull.Faces);
            Mesh(mesh).Owner.SetParent(town);
        }

        var places = JsonNode.Parse(File.ReadAllText(TownFile("places.json")))!;
        foreach (var kind in (string[])["spots", "seats", "buttons", "popups", "props", "zones"])
        {
            foreach (var place in places[kind]!.AsArray())
            {
                // A place has either a position, which gets a box of fixed size, or two corners.
                // Point negates x, so corners at x = 1 and 3 become -1 and -3; Bounds.Around puts
                // them in order again.
                var box = place!["position"] is { } position
                    ? new Bounds(Point(position), Vector3.One)
                    : Bounds.Around([Point(place["min"]!), Point(place["max"]!)]);
                if (isWanted(box))
                    Box(box.Min, box.Max, isTrigger: true).Owner.SetParent(town);
            }
        }

        return town;

        static Vector3 Point(JsonNode point) => new(-(float)point[0]!, (float)point[1]!, (float)point[2]!);
    }
}
