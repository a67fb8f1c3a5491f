/*
 * Keeps what is known of each player's and companion's standing in fights, and colours names by
 * it. ObservePk hooks the packet handlers, RecordPk files whoever spawns under his unique id, and
 * the handlers then change those records or ask for new colours. RefreshNameColors runs once a
 * frame and does its work when something is due or recolorPlayers is set. My own standing is in
 * pk.Me, which PkSelf refills from my character and guild, so it has to run before a colour is
 * worked out.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Fights between players, and the colours of their names. What changes is noted by id; all others are looked at now and then.
public sealed partial class ZyrWorld
{
    /// <summary>
    /// Seconds of Clock.Real between two rounds.
    /// </summary>
    const double AllColorsEvery = 3, PlatesEvery = 1, CapesEvery = 0.5;

    readonly PkContext pk = new();
    /// <summary>
    /// Holds players and Cos alike, so whoever wants a player has to check IsPlayer.
    /// </summary>
    readonly Dictionary<uint, PkCharacter> pkCharacters = [];
    double colorsDueAt, platesDueAt, capesDueAt;
    bool recolorPlayers;

    /// <summary>As the server told it last: raging, untouchable, half seen.</summary>
    byte myBodyState;

    void ObservePk()
    {
        pk.FortressRelation = FortressRelation;
        // The combat feature gets these same objects, so a change to a record here is seen there
        // too.
        ZyrCombatFeature.BindPk(pk, pkCharacters);
        router.Observe(PkRules.State, OnPkState);
        router.Observe(PkRules.PvpMode, OnPvpModeAck);
        router.Observe(PkRules.GuildTag, OnGuildTag);
        // The packet names the member but gives no id, so the records are searched by name, and
        // only those of players.
        router.Observe(GuildProtocol.PositionChanged, packet =>
        {
            if (GuildProtocol.TryReadPositionChanged(packet, out var name, out var post))
                foreach (var (_, record) in pkCharacters)
                    if (record.IsPlayer && record.Name == name)
                        record.SiegePost = post;
        });
        router.Observe(PkRules.GuildFlag, packet =>
        {
            if (PkRules.TryReadGuildFlag(packet, out var flag, out var guild))
                PkRules.ApplyGuildFlag(pk.WarGuildIds, guild, flag);
        });
        router.Observe(GuildWarProtocol.WarList, packet =>
        {
            // Needs at least one byte, and the first must not be 0; then my own guild joins the
            // ones at war. An empty list adds nothing, but the names are recoloured in either
            // case.
            if (packet.GetBytes() is [not 0, ..])
                pk.WarGuildIds.Add(models.Guild.Id);
            recolorPlayers = true;
        });
        // With |= an update that changes no colour does not cancel a request made earlier in the
        // same frame.
        router.Observe(GuildProtocol.Update, packet => recolorPlayers |= PlayerNameColors.RecolorsOnGuildUpdate(packet.GetBytes()));
        router.Observe(PartyProtocol.Update, _ => recolorPlayers = true);
        router.Observe(PartyProtocol.Info, _ => recolorPlayers = true);
        router.Observe(JobSuitRules.StateUpdate, OnJobStateUpdate);
        router.Observe(BerserkRules.VuveLevelUpdate, OnVuveLevel);
        router.Observe(MovementNav.PlacedOpcode, OnPlaced);
    }

    /// <summary>
    /// Forgets wars and the opponent. Without a character, the body state falls back to 0.
    /// </summary>
    void ResetPk(MyCharacter? me)
    {
        pk.WarGuildIds.Clear();
        pk.Engaged = "";
        myBodyState = me?.BodyState ?? 0;
    }

    void RecordPk(SpawnedObject record)
    {
        // A Cos is judged by its owner's job, so it takes his job state and keeps his name and id.
        // A new spawn replaces an older record under the same id.
        if (record.Kind == SpawnKind.Cos)
            pkCharacters[record.UniqueId] = new()
            {
                Name = CosDisplayName(record), JobState = record.OwnerJobState, PvpState = record.PvpState,
                CosType = TypeOf(record).T4, OwnerName = record.OwnerName ?? "", OwnerUid = record.OwnerUniqueId,
            };
        if (record.Kind != SpawnKind.Player)
            return;
        pkCharacters[record.UniqueId] = new()
        {
            IsPlayer = true, Name = record.Name ?? "", JobState = record.JobState, PvpState = record.PvpState, Cape = record.PvpCape, Team = record.PkFlag,
            GuildName = string.IsNullOrEmpty(record.GuildName) ? null : record.GuildName, GuildId = record.GuildId,
            SiegePost = record.SiegePost, MarkFlags = record.MarkFlags,
        };
        // The war flag of a spawn counts only for someone without a job state.
        if (record.JobState == JobSuitRules.None)
            PkRules.ApplySpawnGuildFlag(pk.WarGuildIds, record.GuildId, record.GuildWarFlag);
    }

    void OnPkState(Packet packet)
    {
        const byte body = 4, pvp = 7, combat = 8;

        if (!PkRules.TryReadState(packet, out var uid, out var kind, out var value))
            return;
        if (kind == combat && uid == me.UniqueId)
            me.InCombat = value;
        if (kind == body && uid == me.UniqueId)
            myBodyState = value;
        // At my own death the pending selection is dropped, and the loading screen is set to its
        // rebirth mode.
        if (kind == LifeKind && value == DeadState && uid == me.UniqueId)
            (pendingSelect, loadingMode) = (0, LoadingScreen.ModeRebirth);
        // Only a change of the PvP state goes on to the name colours.
        if (kind != pvp)
            return;
        var name = SetPvpState(uid, value);
        RecolorNow(uid);
        if (value == 0 && name == pk.Engaged)
            pk.Engaged = "";
    }

    void OnPvpModeAck(Packet packet)
    {
        if (!PkRules.TryReadPvpMode(packet, out var uid, out var cape))
            return;
        // My cape is kept on my character, from where PkSelf copies it; that of others goes into
        // their record.
        if (uid == me.UniqueId)
            me.FreePvp = cape;
        else if (pkCharacters.TryGetValue(uid, out var record) && record.IsPlayer)
            record.Cape = cape;
        if (Find(uid) is { Kind: SpawnKind.Player } entity)
            entity.PvpCape = cape;
    }

    void OnGuildTag(Packet packet)
    {
        if (!PkRules.TryReadGuildTag(packet, out var uid, out var guild, out var name, out var post, out var flag))
            return;
        // The tag may come without a war flag; then the list of guilds at war stays as it is.
        if (flag is { } war)
            PkRules.ApplyGuildTagFlag(pk.WarGuildIds, guild, war);
        // An empty guild name is stored as null, as RecordPk does, so that having no guild has one
        // form.
        if (pkCharacters.TryGetValue(uid, out var record) && record.IsPlayer)
            (record.GuildName, record.GuildId, record.SiegePost) = (name.Length == 0 ? null : name, guild, post);
        Find(uid)?.GuildId = guild;
    }

    /// <returns>Whose it is, as far as he is known.</returns>
    string? SetPvpState(uint uid, byte value)
    {
        if (Find(uid) is { } entity)
            entity.PvpState = value;
        if (uid == me.UniqueId)
        {
            me.PvpState = value;
            return me.Name;
        }
        if (!pkCharacters.TryGetValue(uid, out var record))
            return null;
        record.PvpState = value;
        return record.Name;
    }

    void RecolorNow(uint uid)
    {
        if (Find(uid) is { Kind: SpawnKind.Player } entity)
            entity.SetNameColor(PlayerNameColor(entity));
    }

    /// <summary>Once a frame. Parties, guilds and wars change colours without telling whose.</summary>
    void RefreshNameColors()
    {
        var now = Clock.Real;
        // A full round at 10 s sets the colours due at 13 and the plates at 11. The rounds near 11
        // and 12 then renew only party membership and signs, and the one near 13 recolours again.
        // A set recolorPlayers does not wait for either time.
        if (!recolorPlayers && now < Math.Min(colorsDueAt, platesDueAt))
            return;
        var recolors = recolorPlayers || now >= colorsDueAt;
        // Cleared once its value is in recolors, so a request that comes later starts a new round.
        recolorPlayers = false;
        platesDueAt = now + PlatesEvery;
        // Brings pk.Me up to date before the loop, since each colour is worked out with pk.
        PkSelf();
        if (recolors)
            colorsDueAt = now + AllColorsEvery;
        // A player without a record is passed over; guards have none and only get their colour.
        foreach (var entity in entities.All)
            if (entity.Kind == SpawnKind.Player && pkCharacters.TryGetValue(entity.UniqueId, out var record))
            {
                record.InMyParty = InMyParty(record.Name);
                ShowFortressSigns(entity, record);
                if (recolors)
                    entity.SetNameColor(ColorOf(entity, record));
            }
            else if (recolors && entity.Kind == SpawnKind.Guard)
                entity.SetNameColor(GuardNameColor(entity));
        RefreshMyPlate(recolors);
    }

    void RefreshMyPlate(bool recolors)
    {
        if (!player.Lives())
            return;
        (player.GuildId, player.JobState, player.JobLevel, player.PvpState) = (models.Guild.Id, myJobState, me.JobLevel, me.PvpState);
        player.SetNameExtras(PlateKind.Me, VuveTitle(me.VuveLevel, data.GetObject(me.RefObjId), myTitleJobState),
            IsBeginner(me.AutoInvestExp) ? NameplateRules.BeginnerIcon : null, NameplateRules.JobIcon(myJobState), iconsByOwnNameOption: true);
        pk.Me.SiegePost = models.Guild.Find(me.Name)?.SiegePosition ?? 0;
        ShowFortressSigns(player, pk.Me);
        if (recolors)
            player.SetNameColor(ColorOf(player, pk.Me));
    }

    /// <summary>Once a frame. Where the server keeps the old capes, the action for free fights leaves the weapon sets again.</summary>
    void SweepOldPvpCape()
    {
        if (!BrenxLookOptions.OldPvpCape || Clock.Real < capesDueAt)
            return;
        capesDueAt = Clock.Real + CapesEvery;
        // Saves only when an action was in fact removed from the sets.
        SaveIf(sets.ClearAction(ActionProtocol.FreePvp) > 0);
    }

    uint PlayerNameColor(ZyrEntity entity)
    {
        // Called for others as well, because their colour depends on my own side in pk. An entity
        // without a record keeps the colour it has.
        var self = PkSelf();
        return (entity == player ? self : PkPlayer(entity.UniqueId)) is { } record ? ColorOf(entity, record) : entity.NameColorArgb;
    }

    uint ColorOf(ZyrEntity entity, PkCharacter record)
    {
        // Outside a job my suit counts as 0, whatever myJobState holds.
        var suit = JobSuitRules.InJob(myJobState) ? myJobState : (byte)0;
        var color = PlayerNameColors.Of(pk, record, entity == player, suit, ZyrArenaFeature.Running, IDefendFortress, entity.NameColorArgb, out var reason);
        // Keep leaves the case noted before, while the colour is returned all the same.
        if (reason != PlayerNameColors.Case.Keep)
            entity.NameCase = reason;
        return color;
    }

    bool InMyParty(string? name)
    {
        // The name has to match exactly, upper and lower case included; null belongs to no party.
        if (name != null)
            foreach (var member in party.Members)
                if (member.Name == name)
                    return true;
        return false;
    }

    /// <summary>What a player's head mark depends on.</summary>
    (bool Found, ZyrPagesFeature.MarkInputs Inputs) MarkInputsOf(ZyrEntity? entity)
    {
        const int guildAtWar = 16;

        if (entity == null || PkPlayer(entity.UniqueId) is not { } record)
            return default;
        // Bit 16 of the flags tells of a war: 18 & 16 gives 16, so it is set, while 3 & 16 gives
        // 0. My own mark comes from AutoInvestExp, that of others from their record.
        return (true, new(entity == player ? me.AutoInvestExp : record.MarkFlags, record.Cape, record.JobState, (PkRules.Flags(pk, record) & guildAtWar) != 0));
    }

    /// <summary>My side in fights between players, as it is now.</summary>
    PkCharacter PkSelf()
    {
        // The same object is refilled and returned at each call, so it is no snapshot to keep.
        var self = pk.Me;
        (self.Name, self.JobState, self.Cape, self.Team, self.PvpState) = (me.Name ?? "", myJobState, me.FreePvp, me.PkFlag, me.PvpState);
        (self.GuildName, self.GuildId) = models.Guild is { Name.Length: > 0 } guild ? (guild.Name, guild.Id) : (null, 0);
        self.InMyParty = InMyParty(self.Name);
        (pk.Level, pk.FortressWarHere) = (me.Level, FortressWarHere);
        return self;
    }

    PkCharacter? PkPlayer(uint uid)
    {
        // While my id is still 0, a question for 0 must not be answered with me.
        if (uid == me.UniqueId)
            return uid == 0 ? null : PkSelf();
        if (!pkCharacters.TryGetValue(uid, out var record) || !record.IsPlayer)
            return null;
        // Worked out at each request, because a party changes without touching the records.
        record.InMyParty = InMyParty(record.Name);
        return record;
    }
}
