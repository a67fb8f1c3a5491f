/*
 * Decides which rooms are seen from the player's place and fills them within a time budget.
 * UpdateView shows finished shells, finds the room and lights the world; when the room changes,
 * ChangeRoom shows and hides rooms, queues those that lack things and has their files read ahead.
 * PlaceObjects then works through the queue, copying templates that ObjectModel keeps by path. A
 * room that leaves the queue unfinished goes on later from its Placed count.
 */
using System.Diagnostics;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>Which rooms are seen from where the player stands, and putting their things in them bit by bit.</summary>
partial class ZyrDungeon
{
    // Less than half a unit off, nobody has changed rooms.
    const float SamePlaceSquared = 0.25f;
    /// <summary>
    /// Undecided differs from what a lookup gives, so the first view with a focus runs ChangeRoom
    /// even when the answer is NoRoom.
    /// </summary>
    const int NoRoom = -1, Undecided = -2;

    /// <summary>
    /// A null value marks a path that gave no model, so it isn't tried again.
    /// </summary>
    readonly Dictionary<string, SceneObject?> objectModels = new(StringComparer.OrdinalIgnoreCase);
    /// <summary>Rooms that still lack things; the player's own comes first.</summary>
    readonly List<Room> toPlace = [];
    readonly List<int> drawn = [];
    int currentRoom = Undecided, focusRoom = NoRoom;
    /// <summary>
    /// Comparisons with NaN are false, so the first focus can't pass for the same place.
    /// </summary>
    Vector3 lastFocus = new(float.NaN);

    /// <summary>Time that a frame may spend on placing things.</summary>
    public static float PlaceBudgetMs => EngineHost.Options.Phone ? 2 : 4;

    /// <summary>The room where the player is, by its place in the file; −1 for none.</summary>
    public int CurrentBlock => Math.Max(currentRoom, NoRoom);
    /// <summary>Rooms that showed after the player last changed rooms.</summary>
    public int DrawnCount { get; private set; }
    public int ObjectsPlaced { get; private set; }
    /// <summary>
    /// Counts queued rooms only; hidden ones that lack things are left out.
    /// </summary>
    public int ObjectsPending => toPlace.Sum(static room => room.Block.Entries.Count - room.Placed);
    /// <summary>The longest time that placing took in a frame.</summary>
    public float WorstViewChangeMs { get; private set; }

    public DofBlock? UpdateView(Vector3? focus)
    {
        if (Root.Gone)
            return null;
        PumpRooms();
        var room = focus is { } at ? FocusRoom(at) : NoRoom;
        var block = room == NoRoom ? null : Dof.Blocks[room];
        ApplyLight(block);
        // Without a focus the rooms stay shown or hidden as they were, and nothing is placed.
        if (focus == null)
            return null;
        if (room != currentRoom)
            ChangeRoom(room);
        if (room != NoRoom)
            foreach (var other in rooms)
                if (other.IsShown)
                    other.Wind.Tick(Clock.DeltaMs);
        PlaceObjects();
        return block;
    }

    int FocusRoom(Vector3 focus)
    {
        // lastFocus moves only with a new lookup, so small steps add up: after one step of 0.3 the
        // square is 0.09 and the room is kept, after two it is 0.36 and the room is looked up
        // again.
        if (focusRoom != NoRoom && Vector3.DistanceSquared(focus, lastFocus) < SamePlaceSquared)
            return focusRoom;
        lastFocus = focus;
        // The uint cast makes negative numbers huge, so one comparison rejects both ends of the
        // range. Then the rooms' bounds and middles decide.
        return focusRoom = Navigation!.Locate(focus.X, focus.Y, focus.Z, out var state) && (uint)state.Object < (uint)rooms.Count
            ? state.Object
            : RoomIndexAt(focus);
    }

    void ChangeRoom(int room)
    {
        currentRoom = room;
        DungeonLight.DrawnRooms(Dof, room, drawn);
        toPlace.Clear();
        DrawnCount = 0;
        for (var i = 0; i < rooms.Count; i++)
        {
            var isShown = room == NoRoom || drawn.Contains(i);
            rooms[i].Show(isShown);
            DrawnCount += isShown ? 1 : 0;
            // With the player in room 5 while 3, 5 and 7 lack things, the queue becomes 5, 3, 7.
            if (isShown && !rooms[i].HasAll)
                toPlace.Insert(i == room ? 0 : toPlace.Count, rooms[i]);
        }
        foreach (var lacking in toPlace)
            lacking.Read ??= ReadObjects(lacking.Block);
    }

    /// <summary>
    /// The paths are picked before the task starts, since objectModels is a plain dictionary that
    /// the main thread changes; the task gets only the array and the file system.
    /// </summary>
    Task ReadObjects(DofBlock room)
    {
        string[] paths = [.. room.Entries.Where(static entry => entry is { IsWater: false, Path.Length: > 0 }).Select(static entry => entry.Path)
            .Where(path => !objectModels.ContainsKey(path)).Distinct(StringComparer.OrdinalIgnoreCase)];
        if (paths.Length == 0)
            return Task.CompletedTask;
        var files = ClientFiles.Files;
        return ZyrLoads.Run("dungeon room read", () => Array.ForEach(paths, path => ZyrResources.Prefetch(path, files)));
    }

    /// <summary>
    /// A read that failed is also completed, so its room still gets its turn and ObjectModel tries
    /// each path itself.
    /// </summary>
    void PlaceObjects()
    {
        if (toPlace.Count == 0)
            return;
        var started = Stopwatch.GetTimestamp();
        // Rooms whose things are still being read let others go first.
        while (HasTime() && toPlace.Find(static room => room.Read!.IsCompleted) is { } next)
        {
            // Placed rises before Place runs, so an entry that can't be placed still counts and
            // the room can finish. Time is checked only between entries, so a slow one can overrun
            // the budget.
            while (!next.HasAll && HasTime())
                Place(next, next.Block.Entries[next.Placed++]);
            if (next.HasAll)
                toPlace.Remove(next);
        }
        WorstViewChangeMs = Math.Max(WorstViewChangeMs, (float)Stopwatch.GetElapsedTime(started).TotalMilliseconds);

        bool HasTime() => Stopwatch.GetElapsedTime(started).TotalMilliseconds < PlaceBudgetMs;
    }

    void Place(Room room, DofEntry entry)
    {
        if (entry.IsWater || entry.Path == "" || ObjectModel(entry.Path) is not { } model)
            return;
        var placed = model.Copy(room.Objects);
        placed.Transform.SetLocal(entry.Position, EntryRotation(entry), new(Finite(entry.Scale.X), Finite(entry.Scale.Y), Finite(entry.Scale.Z)));
        // The counter belongs to the room, so its things share one limit of 48 instead of having
        // 48 each.
        ZyrRegionBuilder.StartEffects(placed, ref room.EffectsStarted, MaxEffectsPerRoom);
        room.Light(placed, entry);
        ObjectsPlaced++;

        static float Finite(float scale) => float.IsFinite(scale) ? scale : 1;
    }

    SceneObject? ObjectModel(string path)
    {
        if (objectModels.TryGetValue(path, out var known))
            return known;
        var model = ZyrRegionBuilder.BuildModel(path, "[ZyrMobile] dungeon object", whole: true);
        model?.Attach(templateHolder);
        return objectModels[path] = model;
    }

    static Quaternion EntryRotation(DofEntry entry)
    {
        const float shortest = 1e-8f;

        // Rows are where the object's own axes point.
        var rows = entry.RotationMatrix();
        Vector3 up = new(rows[3], rows[4], rows[5]), forward = new(rows[6], rows[7], rows[8]);
        // Axes this short have no usable direction, and normalizing a zero vector would give NaN.
        if (forward.LengthSquared() < shortest || up.LengthSquared() < shortest)
            return Quaternion.Identity;
        // Forward is kept and the others are made perpendicular to it: up (0, 1, 0.2) with forward
        // (0, 0, 1) gives right (1, 0, 0) and up (0, 1, 0).
        forward = Vector3.Normalize(forward);
        var right = Vector3.Normalize(Vector3.Cross(up, forward));
        up = Vector3.Cross(forward, right);
        return Quaternion.CreateFromRotationMatrix(new(right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1));
    }
}
