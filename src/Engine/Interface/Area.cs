using System.Numerics;

namespace ZyrMobile.Engine.Interface;

/// <summary>A rectangle; y grows upwards from its bottom left corner.</summary>
public readonly record struct Area(float X, float Y, float Width, float Height)
{
    /// <summary>A whole texture.</summary>
    public static readonly Area One = new(0, 0, 1, 1);

    public static Area Between(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    public float Left => X;
    public float Bottom => Y;
    public float Right => X + Width;
    public float Top => Y + Height;
    public Vector2 Min => new(X, Y);
    public Vector2 Max => new(X + Width, Y + Height);
    public Vector2 Size => new(Width, Height);
    public Vector2 Center => new(X + Width / 2, Y + Height / 2);

    public bool Contains(Vector2 point) => point.X >= X && point.Y >= Y && point.X < Right && point.Y < Top;

    /// <summary>What both cover; empty where they don't meet.</summary>
    public Area Overlap(Area other)
    {
        var min = Vector2.Max(Min, other.Min);
        return Between(min, Vector2.Max(min, Vector2.Min(Max, other.Max)));
    }

    /// <summary>The smallest area that holds both.</summary>
    public Area With(Area other) => Between(Vector2.Min(Min, other.Min), Vector2.Max(Max, other.Max));
}

/// <summary>Widths along the four sides.</summary>
public readonly record struct Margins(float Left, float Bottom, float Right, float Top)
{
    public Margins(float all) : this(all, all, all, all) { }
}

/// <summary>Nine places in a rectangle.</summary>
public enum Alignment
{
    UpperLeft, UpperCenter, UpperRight,
    MiddleLeft, MiddleCenter, MiddleRight,
    LowerLeft, LowerCenter, LowerRight,
}

static class Alignments
{
    /// <summary>0 left, 0.5 centre, 1 right.</summary>
    public static float Across(this Alignment alignment) => (int)alignment % 3 / 2f;

    /// <summary>0 top, 0.5 middle, 1 bottom.</summary>
    public static float Down(this Alignment alignment) => (int)alignment / 3 / 2f;
}
