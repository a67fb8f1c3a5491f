using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace ZyrMobile.Engine.Drawing;

/// <summary>
/// Everything that may be drawn, in arrays that cameras run through: boxes for the view test, places ready for the
/// device, and items in drawing order. Only what changed since the last frame is worked on.
/// </summary>
static class RenderList
{
    const int PlaceTexels = ShaderText.PlaceTexels;

    static float[] x = [], y = [], z = [], sizeX = [], sizeY = [], sizeZ = [];
    static Vector4[] places = [];
    static uint[] layers = [];
    static int[] stamps = [];
    static int[] seenIn = [];
    static bool[] mirrored = [];
    static int slots;
    static readonly Stack<int> FreeSlots = new();

    static readonly List<Renderer> MovedOnes = [];
    static readonly List<ViewGroup> MovedGroups = [];
    static readonly List<Renderer> ChangedOnes = [];
    static readonly List<DrawItem> Joining = [];
    static List<DrawItem> items = [];
    static List<DrawItem> spare = [];
    static readonly List<int> SlotsInOrder = [];
    static bool itemsLeft;
    static int materialChanges = -1;

    // One-frame draws: their items, and texels for many copies at once.
    static readonly List<DrawItem> OnceItems = [];
    static readonly List<int> OnceSlots = [];
    static Vector4[] onceTexels = new Vector4[1024];
    static int onceUsed;
    static bool onceSorted;

    /// <summary>Number of the running view test, and of the last one before this frame.</summary>
    static int view, firstViewOfFrame;

    public static ReadOnlySpan<DrawItem> Items => CollectionsMarshal.AsSpan(items);
    /// <summary>The slot of each item once more: most are out of view, and this is all that is read of those.</summary>
    public static ReadOnlySpan<int> ItemSlots => CollectionsMarshal.AsSpan(SlotsInOrder);
    public static ReadOnlySpan<DrawItem> Once => CollectionsMarshal.AsSpan(OnceItems);
    public static ReadOnlySpan<Vector4> OnceTexels => onceTexels;

    public static ReadOnlySpan<Vector4> PlaceOf(int slot) => places.AsSpan(slot * PlaceTexels, PlaceTexels);
    public static bool IsMirrored(int slot) => mirrored[slot];
    public static Vector3 CenterOf(int slot) => new(x[slot], y[slot], z[slot]);
    public static bool IsInView(int slot) => seenIn[slot] == view;
    public static bool WasSeen(int slot) => seenIn[slot] > firstViewOfFrame;

    public static void Add(Renderer renderer)
    {
        renderer.Slot = TakeSlot();
        Changed(renderer);
    }

    public static void Remove(Renderer renderer)
    {
        GiveBack(renderer.Slot);
        itemsLeft = true;
        renderer.Slot = -1;
    }

    public static void Moved(Renderer renderer)
    {
        renderer.IsMoved = true;
        if (renderer.Group is not { } group)
            MovedOnes.Add(renderer);
        else if (group.Add(renderer))
            MovedGroups.Add(group);
    }

    /// <summary>Its place counts from now on, whatever group it was in.</summary>
    public static void Regrouped(Renderer renderer)
    {
        renderer.IsMoved = true;
        MovedOnes.Add(renderer);
    }

    /// <summary>No camera sees it until its place is taken over.</summary>
    public static void Darken(Renderer renderer)
    {
        if (renderer.Slot >= 0)
            layers[renderer.Slot] = 0;
    }

    /// <summary>Its mesh, parts or materials are others now.</summary>
    public static void Changed(Renderer renderer)
    {
        stamps[renderer.Slot]++;
        itemsLeft = true;
        if (!renderer.IsMoved)
            Moved(renderer);
        if (renderer.IsChanged)
            return;
        renderer.IsChanged = true;
        ChangedOnes.Add(renderer);
    }

    /// <summary>Draws a mesh in this frame only.</summary>
    public static void AddOnce(Mesh mesh, int part, Material material, in Matrix4x4 place, PropertyBlock? block, int layer, in Bounds bounds)
    {
        var slot = TakeSlot();
        OnceSlots.Add(slot);
        SetPlace(slot, place);
        SetBounds(slot, bounds);
        layers[slot] = 1u << layer;
        AddOnce(mesh, part, material, block, slot, 0, 0);
    }

    /// <summary>Makes room for ready texels of many copies.</summary>
    public static Span<Vector4> AddCopies(Mesh mesh, int part, Material material, PropertyBlock? block, int layer, in Bounds bounds,
        int copies, int texels, bool mirror)
    {
        var slot = TakeSlot();
        OnceSlots.Add(slot);
        SetBounds(slot, bounds);
        layers[slot] = 1u << layer;
        mirrored[slot] = mirror;
        if (onceUsed + copies * texels > onceTexels.Length)
            Array.Resize(ref onceTexels, Math.Max(onceUsed + copies * texels, onceTexels.Length * 2));
        AddOnce(mesh, part, material, block, slot, onceUsed, copies);
        onceUsed += copies * texels;
        return onceTexels.AsSpan(onceUsed - copies * texels, copies * texels);
    }

    public static void BeginFrame() => firstViewOfFrame = view;

    /// <summary>Forgets the one-frame draws.</summary>
    public static void EndFrame()
    {
        foreach (var slot in OnceSlots)
            GiveBack(slot);
        OnceSlots.Clear();
        OnceItems.Clear();
        onceUsed = 0;
    }

    /// <summary>Takes over what changed since the last time.</summary>
    public static void Settle()
    {
        if (Mesh.ChangedOnes.Count > 0)
            TakeMeshes();
        TakePlaces();
        if (materialChanges != Material.OrderVersion)
        {
            materialChanges = Material.OrderVersion;
            Reorder();
        }
        if (itemsLeft || ChangedOnes.Count > 0)
            TakeItems();
        if (!onceSorted)
            OnceItems.Sort();
        onceSorted = true;
    }

    /// <summary>Marks everything of some layers that touches a view.</summary>
    /// <param name="planes">Six, with the inside positive.</param>
    public static void Look(ReadOnlySpan<Plane> planes, uint mask)
    {
        view++;
        LookAtGroups(planes);
        const int Parts = 7;
        Span<Vector<float>> spread = stackalloc Vector<float>[6 * Parts];
        for (var i = 0; i < 6; i++)
        {
            var (normal, at) = (planes[i].Normal, i * Parts);
            (spread[at], spread[at + 1], spread[at + 2], spread[at + 3]) = (new(normal.X), new(normal.Y), new(normal.Z), new(planes[i].D));
            (spread[at + 4], spread[at + 5], spread[at + 6]) = (Vector.Abs(spread[at]), Vector.Abs(spread[at + 1]), Vector.Abs(spread[at + 2]));
        }
        for (var at = 0; at < slots; at += Vector<float>.Count)
        {
            var outside = Vector<int>.Zero;
            var (cx, cy, cz) = (new Vector<float>(x, at), new Vector<float>(y, at), new Vector<float>(z, at));
            var (ex, ey, ez) = (new Vector<float>(sizeX, at), new Vector<float>(sizeY, at), new Vector<float>(sizeZ, at));
            for (var i = 0; i < spread.Length && outside != Vector<int>.AllBitsSet; i += Parts)
            {
                var plane = spread.Slice(i, Parts);
                // Distance of the box's corner that lies furthest inside.
                var reach = cx * plane[0] + cy * plane[1] + cz * plane[2] + plane[3] + ex * plane[4] + ey * plane[5] + ez * plane[6];
                outside |= Vector.LessThan(reach, Vector<float>.Zero);
            }
            if (outside == Vector<int>.AllBitsSet)
                continue;
            for (var i = 0; i < Vector<float>.Count; i++)
                if (outside[i] == 0 && (layers[at + i] & mask) != 0)
                    seenIn[at + i] = view;
        }
    }

    /// <summary>The three columns by which shaders bring a point to its place.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void WritePlace(in Matrix4x4 place, Span<Vector4> texels)
    {
        texels[2] = new(place.M13, place.M23, place.M33, place.M43);
        texels[1] = new(place.M12, place.M22, place.M32, place.M42);
        texels[0] = new(place.M11, place.M21, place.M31, place.M41);
    }

    static void AddOnce(Mesh mesh, int part, Material material, PropertyBlock? block, int slot, int at, int copies)
    {
        var (high, low) = DrawItem.Order(material, mesh, part, int.MaxValue - 0xFFFF + (OnceItems.Count & 0xFFFF));
        OnceItems.Add(new(high, low, mesh, material, block, null, slot, part, stamps[slot], at, copies));
        onceSorted = false;
    }

    static int TakeSlot()
    {
        if (FreeSlots.TryPop(out var free))
            return free;
        if (slots == layers.Length)
        {
            // Room for whole vectors.
            var room = Math.Max(64, slots * 2);
            Array.Resize(ref x, room);
            Array.Resize(ref y, room);
            Array.Resize(ref z, room);
            Array.Resize(ref sizeX, room);
            Array.Resize(ref sizeY, room);
            Array.Resize(ref sizeZ, room);
            Array.Resize(ref places, room * PlaceTexels);
            Array.Resize(ref layers, room);
            Array.Resize(ref stamps, room);
            Array.Resize(ref seenIn, room);
            Array.Resize(ref mirrored, room);
        }
        return slots++;
    }

    static void GiveBack(int slot)
    {
        stamps[slot]++;
        layers[slot] = 0;
        seenIn[slot] = 0;
        FreeSlots.Push(slot);
    }

    static void TakePlaces()
    {
        foreach (var renderer in MovedOnes)
            TakePlace(renderer);
        MovedOnes.Clear();
    }

    public static void TakePlace(Renderer renderer)
    {
        renderer.IsMoved = false;
        var slot = renderer.Slot;
        if (slot < 0)
            return;
        ref readonly var world = ref renderer.Transform.World;
        SetPlace(slot, world);
        SetBounds(slot, renderer.WorldBounds);
        layers[slot] = LayersOf(renderer);
    }

    /// <summary>The same for one that is drawn where its bones are: only its box counts.</summary>
    /// <param name="figure">The place of the figure that it belongs to.</param>
    public static void TakeSkin(Renderer renderer, in Matrix4x4 figure)
    {
        renderer.IsMoved = false;
        var slot = renderer.Slot;
        if (slot < 0)
            return;
        // Only a place that has been read tells when it changes again.
        _ = renderer.Transform.World;
        mirrored[slot] = figure.GetDeterminant() < 0;
        SetBounds(slot, renderer.LocalBounds.Transform(figure));
        layers[slot] = LayersOf(renderer);
    }

    static uint LayersOf(Renderer renderer) => renderer.Hidden ? 0 : 1u << renderer.Owner.Layer;

    static void LookAtGroups(ReadOnlySpan<Plane> planes)
    {
        var left = 0;
        for (var i = 0; i < MovedGroups.Count; i++)
            if (!MovedGroups[i].Look(planes))
                MovedGroups[left++] = MovedGroups[i];
        MovedGroups.RemoveRange(left, MovedGroups.Count - left);
    }

    static void SetPlace(int slot, in Matrix4x4 world)
    {
        WritePlace(world, places.AsSpan(slot * PlaceTexels, PlaceTexels));
        mirrored[slot] = world.GetDeterminant() < 0;
    }

    static void SetBounds(int slot, in Bounds bounds)
    {
        (x[slot], y[slot], z[slot]) = (bounds.Center.X, bounds.Center.Y, bounds.Center.Z);
        (sizeX[slot], sizeY[slot], sizeZ[slot]) = (bounds.Extents.X, bounds.Extents.Y, bounds.Extents.Z);
    }

    // Meshes in use have other bounds or parts now.
    static void TakeMeshes()
    {
        foreach (ref readonly var item in Items)
            if (item.Mesh.IsChanged && item.Owner is { Slot: >= 0 } owner && stamps[item.Slot] == item.Stamp)
                Changed(owner);
        foreach (var mesh in Mesh.ChangedOnes)
            mesh.IsChanged = false;
        Mesh.ChangedOnes.Clear();
    }

    // A material's queue or blending changed: its items belong elsewhere.
    static void Reorder()
    {
        foreach (ref readonly var item in Items)
            if (item.Owner is { Slot: >= 0 } owner && stamps[item.Slot] == item.Stamp && owner.Slot == item.Slot &&
                DrawItem.Order(item.Material, item.Mesh, item.Part, owner.Id) != (item.High, item.Low))
                Changed(owner);
    }

    static void TakeItems()
    {
        Joining.Clear();
        foreach (var renderer in ChangedOnes)
        {
            renderer.IsChanged = false;
            if (renderer.Slot < 0 || renderer.DrawnMesh is not { Gone: false } mesh)
                continue;
            mesh.IsUsed = true;
            // An empty mesh may be filled later.
            for (var part = 0; part < Math.Max(1, renderer.PartCount); part++)
                if (renderer.MaterialOf(part) is { Gone: false } material)
                {
                    material.IsUsed = true;
                    var (high, low) = DrawItem.Order(material, mesh, part, renderer.Id);
                    Joining.Add(new(high, low, mesh, material, null, renderer, renderer.Slot, part, stamps[renderer.Slot]));
                }
        }
        ChangedOnes.Clear();
        Joining.Sort();

        // One merge drops the items that left and places those that joined.
        spare.Clear();
        var next = 0;
        foreach (ref readonly var item in Items)
        {
            if (stamps[item.Slot] != item.Stamp)
                continue;
            while (next < Joining.Count && Joining[next].CompareTo(item) < 0)
                spare.Add(Joining[next++]);
            spare.Add(item);
        }
        while (next < Joining.Count)
            spare.Add(Joining[next++]);
        (items, spare) = (spare, items);
        spare.Clear();
        SlotsInOrder.Clear();
        foreach (ref readonly var item in Items)
            SlotsInOrder.Add(item.Slot);
        Joining.Clear();
        itemsLeft = false;
    }
}
