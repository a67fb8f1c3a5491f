using System.Numerics;

namespace ZyrMobile.Effects;

/// <summary>A living element of an effect. Elements are used again after their end: don't keep them.</summary>
public sealed class EffectInstance
{
    internal EffectSimulation Owner = null!;
    internal EffectNode Node = null!;
    internal Matrix4x4 Axes, Turned, ChildAxes;
    /// <summary>Place from <see cref="Origin"/> in the axes of what it moves with.</summary>
    internal Vector3 Offset, Origin, Speed;
    internal Vector3 Swing, Angles, TurnStep;
    /// <summary>Where it was in the last step, and how far it has come since.</summary>
    internal Vector3 Before, Moved;
    internal float SizeFactor, Shade, LookRate;
    internal int Life, LivingChildren, PlacedIn;
    internal uint Color;
    internal bool Alive;

    internal EffectInstance() { }

    /// <summary>Rises from element to element of a simulation; the first is 1.</summary>
    public int Id { get; internal set; }
    public int NodeIndex => Node.Index;
    /// <summary>The element that bore this one, which may have ended since; null for the root.</summary>
    public EffectInstance? Parent { get; internal set; }
    /// <summary>In steps; 1 in the step of its birth.</summary>
    public int Age { get; internal set; }

    public Vector3 Position { get; internal set; }
    /// <summary>Units a second, beside the movement of what it moves with.</summary>
    public Vector3 Velocity { get; internal set; }
    public Vector3 Scale { get; internal set; }
    /// <summary>0xAARRGGBB, faded with the whole effect.</summary>
    public uint Diffuse => Owner.Alpha == byte.MaxValue ? Color : Color & 0xFFFFFF | (Color >> 24) * Owner.Alpha / 255 << 24;
    /// <summary>Whether its colour has begun to change; until then it is solid.</summary>
    public bool DiffuseRan { get; internal set; }

    /// <summary>The element's axes in the world, row by row.</summary>
    public ref readonly Matrix4x4 Matrix => ref Axes;
    /// <summary>How it is turned in those axes, or in those of the camera.</summary>
    public ref readonly Matrix4x4 Shape => ref Turned;
}
