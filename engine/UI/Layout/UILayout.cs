using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.UI;

/// <summary>Lays out whatever has changed, once a frame: widths, then heights, then the callbacks, until all is stable.</summary>
public static class UILayout
{
    private const int MostRounds = 32;

    private static readonly List<UIRect> Roots = [];
    private static bool isRunning, hasComplained;

    static UILayout()
    {
        FrameLoop.Layout.AddListener(Run);
        FrameLoop.Ended.AddListener(() =>
        {
            Roots.Clear();
            hasComplained = false;
        });
    }

    /// <summary>How often an axis of a rectangle has been measured or arranged.</summary>
    public static long Visits { get; private set; }

    /// <summary>Does now what the end of the frame would do, for code that needs the sizes at once.</summary>
    public static void Run()
    {
        if (isRunning)
            return;

        isRunning = true;
        UICanvas.CoverScreenWithAll();
        for (var i = 0; i < Roots.Count; i++)
            Callback.Run(Roots[i], Settle);

        Roots.RemoveAll(static root => !IsPending(root));
        isRunning = false;
    }

    internal static void CountVisit() => Visits++;

    internal static void Enlist(UIRect root)
    {
        if (!Roots.Contains(root))
            Roots.Add(root);
    }

    private static bool IsPending(UIRect root) =>
        root is { HasLayoutWork: true, Owner.IsActiveInHierarchy: true, ParentRect: null };

    private static void Settle(UIRect root)
    {
        for (var round = 0; round < MostRounds && IsPending(root); round++)
        {
            root.Work(LayoutWork.Widths);
            root.Work(LayoutWork.Heights);
            root.Work(LayoutWork.Report);
        }

        if (!IsPending(root) || hasComplained)
            return;

        hasComplained = true;
        Log.Error($"The layout below {root.Owner} does not come to rest: some of its sizes depend on each other.");
    }
}
