using System.Numerics;

namespace ZyrMobile.Engine.Drawing;

/// <summary>Draws a mesh at the place of its object, each part with a material of its own.</summary>
public abstract class Renderer : Component
{
    Mesh? mesh;
    Material?[] materials = [null];
    PropertyBlock? properties;
    Bounds? bounds;
    bool hidden;
    (int In, int Start) posed;

    public Mesh? Mesh
    {
        get => mesh;
        set
        {
            if (mesh == value)
                return;
            mesh = value;
            Changed();
        }
    }

    /// <summary>The material of the first part.</summary>
    public Material? Material
    {
        get => materials[0];
        set => SetMaterial(0, value);
    }

    /// <summary>One for each part; parts beyond them are drawn with the last.</summary>
    public ReadOnlySpan<Material?> Materials => materials;

    /// <summary>Values that go before those of the materials. Made when first asked for; null takes them off.</summary>
    public PropertyBlock? Properties
    {
        get => properties ??= new();
        set => properties = value;
    }

    public bool HasProperties => properties is { IsEmpty: false };

    /// <summary>Keeps it from being drawn, whatever its own and its object's switches say.</summary>
    public bool Hidden
    {
        get => hidden;
        set
        {
            hidden = value;
            PlaceChanged();
        }
    }

    /// <summary>The box round it in the object's own space: the mesh's, unless one is set.</summary>
    public Bounds LocalBounds
    {
        get => bounds ?? mesh?.Bounds ?? default;
        set
        {
            bounds = value;
            PlaceChanged();
        }
    }

    public virtual Bounds WorldBounds => LocalBounds.Transform(Transform.World);

    /// <summary>Some camera had it in view when last it drew.</summary>
    public bool IsVisible => Slot >= 0 && RenderList.WasSeen(Slot);

    /// <summary>Those it moves with, which are looked at as one.</summary>
    public ViewGroup? Group
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (Slot >= 0)
                RenderList.Regrouped(this);
        }
    }

    /// <summary>Its place in the list of everything drawn, −1 while it isn't.</summary>
    internal int Slot { get; set; } = -1;
    internal bool IsMoved { get; set; }
    internal bool IsChanged { get; set; }
    internal PropertyBlock? Block => properties;
    internal Material? MaterialOf(int part) => materials[Math.Min(part, materials.Length - 1)];

    /// <summary>What goes into the list of everything drawn, and in how many parts.</summary>
    internal virtual Mesh? DrawnMesh => mesh;
    internal virtual int PartCount => mesh?.Parts.Length ?? 0;

    /// <summary>Bones that pose the mesh, and none for stiff ones.</summary>
    internal virtual int BoneCount => 0;

    public void SetMaterial(int part, Material? material)
    {
        if (part >= materials.Length)
        {
            var before = materials.Length;
            Array.Resize(ref materials, part + 1);
            materials.AsSpan(before).Fill(materials[before - 1]);
        }
        else if (materials[part] == material)
            return;
        materials[part] = material;
        Changed();
    }

    public void SetMaterials(params ReadOnlySpan<Material?> all)
    {
        if (all.SequenceEqual(materials))
            return;
        materials = all.IsEmpty ? [null] : all.ToArray();
        Changed();
    }

    /// <summary>The drawing that posed it last, and where its bones lie there.</summary>
    internal virtual ref (int In, int Start) Posed => ref posed;

    /// <summary>Writes the three columns of each bone's place in the world.</summary>
    internal virtual void Pose(Span<Vector4> texels) { }

    protected override void Enabled()
    {
        Transform.Watch(this);
        RenderList.Add(this);
    }

    protected override void Disabled()
    {
        Transform.Unwatch(this);
        RenderList.Remove(this);
    }

    protected internal override void PlaceChanged()
    {
        if (!IsMoved && Slot >= 0)
            RenderList.Moved(this);
    }

    protected internal override void Reattached()
    {
        if (Group is { } group && !Owner.IsBelow(group.Owner))
            Group = null;
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var other = (Renderer)source;
        (mesh, bounds, hidden) = (other.mesh, other.bounds, other.hidden);
        materials = [.. other.materials];
        if (other.HasProperties)
            Properties!.CopyFrom(other.properties!);
    }

    void Changed()
    {
        if (Slot >= 0)
            RenderList.Changed(this);
    }
}

/// <summary>Draws a stiff mesh.</summary>
public sealed class MeshRenderer : Renderer;
