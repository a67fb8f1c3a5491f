using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>
/// Everything that stands in the world: player, monster, NPC, pet, gate, drop. What the server says of it is kept here;
/// its model may come later.
/// </summary>
[UpdateOrder(late: FrameOrder.Entities)]
public sealed partial class ZyrEntity : Component, IKeyWalkMover, IWalkBody, IKnockdownBody, IEffectOwner, IClothOwner
{
    List<IEntityPart>? parts;

    public ZyrEntity() => walk = new(this);

    /// <summary>The server's id; 0 for what the game made by itself.</summary>
    public uint UniqueId { get; private set; }
    /// <summary>Rises with each entity made.</summary>
    public long CreationOrder => Id;
    public SpawnKind Kind { get; private set; }

    /// <summary>At its own feet, or at those of its mount: for what lies on the ground.</summary>
    public SceneObject Feet => field ??= new("Feet", Owner);

    /// <summary>The player's own character.</summary>
    public bool IsMe { get; set; }
    /// <summary>Its row in the object table.</summary>
    public uint RefObjId { get; set; }
    /// <summary>As the server knows it: for look-ups, requests and the party, whatever the player may read.</summary>
    public new string? Name { get; private set; }

    /// <summary>As the player reads it; the plate may say more.</summary>
    public string? DisplayName { get => IsMe ? field : mask.Name ?? field; set; }

    public byte Level { get; set; }
    /// <summary>As spawned; <see cref="MonsterRarity"/> reads it.</summary>
    public byte Rarity
    {
        get;
        set
        {
            field = value;
            ApplyScale();
        }
    }

    public byte MonsterMark { get; set; }

    /// <summary>Last known, 0 for unknown. Hits lower it before the server tells.</summary>
    public uint Hp { get; set; }
    public uint MaxHp { get; set; }
    /// <summary>When the server last told it.</summary>
    public double ServerHpAt { get; set; } = double.NegativeInfinity;

    /// <summary>Account that owns a drop, 0 when anybody may take it.</summary>
    public uint OwnerJid { get; set; }
    /// <summary>How it came into the world, as the server tells of single ones.</summary>
    public byte SpawnSource { get; set; }
    /// <summary>Radius of its body.</summary>
    public int BcRadius { get; set; }

    /// <summary>How skills and cloth treat such a body.</summary>
    public CharacterEffectInfo? EffectInfo { get; set; }

    /// <summary>Gives what a dimension gate tells now; null for anything else.</summary>
    public Func<DimensionGate.Texts>? Gate { get; set; }
    /// <summary>The event wall's zone, object row, and whether it is open.</summary>
    public uint EventZoneId { get; set; }
    public uint WallRefObjId { get; set; }
    public bool WallHidden { get; set; }

    ClothOwnerKind IClothOwner.Kind => Kind switch
    {
        SpawnKind.Player => ClothOwnerKind.Player,
        SpawnKind.Monster => ClothOwnerKind.Monster,
        SpawnKind.Item or SpawnKind.Portal => ClothOwnerKind.Object,
        _ => ClothOwnerKind.Character,
    };

    int IClothOwner.Rarity => MonsterRarity.Kind(Rarity);
    float IClothOwner.MoveSpeed => Speed;

    /// <summary>Player, monster, NPC, pet or guard.</summary>
    public static bool IsCharacterKind(SpawnKind kind) => kind <= SpawnKind.Guard;

    /// <param name="nameTag">What its plate says; null for none.</param>
    public void Init(uint uid, SpawnKind kind, string? displayName, string? nameTag, ZyrModel? model)
    {
        (UniqueId, Kind) = (uid, kind);
        Rename(displayName);
        Install(model);
        if (nameTag != null)
            MakePlate(nameTag);
        else if (Plate != null)
            Plate.OwnerUid = uid;
        RefreshBase();
    }

    /// <summary>The server calls it otherwise from now on.</summary>
    public void Rename(string? name) => Name = DisplayName = name;

    /// <summary>A teleport may give the player another id.</summary>
    public void ChangeUniqueId(uint uid)
    {
        if (uid == 0)
            return;
        UniqueId = uid;
        if (Plate != null)
            Plate.OwnerUid = uid;
    }

    /// <summary>Takes something along from now on.</summary>
    public void Join(IEntityPart part)
    {
        parts ??= [];
        if (parts.Contains(part))
            return;
        var after = parts.FindIndex(other => other.Step > part.Step);
        parts.Insert(after < 0 ? parts.Count : after, part);
    }

    public void Leave(IEntityPart part) => parts?.Remove(part);

    protected override void Update()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Entity);
        var seconds = Clock.Delta;
        if (Disappearing && FadedAway(seconds))
            return;
        TickMotions(seconds);
        TickWalk(seconds);
        for (var i = 0; i < parts?.Count; i++)
        {
            var part = parts[i];
            part.Tick(this, seconds);
            // It may have left.
            if (i < parts.Count && parts[i] != part)
                i--;
        }
        Animator?.Step(seconds);
    }

    protected override void LateUpdate()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.EntityLate);
        RefreshLook();
        EndSpeech();
        PlacePlate();
    }

    // Scenes hang fires and magic on actors whom nobody is to see, or who have no size.
    public bool HidesEffects => (hiddenBy & ~(HiddenBy.Actor | HiddenBy.Scale)) != HiddenBy.None;
    Bounds? IEffectOwner.Box => seenAsOne?.Box.Transform(Transform.World);
    bool IEffectOwner.IsShownTo(Camera camera) => !HidesEffects && InView(camera);
}
