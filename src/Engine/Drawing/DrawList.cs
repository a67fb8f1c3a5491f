using System.Numerics;
using System.Runtime.InteropServices;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine.Drawing;

/// <summary>
/// What one camera draws: the items in its view, with equal ones together. The values of all objects go to the device
/// in one piece.
/// </summary>
static class DrawList
{
    const int TexelsOfBone = 3;

    /// <summary>In place of a part: a run of the shapes' indices.</summary>
    const int ShapeRun = -1;

    static readonly List<Batch> Batches = [];
    static Vector4[] texels = new Vector4[4096], bones = new Vector4[4096];
    static int texelsUsed, bonesUsed;
    // Sent since the frame's cameras began.
    static int texelsOfFrame, bonesOfFrame;
    static int drawing; // number of the running one
    static int posing; // rises when bones may have moved, or what was sent of them is gone
    static GpuTexels? objectTexels, boneTexels;
    static ShapeVertex[] shapes = new ShapeVertex[1024];
    static int[] shapeIndices = new int[2048];
    static int shapesUsed, shapeIndicesUsed;

    // The values of the running batch's objects that have none of their own.
    static readonly Vector4[] Common = new Vector4[GpuTexels.Bones * 4];

    static DrawList() => Gpu.Stopping += static () =>
    {
        objectTexels?.Dispose();
        boneTexels?.Dispose();
        (objectTexels, boneTexels) = (null, null);
    };

    /// <summary>The triangles of all <see cref="ShapeRenderer"/>s in the running drawing.</summary>
    public static Mesh Shapes { get => field.Lives() ? field : field = new("shapes"); private set; } = null!;

    /// <summary>Nothing moves until all cameras have drawn: who was posed for one of them is posed for all.</summary>
    public static bool IsStill
    {
        get;
        set
        {
            field = value;
            posing++;
            if (!value)
                return;
            // A frame that needs as much as the last one goes out in one piece.
            Expect(texelsOfFrame, bonesOfFrame);
            (texelsOfFrame, bonesOfFrame) = (0, 0);
        }
    }

    /// <summary>The running camera shows everything the wrong way round, as a water mirror does.</summary>
    public static bool IsViewMirrored { get; set; }

    /// <summary>Draws everything that the last look found.</summary>
    public static void Draw(Vector3 eye)
    {
        Clear();
        var items = RenderList.Items;
        var once = RenderList.Once;
        foreach (var place in DrawOrder.Of(eye))
            if (place < 0)
                Add(once[~place]);
            else
                Add(items[place]);
        Send();
    }

    /// <summary>Draws the parts of a mesh now, each with a material and a pass of its own.</summary>
    public static void DrawNow(Mesh mesh, ReadOnlySpan<(Material Material, int Pass)> parts, in Matrix4x4 place)
    {
        Clear();
        for (var part = 0; part < parts.Length; part++)
            AddNow(mesh, part, parts[part].Material, parts[part].Pass, place, null, null);
        Send();
    }

    /// <summary>Draws objects of the scene now, into what is bound; their values go to the device in one piece.</summary>
    public static void DrawNow(List<Renderer> renderers, Material material, int pass)
    {
        Clear();
        foreach (var renderer in renderers)
            if (renderer.Mesh.Lives())
                for (var part = 0; part < renderer.Mesh.Parts.Length; part++)
                    AddNow(renderer.Mesh, part, material, pass, renderer.Transform.World, null, renderer);
        Send();
    }

    /// <summary>Writes an object's own values behind its place.</summary>
    /// <param name="copy">Which of many copies, when the block holds a value for each.</param>
    public static void WriteValues(ShaderVariant variant, PropertyBlock? block, Span<Vector4> to, int copy = 0)
    {
        for (var i = 0; i < variant.Objects.Length; i++)
        {
            var (name, floats, _) = variant.Objects[i];
            var value = Common[i];
            if (block != null && block.Get(name) is { IsEmpty: false } own)
            {
                if (own.Length >= (copy + 1) * floats)
                    own = own.Slice(copy * floats, floats);
                for (var part = 0; part < Math.Min(floats, own.Length); part++)
                    value[part] = own[part];
            }
            to[ShaderText.PlaceTexels + i] = value;
        }
    }

    /// <summary>Takes up what the material gives to objects without values of their own.</summary>
    public static void SetCommon(ShaderVariant variant, Material material)
    {
        for (var i = 0; i < variant.Objects.Length; i++)
        {
            var (name, _, value) = variant.Objects[i];
            var given = material.Values.Get(name);
            if (given.IsEmpty)
                given = Shader.Globals.Get(name);
            for (var part = 0; part < Math.Min(4, given.Length); part++)
                value[part] = given[part];
            Common[i] = value;
        }
    }

    static void Add(in DrawItem item)
    {
        if (item.Material.Gone || item.Mesh.Gone)
            return;
        var owner = item.Owner;
        if (owner is ShapeRenderer shape)
        {
            AddShape(item, shape);
            return;
        }
        var skinned = owner is { BoneCount: > 0 };
        var block = owner != null ? owner.Block : item.Block;
        var mirrored = RenderList.IsMirrored(item.Slot);
        var variant = item.Material.Variant(item.Material.Shader.ScenePass, skinned);
        var shared = block is { IsEmpty: false } && variant.Reads(block) ? block : null;
        MakeRoom(Math.Max(1, item.Copies) * variant.Texels, skinned ? owner : null);
        if (Batches.Count == 0 || item.Copies > 0 || !Batches[^1].Takes(item, variant, shared, mirrored))
            Begin(item.Mesh, item.Part, item.Material, variant, shared, mirrored);
        if (item.Copies > 0)
        {
            var all = Grow(item.Copies * variant.Texels, item.Copies);
            RenderList.OnceTexels.Slice(item.CopiesAt, all.Length).CopyTo(all);
            return;
        }
        var to = Grow(variant.Texels);
        RenderList.PlaceOf(item.Slot).CopyTo(to);
        if (variant.Objects.Length > 0)
            WriteValues(variant, block, to);
        WriteBones(variant, owner, to);
    }

    static void AddShape(in DrawItem item, ShapeRenderer shape)
    {
        var order = shape.IndicesOf(item.Part);
        var variant = item.Material.Variant(item.Material.Shader.ScenePass, false);
        var block = shape.Block is { IsEmpty: false } own && variant.Reads(own) ? own : null;
        MakeRoom(variant.Texels, null);
        if (Batches.Count == 0 || !Batches[^1].TakesShape(item, variant, block))
        {
            Begin(item.Mesh, ShapeRun, item.Material, variant, block, mirrored: false);
            CollectionsMarshal.AsSpan(Batches)[^1].Run = new(shapeIndicesUsed, 0);
            var to = Grow(variant.Texels);
            RenderList.WritePlace(Matrix4x4.Identity, to);
            WriteValues(variant, shape.Block, to);
        }
        // The parts share their vertices.
        if (shape.Posed.In != drawing)
        {
            shape.Posed = (drawing, shapesUsed);
            shape.Vertices.CopyTo(Growing.Take(ref shapes, ref shapesUsed, shape.Vertices.Length));
        }
        var all = Growing.Take(ref shapeIndices, ref shapeIndicesUsed, order.Length);
        for (var i = 0; i < order.Length; i++)
            all[i] = order[i] + shape.Posed.Start;
        ref var batch = ref CollectionsMarshal.AsSpan(Batches)[^1];
        batch.Run = batch.Run with { Count = batch.Run.Count + order.Length };
    }

    static void AddNow(Mesh mesh, int part, Material material, int pass, in Matrix4x4 place, PropertyBlock? block, Renderer? posed)
    {
        var variant = material.Variant(pass, posed?.BoneCount > 0);
        MakeRoom(variant.Texels, posed);
        Begin(mesh, part, material, variant, block, place.GetDeterminant() < 0);
        var to = Grow(variant.Texels);
        RenderList.WritePlace(place, to);
        WriteValues(variant, block, to);
        WriteBones(variant, posed, to);
    }

    /// <summary>Draws what there is so far when more doesn't fit on the device.</summary>
    static void MakeRoom(int texels, Renderer? posed)
    {
        // While all stands still, those that were sent stay there.
        var bones = posed == null || IsStill && posed.BoneCount > 0 && posed.Posed.In == posing ? 0 : posed.BoneCount * TexelsOfBone;
        if (texelsUsed + texels <= Math.Min(objectTexels?.Room ?? 0, Gpu.LargestTexels) && bonesUsed + bones <= Math.Min(boneTexels?.Room ?? 0, Gpu.LargestTexels))
            return;
        Send();
        Clear();
        Expect(texels, bones);
    }

    static void Expect(int texels, int bones)
    {
        if (texels > (objectTexels ??= new(GpuTexels.Objects)).Room)
            objectTexels.Turn(Math.Min(texels, Gpu.LargestTexels / GpuTexels.Parts));
        if (bones <= (boneTexels ??= new(GpuTexels.Bones)).Room)
            return;
        boneTexels.Turn(Math.Min(bones, Gpu.LargestTexels / GpuTexels.Parts));
        posing++;
    }

    static void Clear()
    {
        // What a failure kept from being sent isn't there for others either.
        if (!IsStill || bonesUsed > 0)
            posing++;
        drawing++;
        Batches.Clear();
        (texelsUsed, bonesUsed, shapesUsed, shapeIndicesUsed) = (0, 0, 0, 0);
    }

    static void Begin(Mesh mesh, int part, Material material, ShaderVariant variant, PropertyBlock? block, bool mirrored)
    {
        Batches.Add(new() { Mesh = mesh, Part = part, Material = material, Variant = variant, Block = block, Mirrored = mirrored, First = texelsUsed });
        if (variant.Objects.Length > 0)
            SetCommon(variant, material);
    }

    static Span<Vector4> Grow(int size, int copies = 1)
    {
        if (texelsUsed + size > texels.Length)
            Array.Resize(ref texels, Math.Max(texelsUsed + size, texels.Length * 2));
        texelsUsed += size;
        CollectionsMarshal.AsSpan(Batches)[^1].Copies += copies;
        return texels.AsSpan(texelsUsed - size, size);
    }

    static void WriteBones(ShaderVariant variant, Renderer? owner, Span<Vector4> to)
    {
        if (!variant.IsSkinned)
            return;
        // The parts of a mesh share one pose, and so do all meshes of a figure.
        ref var posed = ref owner!.Posed;
        if (posed.In != posing)
        {
            var size = owner.BoneCount * TexelsOfBone;
            if (bonesUsed + size > bones.Length)
                Array.Resize(ref bones, Math.Max(bonesUsed + size, bones.Length * 2));
            owner.Pose(bones.AsSpan(bonesUsed, size));
            posed = (posing, boneTexels!.Next + bonesUsed);
            bonesUsed += size;
        }
        to[^1] = new(posed.Start, 0, 0, 0);
    }

    static void Send()
    {
        if (Batches.Count == 0)
            return;
        (texelsOfFrame, bonesOfFrame) = (texelsOfFrame + texelsUsed, bonesOfFrame + bonesUsed);
        var first = objectTexels!.Next;
        objectTexels.Write(texels.AsSpan(0, texelsUsed));
        if (bonesUsed > 0)
            boneTexels!.Write(bones.AsSpan(0, bonesUsed));
        bonesUsed = 0;
        if (shapeIndicesUsed > 0)
            Shapes.SetShapes(shapes.AsSpan(0, shapesUsed), shapeIndices.AsSpan(0, shapeIndicesUsed));
        Batch last = default;
        foreach (ref readonly var batch in CollectionsMarshal.AsSpan(Batches))
        {
            if (batch.Material != last.Material || batch.Block != last.Block || batch.Variant != last.Variant)
            {
                GpuState.Apply(batch.Material.State);
                batch.Variant.Use(batch.Material.Values, batch.Block);
            }
            GpuState.Mirror(batch.Mirrored != IsViewMirrored);
            batch.Variant.SetFirst(first + batch.First);
            if (batch.Part == ShapeRun)
                batch.Mesh.DrawRun(batch.Run);
            else
                batch.Mesh.Draw(batch.Part, batch.Copies);
            last = batch;
        }
    }

    struct Batch
    {
        public Mesh Mesh;
        public Material Material;
        public ShaderVariant Variant;
        public PropertyBlock? Block;
        public int Part, First, Copies;
        public MeshPart Run;
        public bool Mirrored;

        public readonly bool Takes(in DrawItem item, ShaderVariant variant, PropertyBlock? block, bool mirrored) =>
            Mesh == item.Mesh && Material == item.Material && Variant == variant && Block == block && Part == item.Part && Mirrored == mirrored;

        public readonly bool TakesShape(in DrawItem item, ShaderVariant variant, PropertyBlock? block) =>
            Part == ShapeRun && Material == item.Material && Variant == variant && Block == block;
    }
}
