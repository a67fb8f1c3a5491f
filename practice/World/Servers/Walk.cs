using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Formats;
using ZyrMobile.Net;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Practice.Servers;

/// <summary>Where somebody is while he walks, as the server reckons it: on the village's ground, whose walls stop him.</summary>
public sealed class Walk
{
    // Units at a time: he follows the ground that closely.
    const float Stride = 20;

    // A shorter step would be rounded into another direction, and whoever stands at a wall would walk into it.
    const float ShortestStep = 0.05f;

    static readonly Vale Land = new();
    static readonly Lazy<NavWorld> Ground = new(() => GroundMesh.WorldOf(Land));
    static readonly Lazy<NavWorld> Underground = new(static () => new(static _ => null)
    {
        Dungeon = new(Cellar.Dungeon, Names.Regions.Cellar,
            static room => NavObjectMesh.Build(room == Names.Models.CellarRoomUpper ? Floors.CellarUpper() : Floors.CellarLower()), 0, 0, 0, null),
    });
    static readonly Lock Stepping = new(); // servers of one process share the ground

    // Horizontal, counted from the corner of the village, or from the cellar's middle.
    Vector2 at, direction;
    bool isInCellar;
    float left;
    bool onward, runs = true;
    float runSpeed = 50;
    double since;
    NavState? footing; // null until somebody asks

    public Walk(float x, float z) => at = new(x, z);

    /// <summary>Units a second.</summary>
    public float WalkSpeed { get; init; } = 16;
    public float RunSpeed { get => runSpeed; init => runSpeed = value; }

    /// <summary>65535 is a full turn.</summary>
    public ushort Angle { get; private set; }

    /// <summary>What is closed to him.</summary>
    internal INavZoneGate? Walls { get; set; }

    public bool Runs
    {
        get => runs;
        set
        {
            Settle();
            runs = value;
        }
    }

    public Position Place
    {
        get
        {
            Settle();
            return Reached(at, footing is { Valid: true } floor ? floor.Y : null);
        }
    }

    public bool Moves
    {
        get
        {
            Settle();
            return left > 0;
        }
    }

    /// <summary>Whether a wall has ended a walk without a goal since this was asked last.</summary>
    public bool HasMetWall()
    {
        Settle();
        if (!onward || left > 0)
            return false;
        onward = false;
        return true;
    }

    /// <summary>Where he walks to; null when he stands, or walks on until he stops.</summary>
    public Position? Goal => Moves && !onward ? Reached(at + direction * left, null) : null;

    /// <summary>How long it takes him to his goal.</summary>
    public TimeSpan TimeLeft => TimeSpan.FromSeconds(Goal == null ? 0 : left / Speed);

    NavWorld World => (isInCellar ? Underground : Ground).Value;
    float Speed => runs ? RunSpeed : WalkSpeed;

    /// <summary>A place on the ground, counted from the corner of the village.</summary>
    public static Position OnLand(float x, float z) => PlaceOf(new(x, z), null);

    /// <summary>Whether nobody stands there upright, as on a gully's wall.</summary>
    public static bool IsSteep(Vector2 at)
    {
        const float near = 8, steepest = 0.5f;

        return new Vector2(Land.Height(at.X + near, at.Y) - Land.Height(at.X - near, at.Y), Land.Height(at.X, at.Y + near) - Land.Height(at.X, at.Y - near)).Length()
            > 2 * near * steepest;
    }

    /// <summary>The same below the village.</summary>
    public static Position InCellar(Vector3 at) => new(Names.Regions.Cellar, at.X, at.Y, at.Z);

    /// <summary>Nobody reaches from the cellar into the land above it.</summary>
    public static float Distance(Position a, Position b) => a.IsDungeon == b.IsDungeon ? Vector2.Distance(OnMap(a), OnMap(b)) : float.PositiveInfinity;

    /// <param name="shortOf">How far before it he stops.</param>
    public void To(Position goal, float shortOf = 0)
    {
        Settle();
        var way = OnMap(goal) - at;
        var length = way.Length();
        (left, onward) = (Math.Max(0, length - shortOf), false);
        if (length == 0)
            return;
        direction = way / length;
        if (SkillFacing.TryAngleOf(direction.X, direction.Y, out var yaw))
            Angle = DirectionWord.Of(yaw);
    }

    /// <summary>The same, round a tree or whatever else stands between: as far as the first corner of the way.</summary>
    public void Around(Position goal, float shortOf = 0)
    {
        if (CornerBefore(goal, shortOf) is { } corner)
            To(corner);
        else
            To(goal, shortOf);
    }

    // None where he can walk straight there, or nobody can without a long way round.
    Position? CornerBefore(Position goal, float shortOf)
    {
        const int places = 1500;
        const double milliseconds = 20;

        Settle();
        if (footing is not { Valid: true } floor || isInCellar != goal.IsDungeon)
            return null;
        var to = OnMap(goal);
        var end = Vector2.Lerp(at, to, Math.Max(0, 1 - shortOf / Math.Max(Vector2.Distance(at, to), 0.1f)));
        if (IsFree(end))
            return null;
        lock (Stepping)
        {
            World.Zones = Walls;
            var planner = new NavPathPlanner(World) { MaxExpanded = places, MaxMilliseconds = milliseconds };
            // Its rooms are wide, and the way down the stairs is long.
            if (isInCellar)
                planner.Spacing = 2 * NavPathPlanner.Grid;
            var path = planner.Plan(floor.X, floor.Y, floor.Z, to.X, isInCellar ? goal.Y : float.NaN, to.Y);
            return path.Found ? Reached(new(path.Corners[1].X, path.Corners[1].Z), path.Corners[1].Y) : null;
        }
    }

    /// <summary>
    /// The next stretch of somebody who finds his way himself. Where his pictures or his line are slow, he asks for it before he is at the corner
    /// here: then he turns there, since something may stand beside it.
    /// </summary>
    public void GoOn(Position goal)
    {
        const float early = 1; // seconds

        Settle();
        if (!onward && left > 0 && left <= Speed * early && !IsFree(OnMap(goal)))
            for (; left > 0 && Step(Math.Min(left, Stride)); left -= Stride)
            {
            }
        To(goal);
    }

    bool IsFree(Vector2 goal)
    {
        if (footing is not { Valid: true } floor)
            return true;
        lock (Stepping)
        {
            World.Zones = Walls;
            return NavPathPlanner.FrameWalks(World, floor, goal.X, goal.Y);
        }
    }

    /// <summary>A place beside him where one can stand: walls and trees end the way there.</summary>
    public Position Aside(Vector2 way)
    {
        var other = new Walk(0, 0) { Walls = Walls };
        other.Leap(Place);
        var length = way.Length();
        if (length > 0)
            other.direction = way / length;
        for (; length > 0 && other.Step(Math.Min(length, Stride)); length -= Stride)
        {
        }
        return other.Place;
    }

    /// <summary>The same, left of where he has walked to.</summary>
    /// <param name="ahead">And so far before him.</param>
    public Position ToTheSide(float far, float ahead = 0) => Aside(ahead * direction + far * (direction == default ? Vector2.UnitX : new(-direction.Y, direction.X)));

    public void ChangePace(float run)
    {
        Settle();
        runSpeed = run;
    }

    /// <summary>False when he stands there himself.</summary>
    public bool LookAt(Position there)
    {
        var way = OnMap(there) - OnMap(Place);
        if (!SkillFacing.TryAngleOf(way.X, way.Y, out var yaw))
            return false;
        Turn(DirectionWord.Of(yaw));
        return true;
    }

    /// <summary>He has stood there since before the world began.</summary>
    internal void Stand(float x, float z) => at = new(x, z);

    /// <summary>He is there at once.</summary>
    public void Leap(Position place)
    {
        (at, left, onward, isInCellar) = (OnMap(place), 0, false, place.IsDungeon);
        footing = Locate(place.Y);
    }

    /// <summary>Goes on until he stops.</summary>
    public void Onward(ushort angle)
    {
        Settle();
        (left, onward) = (float.MaxValue, true);
        Face(angle);
    }

    public void Turn(ushort angle)
    {
        Settle();
        if (!onward)
            left = 0;
        Face(angle);
    }

    public void Stop(ushort angle)
    {
        Settle();
        (left, onward) = (0, false);
        Face(angle);
    }

    public void Stop() => Stop(Angle);

    Position Reached(Vector2 at, float? height) =>
        isInCellar ? new(Names.Regions.Cellar, at.X, height ?? footing?.Y ?? 0, at.Y) : PlaceOf(at, height);

    public static Vector2 OnMap(Position place) => place.IsDungeon ? new(place.X, place.Z) : Land.CornerOf(place.Region) + new Vector2(place.X, place.Z);

    static Position PlaceOf(Vector2 at, float? height)
    {
        var (column, row) = (MathF.Floor(at.X / MapConstants.RegionSize), MathF.Floor(at.Y / MapConstants.RegionSize));
        return new((ushort)(Land.Origin + (int)row * 256 + (int)column),
            at.X - column * MapConstants.RegionSize, height ?? Land.Height(at.X, at.Y), at.Y - row * MapConstants.RegionSize);
    }

    void Face(ushort angle)
    {
        Angle = angle;
        SkillFacing.Direction(DirectionWord.ToYaw(angle), out var x, out var z);
        direction = new(x, z);
    }

    NavState Locate(float height)
    {
        lock (Stepping)
            return World.Locate(at.X, height, at.Y, out var floor) ? floor : NavState.None;
    }

    // What he has walked is behind him; a new stretch begins here.
    void Settle()
    {
        footing ??= Locate(Land.Height(at.X, at.Y));
        var now = ServerTime.Seconds;
        if (left == 0 || Speed == 0)
        {
            since = now;
            return;
        }
        if (now < since)
            return;
        var walked = Math.Min(left, Math.Max((float)(now - since) * Speed, ShortestStep));
        since = Math.Max(now, since + walked / Speed);
        left -= walked;
        for (; walked > 0; walked -= Stride)
            if (!Step(Math.Min(walked, Stride)))
            {
                left = 0;
                return;
            }
    }

    bool Step(float length)
    {
        var next = at + direction * length;
        if (footing is not { Valid: true } floor)
        {
            at = next; // off the land nothing stops him
            return true;
        }
        int result;
        lock (Stepping)
        {
            World.Zones = Walls;
            result = World.Step(ref floor, next.X, floor.Y, next.Y, NavWorld.PlayerFlag);
        }
        (footing, at) = (floor, new(floor.X, floor.Z));
        return (result & (NavStep.Failed | NavStep.Blocked)) == 0;
    }
}
