using System.Runtime.InteropServices;
using ZyrMobile.Formats;
using ZyrMobile.IO;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

partial class ZyrNavObject
{
    /// <summary>Camera rays end at what lies there.</summary>
    public const int BlockerLayer = 30;

    /// <summary>Adds an object's floor at once; null when its mesh has none.</summary>
    public static SceneObject? Build(SceneObject parent, BmsNavMesh? nav, string name) =>
        NavObjectCollision.Build(nav) is { } data ? Place(parent, name, ShapeOf(data, name), data) : null;

    static CollisionMesh ShapeOf(NavObjectCollision data, string name) =>
        new("navmesh " + name, MemoryMarshal.Cast<float, Vector3>(data.Positions), data.Triangles);

    /// <summary>A collider that a worker makes ready and the main thread puts in its place. Advance it once a frame.</summary>
    public sealed class Pending
    {
        readonly SceneObject parent;
        readonly string what;
        readonly Func<CollisionMesh, NavObjectCollision?, SceneObject> place;
        Task<(CollisionMesh? Shape, NavObjectCollision? Data)>? reading;

        Pending(SceneObject parent, string what, Func<(CollisionMesh?, NavObjectCollision?)> read, Func<CollisionMesh, NavObjectCollision?, SceneObject> place)
        {
            (this.parent, this.what, this.place) = (parent, what, place);
            reading = ZyrLoads.Run("collision read", read);
        }

        public bool Done => reading == null;
        /// <summary>What was placed; null when there was nothing to.</summary>
        public SceneObject? Result { get; private set; }

        /// <summary>The floor of an object, from the collision mesh that its resource names.</summary>
        public static Pending ForFloor(SceneObject parent, string collisionPath, string name)
        {
            var files = ClientFiles.Files;
            return ForFloor(parent, collisionPath, name, () => ZyrResources.TakeMesh(collisionPath, files)?.Nav);
        }

        public static Pending ForNav(SceneObject parent, BmsNavMesh nav, string name) => ForFloor(parent, "navmesh " + name, name, () => nav);

        /// <summary>A drawn mesh that stops the camera.</summary>
        public static Pending ForBlocker(SceneObject parent, string meshPath)
        {
            var files = ClientFiles.Files;
            return new(parent, "blocker " + meshPath, () => (ReadShape(meshPath, files), null), (shape, _) =>
            {
                var blocker = new SceneObject("blocker", parent) { Layer = BlockerLayer };
                blocker.Add<MeshCollider>().Mesh = shape;
                return blocker;
            });
        }

        public bool Advance()
        {
            if (reading is not { IsCompleted: true } read)
                return Done;
            reading = null;
            try
            {
                var (shape, data) = read.GetAwaiter().GetResult();
                if (shape != null && parent.Lives())
                    Result = place(shape, data);
            }
            catch (Exception failure)
            {
                Log.Warning($"[ZyrMobile] collision {what}: {failure.GetBaseException().Message}");
            }
            return true;
        }

        /// <summary>Waits for the worker and places what it made.</summary>
        public void CompleteNow()
        {
            if (reading != null)
                Task.WaitAny(reading);
            Advance();
        }

        public void Cancel() => reading = null;

        static Pending ForFloor(SceneObject parent, string what, string name, Func<BmsNavMesh?> read) => new(parent, what, () =>
        {
            var data = NavObjectCollision.Build(read());
            return (data == null ? null : ShapeOf(data, name), data);
        }, (shape, data) => Place(parent, name, shape, data!));

        // The mesh that is drawn has left for the device; its file is read again.
        static CollisionMesh? ReadShape(string meshPath, GameFileSystem files) =>
            ThreadReadBuffer.TryParse(files, "Data", ClientFiles.Normalize(meshPath), Bms.Parse, out var mesh)
                ? new(mesh.Name, MemoryMarshal.Cast<float, Vector3>(mesh.Positions), Array.ConvertAll(mesh.Indices, static index => (int)index))
                : null;
    }
}
