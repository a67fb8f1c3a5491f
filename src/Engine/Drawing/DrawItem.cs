namespace ZyrMobile.Engine.Drawing;

/// <summary>One part of one object with its material.</summary>
/// <param name="High">Queue, then what keeps equal materials together, or blended ones apart.</param>
/// <param name="Low">Mesh and part, or the age.</param>
/// <param name="Copies">Where a one-frame draw keeps its ready texels; their number, or 0.</param>
readonly record struct DrawItem(ulong High, ulong Low, Mesh Mesh, Material Material, PropertyBlock? Block, Renderer? Owner,
    int Slot, int Part, int Stamp, int CopiesAt = 0, int Copies = 0) : IComparable<DrawItem>
{
    /// <summary>Queues above this are drawn far to near.</summary>
    public const int LastUnsortedQueue = 2500;

    public bool IsFarToNear => High >> 48 > LastUnsortedQueue;

    public int CompareTo(DrawItem other) => High != other.High ? High.CompareTo(other.High) : Low.CompareTo(other.Low);

    public static (ulong High, ulong Low) Order(Material material, Mesh mesh, int part, int age)
    {
        var queue = (ulong)Math.Clamp(material.QueueNow, 0, ushort.MaxValue) << 48;
        return material.State.IsBlended || queue >> 48 > LastUnsortedQueue
            ? (queue | 1ul << 47, (ulong)(uint)age << 32 | (uint)part)
            : (queue | (ulong)(uint)(material.Shader.Number & 0x7FFF) << 32 | (uint)material.Id, (ulong)(uint)mesh.Id << 32 | (uint)part);
    }
}
