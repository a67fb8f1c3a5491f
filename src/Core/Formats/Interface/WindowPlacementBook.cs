using System.Globalization;

namespace ZyrMobile.Formats;

/// <summary>
/// Remembers how each window was placed last, so that all can be laid out the same way when the screen
/// changes. Main thread only; nothing of it is stored.
/// </summary>
public sealed class WindowPlacementBook
{
    /// <summary>One more window pushes out the one remembered longest.</summary>
    public const int MaxWindows = 128;

    const float MaxGap = 10_000, LeastScale = 0.001f, MostScale = 100;

    readonly List<Entry> entries = []; // oldest first

    public int Count => entries.Count;

    public bool Knows(int id) => Find(id) != null;

    /// <summary>The window stands by itself; a former pairing ends.</summary>
    public void Centre(int id, WindowFit fit)
    {
        if (Take(id) is not { } entry)
            return;
        Unlink(entry);
        entry.Fit = fit;
    }

    public void Pair(int left, int right, float gap)
    {
        if (left == right || left == 0 || right == 0)
            return;
        Take(left);
        var second = Take(right)!;
        var first = Take(left)!; // again: a full book may have dropped it for the second
        Link(first, second);
        Link(second, first);
        first.IsLeft = true;
        second.IsLeft = false;
        first.Gap = second.Gap = gap > 0 && float.IsFinite(gap) ? Math.Min(gap, MaxGap) : 0;
    }

    /// <summary>Notes where a window of the book was put.</summary>
    public void Placed(int id, PlaceRect at)
    {
        if (Find(id) is { } entry)
            entry.Placed = at;
    }

    /// <summary>Whether the window is where it was put, or was moved since.</summary>
    public bool StillPlaced(int id, PlaceRect now, float tolerance)
    {
        if (Find(id)?.Placed is not { } placed)
            return false;
        tolerance = tolerance > 0 ? tolerance : 0;
        return Math.Abs(placed.X - now.X) <= tolerance && Math.Abs(placed.Y - now.Y) <= tolerance;
    }

    public bool IsPaired(int id, out int partner, out bool left)
    {
        var entry = Find(id);
        partner = entry?.Partner?.Id ?? 0;
        left = partner != 0 && entry!.IsLeft;
        return partner != 0;
    }

    public void Forget(int id)
    {
        if (Find(id) is not { } entry)
            return;
        Unlink(entry);
        entries.Remove(entry);
    }

    /// <summary>Lays out all windows again; the result names the left window of a pair before the right one.</summary>
    /// <param name="now">How a window stands, or null when it is gone or hidden.</param>
    public void Relayout(Func<int, WindowNow?>? now, List<WindowPlaced>? result)
    {
        result?.Clear();
        if (result == null || now == null)
            return;
        foreach (var entry in entries)
            entry.IsDone = false;
        foreach (var entry in entries)
        {
            if (entry.IsDone)
                continue;
            entry.IsDone = true;
            if (now(entry.Id) is not { } window)
                continue;
            if (entry.Partner is { IsDone: false } partner && now(partner.Id) is { } other && other.Parent == window.Parent)
            {
                partner.IsDone = true;
                if (entry.IsLeft)
                    AddPair(entry, window, partner, other, result);
                else
                    AddPair(partner, other, entry, window, result);
                continue;
            }
            var scale = ScaleOf(entry, window);
            result.Add(new(entry.Id, scale, WindowPlacement.Centre(window.Screen, window.Safe, window.Width * scale, window.Height * scale)));
        }
    }

    /// <summary>Lays out two windows that were just paired.</summary>
    public void LayOutPair(int left, WindowNow leftNow, int right, WindowNow rightNow, List<WindowPlaced> result)
    {
        if (Find(left) is { } first && Find(right) is { } second)
            AddPair(first, leftNow, second, rightNow, result);
    }

    static void AddPair(Entry left, WindowNow leftNow, Entry right, WindowNow rightNow, List<WindowPlaced> result)
    {
        float leftScale = ScaleOf(left, leftNow), rightScale = ScaleOf(right, rightNow);
        WindowPlacement.Pair(leftNow.Screen, leftNow.Safe, leftNow.Width * leftScale, leftNow.Height * leftScale,
            rightNow.Width * rightScale, rightNow.Height * rightScale, left.Gap, out var leftAt, out var rightAt);
        result.Add(new(left.Id, leftScale, leftAt));
        result.Add(new(right.Id, rightScale, rightAt));
    }

    static float ScaleOf(Entry entry, WindowNow now)
    {
        if (entry.Fit.IsSet)
            return WindowPlacement.FitScale(now.Screen, now.Safe, now.Width, now.Height, entry.Fit);
        return now.Scale is > LeastScale and <= MostScale ? now.Scale : 1;
    }

    static void Link(Entry entry, Entry partner)
    {
        if (entry.Partner != partner)
            Unlink(entry);
        entry.Partner = partner;
    }

    static void Unlink(Entry entry)
    {
        if (entry.Partner is { } partner && partner.Partner == entry)
            partner.Partner = null;
        entry.Partner = null;
    }

    Entry? Find(int id) => entries.Find(entry => entry.Id == id);

    Entry? Take(int id)
    {
        if (id == 0)
            return null;
        if (Find(id) is { } known)
            return known;
        if (entries.Count >= MaxWindows)
            Forget(entries[0].Id);
        var entry = new Entry(id);
        entries.Add(entry);
        return entry;
    }

    sealed class Entry(int id)
    {
        public readonly int Id = id;
        public Entry? Partner;
        public bool IsLeft, IsDone;
        public float Gap;
        public WindowFit Fit;
        public PlaceRect? Placed;
    }
}

/// <summary>How a window stands at the moment.</summary>
/// <param name="Screen">The area it lives in.</param>
/// <param name="Safe">The part of that area without cut-outs and round corners.</param>
/// <param name="Width">Its width at scale 1, as its height is.</param>
/// <param name="Parent">Tells apart what windows stand in.</param>
public readonly record struct WindowNow(PlaceRect Screen, PlaceRect Safe, float Width, float Height, float Scale, int Parent);

/// <summary>Where a window is to go, and at which scale.</summary>
public readonly record struct WindowPlaced(int Id, float Scale, PlaceRect At)
{
    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"#{Id} ×{Scale} at {At}");
}
