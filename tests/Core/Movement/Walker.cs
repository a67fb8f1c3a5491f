using System.Numerics;

namespace ZyrMobile.Tests.Core.Movement;

/// <summary>Somebody with a body that a test looks at, on a world's ground or on none.</summary>
sealed class Walker : IWalkBody
{
    double now;

    public Walker(NavWorld? world = null, Vector3 at = default)
    {
        Walk = new(this) { Ground = world == null ? null : new Floor(world) };
        Walk.Teleport(at);
    }

    public EntityWalk Walk { get; }

    public Vector3 Position { get; set; }
    public float Yaw { get; set; }
    public bool Dead { get; set; }
    public bool IsRiding { get; set; }
    public bool IsKnockedDown { get; set; }
    public bool IsHeld { get; set; }
    public bool IsSteered { get; set; }
    public bool IsPlayers => IsSteered;
    public bool Floats { get; set; }

    /// <summary>Jumps, the ones in a steered walk as negative gaps.</summary>
    public List<float> Snaps { get; } = [];

    void IWalkBody.WalkBegan() { }
    void IWalkBody.GaitChanged() { }
    void IWalkBody.Turned() { }
    void IWalkBody.PutThere(Vector3 from, Vector3 told, MovementNav.Source how) { }
    void IWalkBody.Snapped(in WalkJump jump) => Snaps.Add(Vector3.Distance(jump.From, jump.To) * (jump.WalksOn ? -1 : 1));

    /// <returns>The longest step that was seen.</returns>
    public float Run(float seconds, Action? eachFrame = null)
    {
        const float frame = 1 / 50f;
        var longest = 0f;
        for (var left = seconds; left > frame / 2; left -= frame)
        {
            var from = Position;
            eachFrame?.Invoke();
            Walk.Update(frame, now += frame);
            longest = MathF.Max(longest, Vector3.Distance(from, Position));
        }
        return longest;
    }

    sealed class Floor(NavWorld world) : IWalkGround
    {
        public NavWorld World => world;
        public int Version => world.Version;

        public float HeightAt(Vector3 position, float hint) => world.Locate(position.X, hint, position.Z, out var state) ? state.Y : float.NaN;
        public Vector3 WalkStop(Vector3 from, Vector3 to, object? surface) => to;

        public bool TryWalkY(Vector3 position, float currentY, ref object? surface, out float y) => world.TryTerrainHeight(position.X, position.Z, out y);
    }
}
