using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Knows what the region around the player changes about how he sees others, and hides their names and guilds there.
/// </summary>
/// <param name="myMark">The mark over the player's own head.</param>
public sealed class ZyrRegionViewFeature(Func<byte>? myMark = null) : WorldFeature
{
    /// <summary>Somebody may join a party or guild, or get a title: all are looked at again this often.</summary>
    const float SweepSeconds = 1;
    const int MaxRegionSuits = 2048;

    // What each region last told of suits, for the moment between a teleport and its rules.
    readonly Dictionary<ushort, byte> regionSuits = [];
    string hiddenName = RegionViewProtocol.DefaultHiddenName;
    float sweepWait;

    /// <summary>The player was teleported, and the rules of the new place haven't come yet.</summary>
    bool awaitsRules;

    public static ZyrRegionViewFeature? Current { get; private set; }

    /// <summary>The rules where the player stands; none without the feature.</summary>
    public static RegionViewProtocol.View Now => Current?.View ?? default;
    public RegionViewProtocol.View View { get; private set; }

    Guild? MyGuild => World.Models.Guild is { Exists: true } guild ? guild : null;

    /// <summary>Somebody is out of sight because the player is away.</summary>
    public static bool AfkHidden(ZyrEntity? entity) => Current is { } rules && entity != null && rules.HidesWhileAway && !rules.IsMine(entity);

    /// <summary>The region doesn't let the player do anything with somebody.</summary>
    public static bool MenuRefused(ZyrEntity? entity) => Current is { View.NamesMode: not RegionViewProtocol.ModeNone and var mode } rules && entity.Lives() &&
        HideOthersRules.TargetMenuRefused(mode, entity.Kind == SpawnKind.Player, entity.Kind != SpawnKind.Player || rules.OnMySide(entity, mode));

    public static bool WhisperRefused(string? name) => name != null && Current is { View.NamesMode: not RegionViewProtocol.ModeNone and var mode } rules &&
        HideOthersRules.WhisperRefused(mode, name == rules.hiddenName, rules.InMyParty(name), rules.IsGuildMember(name), rules.InMyUnion(name));

    public override void Tick(float deltaTime)
    {
        if (View.NamesMode == RegionViewProtocol.ModeNone)
            return;
        sweepWait -= Math.Max(0, deltaTime);
        if (sweepWait <= 0)
            Sweep();
    }

    protected override void Attached()
    {
        On(RegionViewProtocol.Opcode, OnView);
        Listen(() => World.Spawned += OnSpawned, () => World.Spawned -= OnSpawned);
        Listen(() => World.TeleportStarted += OnTeleportStarted, () => World.TeleportStarted -= OnTeleportStarted);
        Current = this;
    }

    protected override void Detached()
    {
        View = default;
        Sweep();
        Current = null;
    }

    bool HidesWhileAway => HideOthersRules.AfkHides(View.AfkHideMs, myMark?.Invoke() ?? 0);
    uint MyId => World.Me?.UniqueId ?? World.Player?.UniqueId ?? 0;
    byte MyCape => World.Player?.PvpCape ?? RegionViewProtocol.CapeNone;

    void OnView(Packet packet)
    {
        if (!RegionViewProtocol.Read(packet, out var told))
        {
            Log.Warning($"[ZyrMobile] region view: a 0x{packet.Opcode:X4} that does not read");
            return;
        }
        if (regionSuits.Count < MaxRegionSuits || regionSuits.ContainsKey(told.Region))
            regionSuits[told.Region] = told.Suits;
        View = told;
        if (told.NamesMode != RegionViewProtocol.ModeNone)
            hiddenName = World.ClientSettings?.GetString(RegionViewProtocol.HiddenNameSetting, null) is { Length: > 0 } name ? name : RegionViewProtocol.DefaultHiddenName;
        // Whoever has come into sight since the teleport was judged by the rules of the place before.
        if (awaitsRules)
            foreach (var entity in World.Entities)
                if (entity.Lives())
                    entity.SetMask(null);
        awaitsRules = false;
        Sweep();
    }

    void OnSpawned(ZyrEntity entity) => Apply(entity, isPlayer: false);

    void OnTeleportStarted()
    {
        awaitsRules = true;
        if (regionSuits.TryGetValue(World.TeleportRegion, out var suits))
            View = View with { Suits = suits };
    }

    void Sweep()
    {
        sweepWait = SweepSeconds;
        foreach (var entity in World.Entities)
            Apply(entity, isPlayer: false);
        if (World.Player is { } me)
            Apply(me, isPlayer: true);
    }

    void Apply(ZyrEntity entity, bool isPlayer)
    {
        if (!entity.Lives())
            return;
        if (isPlayer || entity.Kind is SpawnKind.Player or SpawnKind.Cos)
            MaskName(entity, View.NamesMode);
        if (isPlayer || entity.Kind is SpawnKind.Player or SpawnKind.Guard)
            SetGuildLabel(entity);
    }

    void MaskName(ZyrEntity entity, byte mode)
    {
        var isPet = entity.Kind == SpawnKind.Cos;
        if (mode != RegionViewProtocol.ModeNone && !(isPet ? IsPetOnMySide(entity, mode) : OnMySide(entity, mode)))
            entity.SetMask(isPet ? RegionViewProtocol.PetName : hiddenName, isPet ? hiddenName : null);
        // Others stay nameless until they come into sight anew.
        else if (IsMine(entity))
            entity.SetMask(null);
    }

    void SetGuildLabel(ZyrEntity entity)
    {
        var hidden = View.HideNames != RegionViewProtocol.ModeNone && (entity.Kind == SpawnKind.Guard
            ? IsGuardHidden(entity.UniqueId)
            : HideOthersRules.GuildLabelHidden(View.HideNames, OnMySide(entity, View.HideNames)));
        if (hidden == (entity.BrenxOrNull?.GuildHidden == true))
            return;
        entity.Brenx.GuildHidden = hidden;
        entity.BrenxChanged();
    }

    bool IsGuardHidden(uint uid)
    {
        var guild = ZyrFortressTargetsFeature.Find(uid)?.GuildId ?? 0;
        return HideOthersRules.GuardLabelHidden(View.HideNames, MyGuild != null, guild == MyGuild?.Id, guild != 0, MyGuild?.FindUnionGuild(guild) != null);
    }

    bool IsMine(ZyrEntity entity) => entity.IsMe || entity == World.Player;

    // The player belongs to himself also without a party or guild; only where nobody has a name, he has none either.
    bool OnMySide(ZyrEntity entity, byte mode)
    {
        if (IsMine(entity))
            return mode != RegionViewProtocol.ModeSolo;
        var guild = GuildOf(entity);
        return RegionViewProtocol.OnMySide(mode, InMyParty(entity.Name), guild != null && guild == MyGuild?.Id,
            guild is { } id && MyGuild?.FindUnionGuild(id) != null, entity.PvpCape, MyCape);
    }

    bool IsPetOnMySide(ZyrEntity entity, byte mode)
    {
        var pet = ZyrCombatFeature.PkRecord(entity.UniqueId);
        if (HideOthersRules.CosIsMine(pet?.OwnerUid ?? 0, MyId))
            return true;
        var owner = pet is { OwnerUid: not 0 } ? World.Find(pet.OwnerUid) : null;
        return HideOthersRules.PetOwnerOnMySide(mode, InMyParty(pet?.OwnerName), IsGuildMember(pet?.OwnerName),
            owner != null ? IsInMyUnion(owner) : IsUnionMaster(pet?.OwnerName), owner.Lives(), owner?.PvpCape ?? 0, MyCape);
    }

    /// <summary>Null for somebody without a guild.</summary>
    static uint? GuildOf(ZyrEntity entity) => ZyrCombatFeature.PkRecord(entity.UniqueId) is { IsPlayer: true } record
        ? string.IsNullOrEmpty(record.GuildName) ? null : record.GuildId
        : string.IsNullOrEmpty(entity.GuildName) ? null : entity.GuildId;

    bool InMyParty(string? name) => World.InParty && World.IsPartyMember(name);
    bool IsGuildMember(string? name) => !string.IsNullOrEmpty(name) && MyGuild?.Members.Exists(member => member.Name == name) == true;
    bool IsUnionMaster(string? name) => !string.IsNullOrEmpty(name) && MyGuild?.Union.Exists(guild => guild.MasterName == name) == true;
    bool IsInMyUnion(ZyrEntity entity) => GuildOf(entity) is { } guild && MyGuild?.FindUnionGuild(guild) != null;

    /// <summary>Of the other guilds only the masters are known by name, and whoever is in sight.</summary>
    bool InMyUnion(string name)
    {
        if (MyGuild is not { InUnion: true })
            return false;
        if (IsUnionMaster(name))
            return true;
        foreach (var entity in World.Entities)
            if (entity is { Gone: false, Kind: SpawnKind.Player } && entity.Name == name)
                return IsInMyUnion(entity);
        return false;
    }
}
