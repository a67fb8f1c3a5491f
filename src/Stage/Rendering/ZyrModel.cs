using System.Runtime.InteropServices;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Rendering;

/// <summary>A model of a game resource, on the scene object that holds all its parts.</summary>
public sealed class ZyrModel : Component
{
    /// <summary>Motions on something one sits on; they are the same in every family.</summary>
    public const string RideGroup = "cart";
    public const string DefaultGroup = "default";

    static readonly BsrResource None = new();

    // Whoever sets out or stops asks for the same few again and again.
    readonly Dictionary<(string? Group, uint Type, bool UseFamily), Motion?> motions = [];

    /// <summary>Shared by all models of it; never changed.</summary>
    public BsrResource Resource { get; set; } = None;
    public ZyrSkeleton? Skeleton { get; set; }
    /// <summary>There with a skeleton.</summary>
    public ZyrAnimator? Animator { get; set; }

    /// <summary>One for each mesh of the resource, in its order; null where that mesh is missing.</summary>
    public List<Renderer?> BaseParts { get; } = [];
    /// <summary>What it wears, in the order it was put on.</summary>
    public List<ZyrEquipPiece> Pieces { get; } = [];

    /// <summary>Motions that the weapon in hand asks for; null for <see cref="DefaultGroup"/>.</summary>
    public string? WeaponGroup { get; set; }
    /// <summary>Motions that its clothes ask for; they go first.</summary>
    public string? MotionFamily
    {
        get;
        set
        {
            field = value;
            motions.Clear();
        }
    }
    public SetModelState? Sets { get; set; }

    /// <summary>Between these bones a weapon's trail is drawn; one pair a hand.</summary>
    public SceneObject?[] TrailStart { get; } = new SceneObject?[2];
    public SceneObject?[] TrailEnd { get; } = new SceneObject?[2];

    /// <summary>Plays a motion in place of all others; false when the model lacks it.</summary>
    public bool Play(uint type, bool loop, float startMs = 0) => Play(type, WeaponGroup ?? DefaultGroup, loop, startMs);

    public bool Play(uint type, string? group, bool loop, float startMs = 0)
    {
        if (Animator == null || FindClip(type, group) is not { } clip)
            return false;
        Animator.Play(clip, loop, startMs);
        return true;
    }

    public BanAnimation? FindClip(uint type, string? group) => FindClip(type, group, true, out _);
    public BanAnimation? FindClip(uint type, string? group, out string? family) => FindClip(type, group, true, out family);

    /// <param name="useFamily">Look among the motions that the clothes ask for first.</param>
    /// <param name="family">The group in which the clip was found.</param>
    public BanAnimation? FindClip(uint type, string? group, bool useFamily, out string? family)
    {
        ref var motion = ref CollectionsMarshal.GetValueRefOrAddDefault(motions, (group, type, useFamily), out _);
        motion ??= (useFamily && !Same(group, RideGroup) ? FindIn(MotionFamily, type) : null) ?? FindIn(group, type) ?? FindIn(DefaultGroup, type);
        family = motion?.Group;
        if (motion != null)
            Animator?.NoteKeys(motion.Clip, motion.Events);
        return motion?.Clip;
    }

    /// <summary>Shows or hides what it holds in its hands.</summary>
    public void ShowWeapon(bool show) => ZyrEquipment.ShowWeapon(this, show);

    /// <summary>Hides the parts of the body that its clothes cover, and shows the others.</summary>
    public void ApplyOcclusion()
    {
        using var probe = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.Occlusion);
        for (var i = 0; i < BaseParts.Count; i++)
            if (BaseParts[i] is { Gone: false } part)
                part.IsEnabled = !IsCovered((uint)i);
        foreach (var piece in Pieces)
            foreach (var renderer in piece.Renderers)
                renderer.IsEnabled = true;
        Animator?.RenderersChanged();
        Owner.Get<ZyrModelAlpha>()?.RenderersChanged();
    }

    protected override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var other = (ZyrModel)source;
        (Resource, WeaponGroup, MotionFamily, Sets) = (other.Resource, other.WeaponGroup, other.MotionFamily, other.Sets);
        Skeleton = other.Skeleton?.Rebind(map);
        Animator = map.Of(other.Animator);
        if (Animator != null)
            Animator.Bones = Skeleton?.Bones;
        BaseParts.AddRange(other.BaseParts.Select(map.Of));
        Pieces.AddRange(other.Pieces.Select(piece => piece.Copy(map)));
        for (var hand = 0; hand < TrailStart.Length; hand++)
            (TrailStart[hand], TrailEnd[hand]) = (map.Of(other.TrailStart[hand]), map.Of(other.TrailEnd[hand]));
    }

    static bool Same(string? a, string? b) => string.Equals(a, b, StringComparison.OrdinalIgnoreCase);

    Motion? FindIn(string? name, uint type)
    {
        if (name == null)
            return null;
        foreach (var group in Resource.AnimationGroups)
        {
            if (!Same(group.Name, name))
                continue;
            // The first entry of the motion decides for its group.
            foreach (var entry in group.Entries)
            {
                if (entry.Type != type)
                    continue;
                if (ZyrAnimationCache.Get(Resource.Animations[(int)entry.FileIndex]) is not { PcLoads: true } clip)
                    break;
                return new(clip, group.Name, entry.Events);
            }
        }
        return null;
    }

    bool IsCovered(uint mesh)
    {
        if (Resource.Attachable == null)
            return false;
        foreach (var own in Resource.Attachable.Slots)
            if (own.MeshIndex == mesh)
                foreach (var piece in Pieces)
                    if (piece.Method == 1 && piece.Resource.Attachable!.Slots.Exists(slot => slot.SlotId == own.SlotId))
                        return true;
        return false;
    }

    sealed record Motion(BanAnimation Clip, string Group, List<BsrAnimationEvent> Events);
}
