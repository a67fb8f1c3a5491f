using System.Runtime.InteropServices;

namespace ZyrMobile.Stage.UI;

/// <summary>
/// Knows which windows, boxes and lists are open and which lies uppermost. Main thread only.
/// </summary>
public static partial class OpenWindows
{
    static readonly List<OpenWindow> open = [];
    static readonly List<OpenWindow> inOrder = [];
    static WindowSteps? steps;

    public static ReadOnlySpan<OpenWindow> All => CollectionsMarshal.AsSpan(open);

    /// <summary>The one that gets keys first; null when nothing is open.</summary>
    public static OpenWindow? Uppermost
    {
        get
        {
            OpenWindow? best = null;
            foreach (var window in open)
                if (best == null || Compare(window, best) < 0)
                    best = window;
            return best;
        }
    }

    /// <summary>Closes all that is open below an object, the uppermost first; questions end unanswered.</summary>
    public static void CloseAll(SceneObject below)
    {
        foreach (var window in Sorted())
            if (window.Runs && IsIn(window.Owner, below))
                Handlers.Run(static window => window.End(), window, "to close");
    }

    /// <summary>Whatever comes to the front: nobody loses a question behind it.</summary>
    internal static void KeepQuestionsAbove(SceneObject raised)
    {
        foreach (var window in open)
            if (window.Asks && window.Owner == raised)
                return;
        RaiseQuestions(raised.Parent);
    }

    /// <summary>Draws the questions among an object's children above the others.</summary>
    internal static void RaiseQuestions(SceneObject? parent)
    {
        // The lowest first, so that they keep their order.
        var sorted = Sorted();
        for (var i = sorted.Length - 1; i >= 0; i--)
            if (sorted[i] is { Asks: true, Owner: var question } && question.Parent == parent && question.Get<PcWindowFront>() != null)
                question.Index = int.MaxValue;
    }

    internal static void Add(OpenWindow window)
    {
        open.Add(window);
        EnsureSteps();
    }

    internal static void Remove(OpenWindow window) => open.Remove(window);

    static void EnsureSteps()
    {
        if (!steps.Lives())
            steps = new SceneObject("Open windows").Add<WindowSteps>();
    }

    /// <summary>A copy, since windows open and close others.</summary>
    static OpenWindow[] Sorted()
    {
        inOrder.Clear();
        inOrder.AddRange(open);
        inOrder.Sort(Compare);
        OpenWindow[] sorted = [.. inOrder];
        inOrder.Clear();
        return sorted;
    }

    /// <summary>What asks something comes first, then what is drawn above.</summary>
    static int Compare(OpenWindow a, OpenWindow b) =>
        a.Asks != b.Asks ? (a.Asks ? -1 : 1) : -Canvas.CompareDepth(a.Owner, b.Owner);

    static bool IsIn(SceneObject owner, SceneObject below)
    {
        for (var node = owner; node != null; node = node.Parent)
            if (node == below)
                return true;
        return false;
    }

    /// <summary>The one driver of all windows: keys before all updates, drawing after them.</summary>
    [UpdateOrder(update: UpdateOrderAttribute.First, late: FrameOrder.Windows)]
    sealed class WindowSteps : Component
    {
        protected override void Update() => GiveKeys();

        protected override void LateUpdate()
        {
            for (var i = 0; i < open.Count; i++)
            {
                var window = open[i];
                try
                {
                    window.Redraw();
                }
                catch (Exception failure)
                {
                    Log.Error($"[ZyrMobile] \"{window.Owner.Name}\" could not be drawn anew", failure);
                }
                // One that closed meanwhile left its place to the next.
                if (i < open.Count && open[i] != window)
                    i--;
            }
            foreach (var window in open)
                if (window.SeenSince != null && (IsWriting(window) || IsCovered(window)))
                    window.SeenSince = Clock.UnscaledTime;
            NoteTyping();
        }
    }
}
