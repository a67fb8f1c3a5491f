using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace ZyrMobile.Engine.Drawing;

/// <summary>
/// Values for shaders, by name. On a renderer they go before those of its material. Several writers may
/// share a block: each sets its own names and leaves the others'.
/// </summary>
public sealed class PropertyBlock
{
    int[] names = new int[8];
    Slot[] slots = new Slot[8];
    float[] floats = new float[32];
    int count, used;
    readonly Material? owner;

    /// <param name="owner">The material that it belongs to.</param>
    internal PropertyBlock(Material? owner) => this.owner = owner;

    public PropertyBlock() { }

    /// <summary>Counts up with every change.</summary>
    public int Version { get; private set; }

    public bool IsEmpty => count == 0;

    public void Set(PropertyName name, float value) => Write(name, [value]);
    public void Set(PropertyName name, Vector3 value) => Write(name, [value.X, value.Y, value.Z]);
    public void Set(PropertyName name, Vector4 value) => Write(name, [value.X, value.Y, value.Z, value.W]);
    public void Set(PropertyName name, in Matrix4x4 value) =>
        Write(name, MemoryMarshal.Cast<Matrix4x4, float>(new ReadOnlySpan<Matrix4x4>(in value)));
    public void Set(PropertyName name, ReadOnlySpan<float> values) => Write(name, values);
    public void Set(PropertyName name, ReadOnlySpan<Vector4> values) => Write(name, MemoryMarshal.Cast<Vector4, float>(values));

    /// <summary>Sets a texture; null shows the shader's own.</summary>
    public void Set(PropertyName name, Texture? texture)
    {
        // The arrays may grow here.
        var at = Place(name);
        ref var slot = ref slots[at];
        if (ReferenceEquals(slot.Texture, texture))
            return;
        slot.Texture = texture;
        Version++;
    }

    /// <summary>The floats of a value, none when it isn't set.</summary>
    public ReadOnlySpan<float> Get(PropertyName name) => Get(name.Number);

    public float GetFloat(PropertyName name, float otherwise = 0) => Get(name) is [var first, ..] ? first : otherwise;

    public Vector4 GetVector(PropertyName name, Vector4 otherwise = default)
    {
        var values = Get(name);
        if (values.IsEmpty)
            return otherwise;
        Vector4 vector = default;
        for (var i = 0; i < Math.Min(4, values.Length); i++)
            vector[i] = values[i];
        return vector;
    }

    public Texture? GetTexture(PropertyName name) => GetTexture(name.Number);

    /// <summary>Adds all textures to the caller's set.</summary>
    public void CollectTextures(ISet<Texture> into)
    {
        foreach (ref readonly var slot in slots.AsSpan(0, count))
            if (slot.Texture.Lives())
                into.Add(slot.Texture);
    }

    public void Remove(PropertyName name)
    {
        var at = Find(name.Number);
        if (at < 0)
            return;
        // The freed floats stay with the freed slot for the next name.
        count--;
        names[at] = names[count];
        (slots[at], slots[count]) = (slots[count], slots[at]);
        slots[count].Texture = null;
        slots[count].Length = 0;
        Changed(name.Number);
    }

    public void Clear()
    {
        if (count == 0)
            return;
        Array.Clear(slots, 0, count);
        (count, used) = (0, 0);
        Changed(0);
    }

    public void CopyFrom(PropertyBlock other)
    {
        names = [.. other.names];
        slots = [.. other.slots];
        floats = [.. other.floats];
        (count, used) = (other.count, other.used);
        Changed(0);
    }

    /// <summary>The shader that was last asked whether it reads any of the values, and what it said.</summary>
    internal (ShaderVariant? Shader, int Version) AskedBy { get; set; }
    internal bool IsRead { get; set; }

    internal ReadOnlySpan<int> Names => names.AsSpan(0, count);

    internal ReadOnlySpan<float> Get(int name)
    {
        var at = Find(name);
        return at < 0 ? default : floats.AsSpan(slots[at].Start, slots[at].Length);
    }

    internal Texture? GetTexture(int name)
    {
        var at = Find(name);
        return at >= 0 && slots[at].Texture.Lives() ? slots[at].Texture : null;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    int Find(int name) => names.AsSpan(0, count).IndexOf(name);

    int Place(PropertyName name)
    {
        var at = Find(name.Number);
        if (at >= 0)
            return at;
        if (count == names.Length)
        {
            Array.Resize(ref names, count * 2);
            Array.Resize(ref slots, count * 2);
        }
        names[count] = name.Number;
        Version++;
        return count++;
    }

    void Write(PropertyName name, ReadOnlySpan<float> values)
    {
        // The arrays may grow here.
        var at = Place(name);
        ref var slot = ref slots[at];
        if (slot.Length == values.Length && values.SequenceEqual(floats.AsSpan(slot.Start, slot.Length)))
            return;
        if (values.Length > slot.Room)
        {
            var room = (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(4, values.Length));
            if (used + room > floats.Length)
                Array.Resize(ref floats, Math.Max(used + room, floats.Length * 2));
            (slot.Start, slot.Room) = (used, room);
            used += room;
        }
        slot.Length = values.Length;
        values.CopyTo(floats.AsSpan(slot.Start));
        Changed(name.Number);
    }

    void Changed(int name)
    {
        Version++;
        owner?.Changed(name);
    }

    struct Slot
    {
        public Texture? Texture;
        public int Start, Length, Room;
    }
}
