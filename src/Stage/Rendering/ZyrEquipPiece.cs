using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Rendering;

/// <summary>One item resource that a model wears, with all that was made for it.</summary>
public sealed class ZyrEquipPiece
{
    public string Path { get; init; } = "";
    /// <summary><see cref="ZyrEquipment.LayerBody"/> or <see cref="ZyrEquipment.LayerAvatar"/>.</summary>
    public int Layer { get; init; }
    public BsrResource Resource { get; init; } = new();
    /// <summary>1 hides the body meshes of its slots.</summary>
    public uint Method => Resource.Attachable?.Method ?? 0;
    /// <summary>It goes with the weapon when that is put away.</summary>
    public bool Weapon => Resource.Attachable is { } attach && ZyrEquipment.HidesWithWeapon(attach.AttachPoint);

    /// <summary>0 for pieces of a visual change.</summary>
    public uint ItemId { get; set; }
    public VisualChangeRow? Row { get; set; }

    /// <summary>One for each mesh that is drawn, in the resource's order.</summary>
    public List<Renderer> Renderers { get; } = [];
    /// <summary>Everything that goes when the piece is taken off.</summary>
    public List<SceneObject> Objects { get; } = [];

    /// <summary>Bones of its own, and what plays motions on them.</summary>
    public IReadOnlyDictionary<string, SceneObject>? Bones { get; set; }
    public ZyrAnimator? Animator { get; set; }
    /// <summary>By motion type.</summary>
    public IReadOnlyDictionary<uint, BanAnimation>? Clips { get; set; }
    public BanAnimation? Current { get; set; }

    /// <summary>Where its effects hang.</summary>
    public SceneObject? Anchor { get; set; }
    public bool Hidden { get; set; }

    /// <summary>The piece as a copy of the model wears it: it belongs to no item, so changing clothes leaves it on.</summary>
    internal ZyrEquipPiece Copy(CopyMap map)
    {
        var copy = new ZyrEquipPiece
        {
            Path = Path, Layer = Layer, Resource = Resource, Clips = Clips,
            Anchor = map.Of(Anchor), Animator = map.Of(Animator), Bones = (Bones as ZyrBones)?.Rebind(map),
        };
        copy.Renderers.AddRange(Renderers.Select(map.Of));
        copy.Objects.AddRange(Objects.Select(map.Of));
        if (copy.Animator != null)
            copy.Animator.Bones = copy.Bones;
        return copy;
    }
}
