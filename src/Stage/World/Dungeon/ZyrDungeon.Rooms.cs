using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>
/// The shells of the rooms. Each model is built once and copied to its rooms when its colliders are ready. A room whose
/// model is missing is a plain box.
/// </summary>
partial class ZyrDungeon
{
    public const int MaxEffectsPerRoom = 48;

    const int CullFront = 1;

    static readonly CollisionMesh StandInShape = new("missing room",
        [.. Enumerable.Range(0, 8).Select(static i => new Vector3(i & 1, i >> 1 & 1, i >> 2) - new Vector3(0.5f))],
        [0, 4, 5, 0, 5, 1, 2, 3, 7, 2, 7, 6, 0, 2, 6, 0, 6, 4, 1, 5, 7, 1, 7, 3, 0, 1, 3, 0, 3, 2, 4, 6, 7, 4, 7, 5]);

    // By their place in the dungeon's file.
    readonly List<Room> rooms = [];
    readonly List<RoomModel> unfinished = [];
    /// <summary>Out of sight; what is built once stands here.</summary>
    readonly SceneObject templateHolder;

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

    static Material StandInWalls
    {
        get
        {
            if (field.Lives())
                return field;
            field = new("Lit", "missing room");
            field.Set("_Color", new Vector4(0.3f, 0.29f, 0.28f, 1));
            field.Set("_Cull", CullFront);
            return field;
        }
        set;
    } = null!;

    void BuildRooms()
    {
        ReadAhead([.. Dof.Blocks.Select(static block => block.Path).Where(static path => path != "").Distinct(StringComparer.OrdinalIgnoreCase)]);
        var models = new Dictionary<string, RoomModel?>(StringComparer.OrdinalIgnoreCase);
        foreach (var block in Dof.Blocks)
        {
            if (!models.TryGetValue(block.Path, out var model))
                models[block.Path] = model = BuildModel(block.Path);
            if (model == null)
                unfinished.Add(model = new(StandIn(block)));
            var room = new Room(this, block);
            rooms.Add(room);
            model.Rooms.Add(room);
        }
        PumpRooms();
    }

    /// <summary>Several rooms at a time, so that not all of them lie in memory before the first is built.</summary>
    static void ReadAhead(string[] paths)
    {
        ZyrTextureCache.Init();
        var files = ClientFiles.Files;
        Parallel.ForEach(paths, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount - 1) },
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

    /// <summary>The walls, floor and ceiling of a room's box, as they are seen from within.</summary>
    SceneObject StandIn(DofBlock block)
    {
        var box = Bounds.Between(block.BoundsMin, block.BoundsMax);
        var room = new SceneObject("missing room", templateHolder);
        var walls = new SceneObject("box", room) { Layer = ZyrNavObject.BlockerLayer };
        walls.Transform.SetLocal(box.Center, Quaternion.Identity, box.Extents * 2);
        walls.Add<MeshRenderer>(static walls => (walls.Mesh, walls.Material) = (ZyrActors.PlaceholderBox(), StandInWalls));
        walls.Add<MeshCollider>().Mesh = StandInShape;
        return room;
    }

    /// <summary>A model that rooms share.</summary>
    sealed class RoomModel
    {
        readonly List<ZyrNavObject.Pending> jobs = [];

        public RoomModel(SceneObject model) => Model = model;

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
