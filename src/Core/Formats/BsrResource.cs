using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>A model resource: which files make up a model, and what happens to it while it is shown.</summary>
public sealed class BsrResource
{
    /// <summary>0 for a model that stands for itself; a compound of another type takes the boxes of all its parts.</summary>
    public uint Type { get; set; }
    /// <summary>1 for a woman's body.</summary>
    public uint GeneralB { get; set; }
    public string Name { get; set; } = "";
    public string? SkeletonPath { get; set; }
    public string? CollisionPath { get; set; }
    /// <summary>The bone of the wearer from which an item hangs.</summary>
    public string? AttachmentBone { get; set; }
    public bool DrawsBothFaces { get; set; }
    /// <summary>Least x, y and z, then greatest; or none.</summary>
    public float[]? BoundingBox { get; set; }

    public List<BsrMaterialSet> MaterialSets { get; } = [];
    public List<BsrMesh> Meshes { get; } = [];
    /// <summary>Paths of the animation clips.</summary>
    public List<string> Animations { get; } = [];
    public List<BsrAnimationGroup> AnimationGroups { get; } = [];
    public BsrAttachable? Attachable { get; set; }

    public List<BsrMaterialMod> MaterialMods { get; } = [];
    public List<BsrTextureAnimation> TextureAnimations { get; } = [];
    public List<BsrParticleSet> ParticleSets { get; } = [];
    /// <summary>-1 without an environment map, else its flags.</summary>
    public long EnvMapFlags { get; set; } = -1;

    /// <summary>All particles of the resource, whatever starts them.</summary>
    public IEnumerable<BsrParticle> Particles => ParticleSets.SelectMany(set => set.Mods).SelectMany(mod => mod);

    /// <summary>The first motion of that number in the groups of a name.</summary>
    public BsrAnimationEntry? Motion(string group, uint type)
    {
        foreach (var each in AnimationGroups)
            if (each.Name.Equals(group, StringComparison.OrdinalIgnoreCase))
                foreach (var entry in each.Entries)
                    if (entry.Type == type)
                        return entry;
        return null;
    }
}

public readonly record struct BsrMaterialSet(uint Id, string Path);

/// <param name="Flag">0 when <paramref name="HasFlag"/> is false.</param>
public readonly record struct BsrMesh(string Path, uint Flag, bool HasFlag);

public sealed class BsrAnimationGroup(string name)
{
    public string Name { get; } = name;
    public List<BsrAnimationEntry> Entries { get; } = [];
}

/// <summary>One motion of a group.</summary>
/// <param name="Type">Number in the game's table of motions.</param>
/// <param name="FileIndex">Index into <see cref="BsrResource.Animations"/>.</param>
public sealed record BsrAnimationEntry(uint Type, uint FileIndex, List<BsrAnimationEvent> Events);

/// <summary>Something that happens within a motion.</summary>
/// <param name="Time">Milliseconds from the motion's start.</param>
/// <param name="Type">1 a hit lands, 2 a foot steps.</param>
/// <param name="Unk">For steps: not 0 for the right foot.</param>
public readonly record struct BsrAnimationEvent(uint Time, uint Type, uint Index, uint Unk);

/// <summary>How an item is worn, or which parts of a body worn items hide.</summary>
/// <param name="AttachPoint">7 the right hand, 6 the left.</param>
/// <param name="Method">1 hides the body meshes of the same slots; at most 2.</param>
public sealed record BsrAttachable(int AttachPoint, uint Method, List<BsrAttachSlot> Slots);

/// <param name="SlotId">Equipment slot, below 15.</param>
public readonly record struct BsrAttachSlot(uint SlotId, uint MeshIndex);

/// <summary>Particles that start together.</summary>
public sealed class BsrParticleSet
{
    public const uint AmbientList = 1, MotionList = 2, LoopBit = 2;

    public uint List { get; set; }
    public uint Kind { get; set; }
    public int AnimType { get; set; }
    public string Group { get; set; } = "";
    public List<List<BsrParticle>> Mods { get; } = [];

    public bool Loops => (Kind & LoopBit) != 0;
    /// <summary>Runs as long as the model is shown.</summary>
    public bool Ambient => List == AmbientList && Loops;
}

public sealed class BsrParticle
{
    /// <summary>0: on the bone; else at the model, moved by <see cref="Position"/>.</summary>
    public uint Flag { get; set; }
    public string Path { get; set; } = "";
    public string Bone { get; set; } = "";
    public Vec3 Position { get; set; }
    /// <summary>Start in milliseconds within the motion.</summary>
    public uint Unk0 { get; set; }
    public uint Unk1 { get; set; }
    /// <summary>0, or how far in front of the light its visibility is tested, plus 1.</summary>
    public byte Probe { get; set; }
    /// <summary>Bit 0: only at night.</summary>
    public byte ProbeFlags { get; set; }
}
