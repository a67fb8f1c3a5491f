using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>On whose side everybody in sight is: who may be attacked, and what his name's colour tells of it.</summary>
public sealed partial class PvpSides : IDisposable
{
    readonly GameData data;
    readonly WorldServices services;
    readonly WorldPeople people;
    readonly Myself my;
    readonly WorldModels models;
    readonly PkContext pk;
    readonly Dictionary<uint, PkCharacter> characters = [];

    public PvpSides(GameData data, WorldServices services, WorldLine line, WorldPeople people, Myself my, WorldModels models)
    {
        (this.data, this.services, this.people, this.my, this.models) = (data, services, people, my, models);
        pk = new() { Wars = models.GuildWars, FortressRelation = FortressRelation };
        services.OnSpawn(SpawnStep.Sides, (_, record) => Note(record));
        services.OnSpawn(SpawnStep.Colour, (entity, _) => Recolor(entity));
        people.Leaving += entity => characters.Remove(entity.UniqueId);
        people.PetRenamed += pet =>
        {
            if (characters.TryGetValue(pet.UniqueId, out var record))
                record.Name = pet.Name ?? "";
        };
        my.PlateChanged += () => platesDueAt = 0;
        HandleUpdates(line);
        ZyrCombatFeature.BindPk(pk, characters);
        ZyrOptimizeCloth.InputsOf = ClothInputs;
    }

    public void Dispose()
    {
        ZyrCombatFeature.UnbindPk(pk);
        ZyrOptimizeCloth.InputsOf = null;
    }

    /// <summary>What the rules know of the player's side, as it is now.</summary>
    public PkContext Rules
    {
        get
        {
            RefreshMe();
            return pk;
        }
    }

    bool FortressWarHere => services.FortressWarHere;
    bool IDefendFortress => models.Fortresses.IsDefender(models.Guild.Id);

    /// <summary>Takes back what the last place knew of the player.</summary>
    public void Forget()
    {
        pk.WarGuildIds.Clear();
        pk.Engaged = "";
    }

    /// <summary>Who that is as the rules see him, me included; null for pets and strangers.</summary>
    public PkCharacter? PkPlayer(uint uid)
    {
        if (uid == my.UniqueId)
            return uid == 0 ? null : RefreshMe();
        if (!characters.TryGetValue(uid, out var record) || !record.IsPlayer)
            return null;
        record.InMyParty = InMyParty(record.Name);
        return record;
    }

    /// <summary>A pet with whoever owns and rides it now.</summary>
    public PkCharacter? PkCos(ZyrEntity? pet)
    {
        const int horse = 1;

        if (pet == null || !characters.TryGetValue(pet.UniqueId, out var record) || record.IsPlayer)
            return null;
        record.Owner = PkPlayer(record.OwnerUid);
        record.Rider = record.CosType != horse || pet.Rider is not { } rider ? null : PkPlayer(rider.UniqueId);
        return record;
    }

    public bool IsMyPet(ZyrEntity entity) => models.Pets.Get(entity.UniqueId) != null;

    /// <param name="name">In its exact letters.</param>
    public bool InMyParty(string? name)
    {
        if (name != null)
            foreach (var member in models.Party.Members)
                if (member.Name == name)
                    return true;
        return false;
    }

    /// <summary>Whether a player or pet may be attacked, whether asking the player could change that, and whom that would be about.</summary>
    /// <param name="forced">Although it makes the player an offender.</param>
    public (PkVerdict Verdict, bool Askable, string? Name) Judge(ZyrEntity prey, bool forced)
    {
        var rules = Rules;
        if (prey.Kind == SpawnKind.Player)
            return PkPlayer(prey.UniqueId) is not { } them ? (PkVerdict.Silent, false, prey.DisplayName)
                : (PkRules.AttackPlayer(rules, them, forced), !forced && PkRules.AttackPlayer(rules, them, forced: true) == PkVerdict.Attack, them.Name);
        if (PkCos(prey) is not { } pet)
            return default;
        var mine = IsMyPet(prey);
        return (PkRules.AttackCos(rules, pet, mine, forced), !forced && PkRules.AttackCos(rules, pet, mine, forced: true) == PkVerdict.Attack,
            pet.Owner?.Name ?? prey.DisplayName);
    }

    /// <summary>May my pet attack it? Guards only where I may attack them, too.</summary>
    public PkVerdict JudgeForPet(ZyrEntity? prey) => !prey.Lives() ? PkVerdict.Silent : prey.Kind switch
    {
        SpawnKind.Cos => PkRules.PetAttackCos(Rules, PkCos(prey), forced: false),
        SpawnKind.Player => PkRules.PetAttackPlayer(Rules, PkPlayer(prey.UniqueId), forced: false),
        SpawnKind.Guard when IsFortressPrey(prey) => PkVerdict.Attack,
        _ => PkVerdict.Silent,
    };

    /// <summary>A guard or structure that I may attack. Ruins are nobody's prey any more.</summary>
    public bool IsFortressPrey(ZyrEntity entity) =>
        entity is { Dead: false, Hp: > 0 } && ZyrFortressTargetsFeature.Attackable(entity.UniqueId, FortressWarHere, IDefendFortress, pk.Relation);

    /// <summary>What the pointer tells of a guard or structure.</summary>
    public HoverPick HoverFortress(ZyrEntity entity)
    {
        if (ZyrFortressTargetsFeature.Find(entity.UniqueId) is not { } target)
            return new(HoverCursorRules.Keep, true);
        var relation = pk.Relation(target.GuildId);
        if (target.Kind == SpawnKind.Guard)
            return new(HoverCursorRules.Guard(FortressWarHere, models.Guild.Id, relation), true);
        var cursor = HoverCursorRules.Structure(new(FortressWarHere, (int)entity.Hp, models.Guild.Id, IDefendFortress, target.Headquarters, relation, target.State), out var unhovered);
        return new(cursor, !unhovered);
    }

    /// <summary>What decides about a player's outfit in fights of many; null for those of whom nothing is known.</summary>
    OptimizeCloth.Inputs? ClothInputs(ZyrEntity entity)
    {
        if (entity.Kind != SpawnKind.Player || PkPlayer(entity.UniqueId) is not { } record)
            return null;
        var options = Options.ZyrOptions.Current;
        return new(my.Character.PkFlag, record.Team, FortressWarHere, options.Video[options.Profile].Values[OptionSet.OptimizeOutfitSlot],
            record.GuildName != null, models.Guild.Id, pk.Relation(record.GuildId), IDefendFortress, models.Fortresses.DefenderCount > 0, Current: 0);
    }

    /// <summary>What a player's head mark depends on.</summary>
    public (bool Found, ZyrPagesFeature.MarkInputs Inputs) MarkInputsOf(ZyrEntity? entity)
    {
        const int guildAtWar = 16;

        if (entity == null || PkPlayer(entity.UniqueId) is not { } record)
            return default;
        return (true, new(record.MarkFlags, record.Cape, record.JobState, (PkRules.Flags(pk, record) & guildAtWar) != 0));
    }

    /// <summary>How a guild stands to the player's.</summary>
    int FortressRelation(uint guild) =>
        FortressWarSides.Relation(models.Fortresses, FortressWarHere, models.Guild.Id, guild, other => models.Guild.FindUnionGuild(other) != null);

    PkCharacter RefreshMe()
    {
        var (self, me) = (pk.Me, my.Character);
        (self.Name, self.JobState, self.Cape, self.Team, self.PvpState) = (me.Name ?? "", my.JobState, me.FreePvp, me.PkFlag, me.PvpState);
        (self.GuildName, self.GuildId) = models.Guild is { Name.Length: > 0 } guild ? (guild.Name, guild.Id) : (null, 0);
        (self.MarkFlags, self.SiegePost) = (me.AutoInvestExp, models.Guild.Find(me.Name)?.SiegePosition ?? 0);
        self.InMyParty = InMyParty(self.Name);
        (pk.Level, pk.FortressWarHere) = (me.Level, FortressWarHere);
        return self;
    }

    void Note(SpawnedObject record)
    {
        if (record.Kind == SpawnKind.Cos)
            characters[record.UniqueId] = new()
            {
                Name = people.PetName(record), JobState = record.OwnerJobState, PvpState = record.PvpState,
                CosType = record.Ref?.Type.T4 ?? 0, OwnerName = record.OwnerName ?? "", OwnerUid = record.OwnerUniqueId,
            };
        if (record.Kind != SpawnKind.Player)
            return;
        characters[record.UniqueId] = new()
        {
            IsPlayer = true, Name = record.Name ?? "", JobState = record.JobState, PvpState = record.PvpState, Cape = record.PvpCape, Team = record.PkFlag,
            GuildName = string.IsNullOrEmpty(record.GuildName) ? null : record.GuildName, GuildId = record.GuildId,
            SiegePost = record.SiegePost, MarkFlags = record.MarkFlags,
        };
        if (record.JobState == JobSuitRules.None)
            PkRules.ApplySpawnGuildFlag(pk.WarGuildIds, record.GuildId, record.GuildWarFlag);
    }
}
