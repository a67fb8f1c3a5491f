/*
 * Turns the graphics below one canvas into a flat vertex buffer with batches over it. Renew is the
 * way in: it redraws stale graphics inside their own room, and where that can't be done, or the
 * order is stale, Gather walks the tree of rectangles again and copies unchanged quads from the
 * old buffer. Entries, batches and vertices run from lowest to topmost, and HitsAt walks them
 * backwards to find what was touched. One static scratch mesh serves all canvases, so no other
 * Make may come between a graphic's Make and its Write.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Engine.Interface;

/// <summary>
/// All quads of one canvas in drawing order, as the graphics card gets them. Changed graphics are rewritten in
/// their place; only a new order, a new mask or a longer text moves the others.
/// </summary>
sealed class CanvasMesh(Canvas canvas)
{
    // Hidden graphics keep their room until it makes up half of the buffer.
    const int MostHiddenQuads = 512;

    static readonly UiMesh mesh = new();

    readonly List<Graphic> stale = [];
    readonly List<DrawnBatch> batches = [];
    /// <summary>
    /// Gather swaps each pair, so that the last result can still be read while the new one is
    /// written.
    /// </summary>
    Entry[] entries = [], oldEntries = [];
    DrawnVertex[] vertices = [], oldVertices = [];
    int entryCount, oldEntryCount, quads, hiddenQuads, batchCount;
    Context around;

    /// <summary>How many meshes were made so far, everywhere.</summary>
    public static long Made { get; private set; }

    public bool OrderStale { get; set; } = true;
    public ReadOnlySpan<DrawnVertex> Vertices => vertices.AsSpan(0, quads * 4);
    public ReadOnlySpan<DrawnBatch> Batches => CollectionsMarshal.AsSpan(batches)[..batchCount];

    /// <summary>Quads written since the drawer last looked.</summary>
    public (int First, int End) Changed { get; set; }

    public void Note(Graphic graphic) => stale.Add(graphic);

    /// <summary>
    /// Place is only an index and may stem from an earlier Gather, so the entry there must name the
    /// same graphic.
    /// </summary>
    public bool Holds(Graphic graphic) =>
        !OrderStale && graphic.Drawer == this && graphic.Place < entryCount && entries[graphic.Place].Graphic == graphic;

    public void Renew()
    {
        // Remake sets OrderStale when a graphic no longer fits, which ends the loop, as Gather
        // then redraws the rest. A graphic noted twice is drawn once, since MeshStale is off by
        // then.
        for (var i = 0; i < stale.Count && !OrderStale; i++)
            if (stale[i].MeshStale && Holds(stale[i]))
                Remake(stale[i].Place);
        // With 1200 quads, 601 hidden ones bring a new Gather and 600 don't; with 800 quads it
        // takes 513.
        if (OrderStale || hiddenQuads > MostHiddenQuads && hiddenQuads > quads / 2)
            Gather();
        // What was marked while it was drawn waits for the next frame; the rest is done or gone.
        var waiting = 0;
        for (var i = 0; i < stale.Count; i++)
            if (stale[i].MeshStale && stale[i].Drawer == this)
                stale[waiting++] = stale[i];
        stale.RemoveRange(waiting, stale.Count - waiting);
    }

    public void Clear()
    {
        foreach (ref readonly var entry in entries.AsSpan(0, entryCount))
            if (entry.Graphic.Drawer == this)
                entry.Graphic.Drawer = null;
        Array.Clear(entries);
        stale.Clear();
        (entryCount, batchCount, quads, OrderStale) = (0, 0, 0, true);
    }

    /// <summary>Has everything drawn anew when other masks or transparencies lie above than before.</summary>
    public void CheckContext()
    {
        if (!around.Equals(Context.Above(canvas)))
            OrderStale = true;
    }

    /// <summary>Marks all texts, whose pictures are gone.</summary>
    public void MarkTexts()
    {
        foreach (ref readonly var entry in entries.AsSpan(0, entryCount))
            if (entry.Graphic is Label label)
                label.MarkMesh();
    }

    public void HitsAt(Vector2 point, List<UiHit> hits)
    {
        if (OrderStale)
            Renew();
        // Adds hits topmost first. A canvas drawn inside this one is asked at its place in the
        // order, even when this one takes no touches.
        for (var b = batchCount - 1; b >= 0; b--)
        {
            var batch = batches[b];
            if (batch.Below is { } below)
                below.Mesh.HitsAt(point, hits);
            else if (canvas.TakesTouches)
                for (var i = batch.FirstEntry + batch.EntryCount - 1; i >= batch.FirstEntry; i--)
                    if (entries[i].IsHit(point))
                        hits.Add(new(entries[i].Graphic.Owner, entries[i].Graphic));
        }
    }

    void Remake(int index)
    {
        ref var entry = ref entries[index];
        var graphic = entry.Graphic;
        Make(graphic);
        var slot = batches[entry.Batch].SlotOf(TextureOf(graphic));
        if (mesh.Quads > entry.Room || slot < 0)
        {
            // MeshStale stays set, so IsKept turns the graphic down and Gather draws it anew with
            // enough room.
            OrderStale = true;
            return;
        }
        // Equal means the flag is out of date: a graphic with room for 6 quads that stopped
        // running adds 6 to hiddenQuads, and takes them off when it runs again.
        if (entry.IsHidden == graphic.Runs)
        {
            entry.IsHidden = !graphic.Runs;
            hiddenQuads += entry.IsHidden ? entry.Room : -entry.Room;
        }
        graphic.MeshStale = false;
        entry.Slot = (byte)slot;
        Write(entry);
    }

    static void Make(Graphic graphic)
    {
        mesh.Clear();
        Made++;
        if (!graphic.Runs)
            return;
        try
        {
            graphic.Draw(mesh);
        }
        catch (Exception failure)
        {
            // Quads made before the failure are dropped. The callers go on with an empty mesh and
            // clear MeshStale, so a failing graphic isn't drawn again every frame.
            Log.Error($"\"{graphic.Owner.Name}\" could not be drawn", failure);
            mesh.Clear();
        }
    }

    static Texture? TextureOf(Graphic graphic) =>
        graphic.Runs && graphic.DrawnTexture is { Gone: false } texture ? texture : null;

    /// <summary>Writes the mesh as screen pixels; quads that can't be seen are left out.</summary>
    void Write(in Entry entry)
    {
        var into = vertices.AsSpan(entry.First * 4, entry.Room * 4);
        // Zeroes the rest of the room, so that quads of an earlier, longer content shrink to a
        // point and show nothing.
        into[(mesh.Quads > 0 ? Write(entry, into) : 0)..].Clear();
        var (first, end) = (entry.First, entry.First + entry.Room);
        // Equal ends mean that nothing is noted yet. Otherwise the range grows to span both: (10,
        // 14) and (2, 4) become (2, 14).
        Changed = Changed.First == Changed.End ? (first, end) : (Math.Min(Changed.First, first), Math.Max(Changed.End, end));
    }

    static int Write(in Entry entry, Span<DrawnVertex> into)
    {
        ref readonly var world = ref entry.Graphic.Rect.World;
        var visible = entry.Context.Visible;
        // Opacity in 256ths, so that full opacity changes nothing: 255 * 256 >> 8 is 255, while a
        // half gives 255 * 128 >> 8 = 127.
        var alpha = (uint)MathF.Round(256 * (entry.Context.Alpha?.Whole ?? 1));
        var isPlain = entry.Slot == 0 && !mesh.IsText;
        var slot = mesh.Repeats ? (byte)(entry.Slot | DrawnVertex.Repeats) : entry.Slot;
        var source = mesh.Vertices;
        var written = 0;
        for (var quad = 0; quad < source.Length; quad += 4)
        {
            var to = into.Slice(written, 4);
            Vector2 min = new(float.MaxValue), max = new(float.MinValue);
            for (var i = 0; i < 4; i++)
            {
                ref readonly var from = ref source[quad + i];
                var point = new Vector2(
                    from.Position.X * world.M11 + from.Position.Y * world.M21 + world.M41,
                    from.Position.X * world.M12 + from.Position.Y * world.M22 + world.M42);
                (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));
                to[i] = new()
                {
                    Position = point,
                    Uv = isPlain ? GlyphAtlas.White : from.Uv,
                    Color = from.Color & 0xffffff | ((from.Color >> 24) * alpha >> 8) << 24,
                    Slot = slot,
                    Cut = entry.Cut,
                };
            }
            // Quads outside the visible area, or without width or height, don't move written on,
            // so the next quad or the caller's Clear overwrites them.
            if (max.X > visible.Left && min.X < visible.Right && max.Y > visible.Bottom && min.Y < visible.Top && min.X < max.X && min.Y < max.Y)
                written += 4;
        }
        return written;
    }

    /// <summary>
    /// OrderStale is reset before the walk, so that a mark set while graphics are drawn outlasts it
    /// and brings another Gather.
    /// </summary>
    void Gather()
    {
        (entries, oldEntries) = (oldEntries, entries);
        (vertices, oldVertices) = (oldVertices, vertices);
        (entryCount, oldEntryCount) = (0, entryCount);
        (quads, hiddenQuads, batchCount, OrderStale) = (0, 0, 0, false);
        around = Context.Above(canvas);
        Gather((UiRect)canvas.Transform, around);
        // Graphics that were not taken again are released: their Place lies past the end or
        // belongs to another one now. Those that another canvas has taken meanwhile keep their new
        // Drawer.
        for (var i = 0; i < oldEntryCount; i++)
        {
            var graphic = oldEntries[i].Graphic;
            if (graphic.Drawer == this && (graphic.Place >= entryCount || entries[graphic.Place].Graphic != graphic))
                graphic.Drawer = null;
        }
        Array.Clear(oldEntries, 0, oldEntryCount);
        for (var i = batchCount; i < batches.Count; i++)
            batches[i].Clear();
        Changed = (0, quads);
    }

    /// <summary>
    /// Parents come before children and siblings go by index, so later ones lie on top. The context
    /// is passed by value, so that masks met in one branch don't reach its siblings.
    /// </summary>
    void Gather(UiRect rect, Context context)
    {
        if (rect.OwnCanvas is { } nested && nested != canvas)
        {
            nested.Mesh.CheckContext();
            if (!nested.OwnSorting)
                NextBatch().Below = nested;
            return;
        }
        // The right side is read first, so the group is linked to the one around it and then
        // becomes the nearest itself. Context.LetsThrough follows this chain.
        if (rect.Alpha is { } alpha)
            (alpha.Above, context.Alpha) = (context.Alpha, alpha);
        if (rect.Circle is { } circle)
            context.Circle = circle;
        if (rect.Graphic is { } graphic)
            Take(graphic, context);
        // Comes after Take, so that a clip cuts the children but not the graphic on its own
        // rectangle; the alpha and circle above hold for that graphic too.
        if (rect.Clip is { } clip)
            (clip.Above, context.Clip) = (context.Clip, clip);
        var children = rect.Owner.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].IsActive && children[i].Transform is UiRect child)
                Gather(child, context);
    }

    void Take(Graphic graphic, in Context context)
    {
        var texture = TextureOf(graphic);
        // Has to be found before Place is overwritten below, as it points into oldEntries.
        var kept = IsKept(graphic, context, texture) ? graphic.Place : -1;
        if (kept < 0)
            Make(graphic);
        var room = kept >= 0 ? oldEntries[kept].Room : RoomFor(graphic);
        // What follows a nested canvas needs a new batch, or it would be drawn under that canvas.
        var batch = batchCount > 0 && batches[batchCount - 1].Below == null ? batches[batchCount - 1] : NextBatch();
        if (!batch.Takes(texture, context))
            batch = NextBatch();
        if (entryCount == entries.Length)
            Array.Resize(ref entries, Math.Max(64, entries.Length * 2));
        // Grows to what is needed where doubling falls short: 1024 vertices with 250 quads in use
        // and 300 more to come become 2200, not 2048.
        if ((quads + room) * 4 > vertices.Length)
            Array.Resize(ref vertices, Math.Max(1024, Math.Max(vertices.Length * 2, (quads + room) * 4)));
        ref var entry = ref entries[entryCount];
        entry = new()
        {
            Graphic = graphic, First = quads, Room = room, Batch = batchCount - 1, Context = context,
            Slot = (byte)batch.SlotOf(texture), Cut = (byte)batch.CutOf(context),
        };
        if (kept >= 0)
            Keep(oldEntries[kept], entry);
        else
        {
            Write(entry);
            graphic.MeshStale = false;
        }
        (graphic.Drawer, graphic.Place) = (this, entryCount++);
        quads += room;
        batch.EntryCount++;
        batch.Quads += room;
    }

    /// <summary>Texts keep the room that they once needed, so that a changing number stays in its place.</summary>
    int RoomFor(Graphic graphic)
    {
        var needed = mesh.Quads;
        if (graphic is not Label || graphic.Drawer != this || graphic.Place >= oldEntryCount || oldEntries[graphic.Place].Graphic != graphic)
            return needed;
        var had = oldEntries[graphic.Place].Room;
        // 3 quads stay in a room of up to 8 (3 * 2 + 2), while a room of 9 shrinks to 3.
        return had >= needed && had <= needed * 2 + 2 ? had : needed;
    }

    bool IsKept(Graphic graphic, in Context context, Texture? texture)
    {
        if (graphic.MeshStale || graphic.Drawer != this || graphic.Place >= oldEntryCount)
            return false;
        ref readonly var old = ref oldEntries[graphic.Place];
        // Transforms aren't compared although the vertices are screen pixels, so whatever moves a
        // graphic must have it marked stale. A change between some texture and none is drawn anew,
        // because it decides which Uv Write picks.
        return old.Graphic == graphic && old.Context.Equals(context) && old.Slot == 0 == (texture == null);
    }

    void Keep(in Entry old, in Entry now)
    {
        var to = vertices.AsSpan(now.First * 4, now.Room * 4);
        oldVertices.AsSpan(old.First * 4, old.Room * 4).CopyTo(to);
        if (old.Slot == now.Slot && old.Cut == now.Cut)
            return;
        // Slot and cut are numbers within a batch, so a graphic that lands in another one may need
        // new ones. The Repeats bit belongs to its picture and stays.
        foreach (ref var vertex in to)
            (vertex.Slot, vertex.Cut) = ((byte)(vertex.Slot & DrawnVertex.Repeats | now.Slot), now.Cut);
    }

    DrawnBatch NextBatch()
    {
        if (batchCount == batches.Count)
            batches.Add(new());
        var batch = batches[batchCount++];
        batch.Clear();
        (batch.FirstQuad, batch.FirstEntry) = (quads, entryCount);
        return batch;
    }

    struct Entry
    {
        public Graphic Graphic;
        public int First, Room, Batch;
        public byte Slot, Cut;
        public bool IsHidden;
        public Context Context;

        public readonly bool IsHit(Vector2 point) =>
            Graphic.Runs && Graphic.TakesTouches && Graphic.Rect.Contains(point) && Context.LetsThrough(point) && PassesFilters(point);

        readonly bool PassesFilters(Vector2 point)
        {
            var components = Graphic.Owner.Components;
            for (var i = 0; i < components.Count; i++)
                if (components[i] is IHitFilter filter && components[i].Runs && !filter.IsHit(point))
                    return false;
            return true;
        }
    }
}
