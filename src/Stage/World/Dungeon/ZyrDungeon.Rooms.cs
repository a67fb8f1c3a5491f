using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>
/// The shells of the rooms. Each model is built once and copied to its rooms when its colliders are ready.
/// </summary>
partial class ZyrDungeon
{
    public const int MaxEffectsPerRoom = 48;

    static readonly int Workers = Math.Max(1, Environment.ProcessorCount - 1);

    // By their place in the dungeon's file.
    readonly List<Room> rooms = [];
    readonly List<RoomModel> unfinished = [];
    /// <summary>Out of sight; what is built once stands here.</summary>
    readonly SceneObject templateHolder;

    IEnumerable<string> ModelPaths =>
        Dof.Blocks.Select(static block => block.Path).Where(static path => path != "").Distinct(StringComparer.OrdinalIgnoreCase);

    /// <summary>Rooms are still to come.</summary>
    public bool CollisionPending => unfinished.Count > 0;

    /// <summary>Shows the rooms whose colliders are ready; once a frame.</summary>
    /// <param name="now">Waits for all of them.</param>
    public void PumpRooms(bool now = false)
    {
        for (var i = unfinished.Count - 1; i >= 0; i--)
            if (unfinished[i].IsFinished(now))
            {
                unfinished[i].Show();
                unfinished.RemoveAt(i);
            }
    }

    void BuildRooms()
    {
        var models = new Dictionary<string, RoomModel?>(StringComparer.OrdinalIgnoreCase);
        // Several at a time, so that not all of them lie in memory before the first is built.
        foreach (var some in ModelPaths.Chunk(2 * Workers))
        {
            ReadAhead(some);
            foreach (var path in some)
                models[path] = BuildModel(path);
        }
        foreach (var block in Dof.Blocks)
        {
            // A room without a model stays empty, at its place in the file.
            var room = new Room(this, block);
            rooms.Add(room);
            models.GetValueOrDefault(block.Path)?.Rooms.Add(room);
        }
        PumpRooms();
    }

    static void ReadAhead(string[] paths)
    {
        ZyrTextureCache.Init();
        var files = ClientFiles.Files;
        Parallel.ForEach(paths, new ParallelOptions { MaxDegreeOfParallelism = Workers },
            path => ZyrResources.Prefetch(path, files));
    }

    RoomModel? BuildModel(string path)
    {
        try
        {
            var model = new RoomModel(ZyrModelBuilder.BuildResource(path));
            model.Model.Attach(templateHolder);
            unfinished.Add(model);
            return model;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] dungeon room {path}: {failure.Message}");
            return null;
        }
    }

    /// <summary>A model that rooms share.</summary>
    sealed class RoomModel
    {
        readonly List<ZyrNavObject.Pending> jobs = [];

        public RoomModel(ZyrModel model)
        {
            Model = model.Owner;
            if (model.Resource.CollisionPath is { Length: > 0 } floor)
                jobs.Add(ZyrNavObject.Pending.ForFloor(Model, floor, Model.Name));
            for (var i = 0; i < Math.Min(model.Resource.Meshes.Count, model.BaseParts.Count); i++)
            {
                var path = model.Resource.Meshes[i].Path;
                if (!path.Equals(model.Resource.CollisionPath, StringComparison.OrdinalIgnoreCase) && ZyrMeshCache.Info(path)?.Nav is { Cells.Count: > 0 } nav)
                    jobs.Add(ZyrNavObject.Pending.ForNav(Model, nav, path));
                if (model.BaseParts[i] is { } part)
                    jobs.Add(ZyrNavObject.Pending.ForBlocker(part.Owner, path));
            }
        }

        public SceneObject Model { get; }
        public List<Room> Rooms { get; } = [];

        public bool IsFinished(bool now)
        {
            if (now)
                jobs.ForEach(static job => job.CompleteNow());
            jobs.RemoveAll(static job => job.Advance());
            return jobs.Count == 0;
        }

        public void Show()
        {
            Rooms.ForEach(room => room.Fill(Model));
            Model.Destroy();
        }

        public void Cancel() => jobs.ForEach(static job => job.Cancel());
    }
}
