using System.Diagnostics;
using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Formats;
using ZyrMobile.Net;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Practice.Servers;

/// <summary>Where a character is while he walks, as the server reckons it: straight on, through whatever stands there.</summary>
public sealed class Walk
{
    public const float WalkSpeed = 16, RunSpeed = 50;

    static readonly Vale Land = new();

    // Horizontal, counted from the corner of the village.
    Vector2 from, direction;
    float length;
    long began;
    bool runs = true;

    public Walk(float x, float z) => from = new(x, z);

    /// <summary>65535 is a full turn.</summary>
    public ushort Angle { get; private set; }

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
            return OnLand(from.X, from.Y);
        }
    }

    /// <summary>A place on the ground, counted from the corner of the village.</summary>
    public static Position OnLand(float x, float z)
    {
        var (column, row) = (MathF.Floor(x / MapConstants.RegionSize), MathF.Floor(z / MapConstants.RegionSize));
        return new((ushort)(Land.Origin + (int)row * 256 + (int)column),
            x - column * MapConstants.RegionSize, Land.Height(x, z), z - row * MapConstants.RegionSize);
    }

    public void To(Position goal)
    {
        Settle();
        var way = OnMap(goal) - from;
        length = way.Length();
        if (length == 0)
            return;
        direction = way / length;
        Angle = DirectionWord.Of(MathF.Atan2(direction.X, direction.Y));
    }

    /// <summary>He is there at once.</summary>
    public void Leap(Position place) => (from, length) = (OnMap(place), 0);

    /// <summary>Goes on until he stops.</summary>
    public void Onward(ushort angle)
    {
        Settle();
        length = float.MaxValue;
        Face(angle);
    }

    public void Turn(ushort angle)
    {
        Settle();
        Face(angle);
    }

    public void Stop(ushort angle)
    {
        Settle();
        length = 0;
        Face(angle);
    }

    static Vector2 OnMap(Position place) => Land.CornerOf(place.Region) + new Vector2(place.X, place.Z);

    void Face(ushort angle)
    {
        Angle = angle;
        var (x, z) = MathF.SinCos(DirectionWord.ToYaw(angle));
        direction = new(x, z);
    }

    // What he has walked is behind him; a new stretch begins here.
    void Settle()
    {
        var walked = Math.Min(length, (float)Stopwatch.GetElapsedTime(began).TotalSeconds * (runs ? RunSpeed : WalkSpeed));
        from += direction * walked;
        length -= walked;
        began = Stopwatch.GetTimestamp();
    }
}
