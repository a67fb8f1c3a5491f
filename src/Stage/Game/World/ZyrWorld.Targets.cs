using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Who is chosen by keys and buttons, and what lies around to pick up.
public sealed partial class ZyrWorld
{
    readonly List<NearbyMonster> nearby = [];
    readonly List<GroundItem> groundItems = [];
    readonly ActionProtocol.SwitchSelector nextPlayer = new();
    readonly ActionProtocol.LevelFirstSelector nextMonster = new();

    /// <summary>The button for the next target chose the current one; any other choice begins a new round.</summary>
    bool targetFromSwitch;
    bool switchedToPlayer;

    /// <summary>The next enemy player, else the next monster.</summary>
    void NextTarget()
    {
        if (!player.Lives() || pendingSelect != 0 || ActionRefused())
            return;
        var at = player.Position;
        FindEnemyPlayers(except: null);
        var uid = nextPlayer.Pick(nearby, at.X, at.Y, at.Z, ActionProtocol.SwitchTargetRange, !switchedToPlayer || !targetFromSwitch);
        var wasPlayer = switchedToPlayer;
        switchedToPlayer = uid != 0;
        if (uid == 0)
        {
            FindMonsters();
            uid = nextMonster.Pick(nearby, at.X, at.Y, at.Z, ActionProtocol.SwitchTargetRange, wasPlayer || !targetFromSwitch);
        }
        if (SelectFound(uid, "the next target"))
            targetFromSwitch = true;
    }

    void KeyEnemyPlayer()
    {
        if (!player.Lives())
            return;
        var (at, selected) = (player.Position, target is { Kind: SpawnKind.Player } chosen ? chosen : null);
        FindEnemyPlayers(selected);
        var uid = ActionProtocol.EnemyUserPick(
            nearby, selected?.UniqueId ?? 0, selected == null ? -1 : Vector3.Distance(selected.Position, at), at.X, at.Y, at.Z);
        if (uid != 0)
            SelectByGameId(uid, "the enemy player key");
    }

    void FindEnemyPlayers(ZyrEntity? except)
    {
        nearby.Clear();
        PkSelf();
        foreach (var entity in entities.All)
            if (entity.Lives() && entity != player && entity.Kind == SpawnKind.Player && !ZyrCharacterSightFeature.SearchSkips(entity)
                && PkRules.AttackPlayer(pk, PkPlayer(entity.UniqueId), forced: false) == PkVerdict.Attack)
                AddNearby(entity, !entity.Dead && entity != except, 0);
    }

    void FindMonsters()
    {
        nearby.Clear();
        foreach (var entity in entities.All)
            if (entity.Lives() && entity.Kind == SpawnKind.Monster)
                AddNearby(entity, !entity.Dead, entity.Level);
    }

    void AddNearby(ZyrEntity entity, bool canBeChosen, int level) =>
        nearby.Add(new(entity.UniqueId, entity.Position.X, entity.Position.Y, entity.Position.Z, canBeChosen, level));

    bool SelectFound(uint uid, string source)
    {
        if (ActionProtocol.AutoSelectFor(uid, pendingSelect != 0, NpcWindowShows) != AutoSelectStep.Select || Find(uid) is not { } found)
            return false;
        var goesOn = targetFromSwitch;
        Select(found, source);
        targetFromSwitch = goesOn;
        return true;
    }

    void AutoSelectNearby()
    {
        if (!player.Lives())
            return;
        FindMonsters();
        var at = player.Position;
        SelectFound(ActionProtocol.NearestMonster(nearby, at.X, at.Y, at.Z, ActionProtocol.AutoSelectRange), "the automatic choice");
    }

    void PickupNearest()
    {
        if (!player.Lives())
            return;
        groundItems.Clear();
        foreach (var entity in entities.All)
            if (entity.Lives() && entity.Kind == SpawnKind.Item && entity.Owner.Get<ZyrDropItem>() is not { HiddenByDropper: true })
                groundItems.Add(new(entity.UniqueId, entity.Position.X, entity.Position.Y, entity.Position.Z, entity.OwnerJid));
        var at = player.Position;
        var nearest = ActionProtocol.NearestItem(groundItems, at.X, at.Y, at.Z);
        if (nearest < 0)
            return;
        var (uid, owner) = (groundItems[nearest].Uid, groundItems[nearest].OwnerJid);
        PickUp(uid, ActionProtocol.Pickup(owner, me.AccountJid, services.InParty, services.IsPartyMemberJid, player.Picking));
    }

    void PickUp(uint item, PickupVerdict verdict)
    {
        if (player is not { Gone: false, Dead: false })
            return;
        if (verdict == PickupVerdict.NotMine)
            services.ServerMessage(ServerMessages.Item, ActionProtocol.ItemOfOtherOne);
        else if (verdict == PickupVerdict.Pick && !ActionBusy && !ActionRefused())
            Send(CombatProtocol.Pickup(item));
    }

    /// <summary>My side in fights between players, as it is now.</summary>
    PkCharacter PkSelf()
    {
        var self = pk.Me;
        (self.Name, self.JobState, self.Cape, self.Team, self.PvpState) = (me.Name ?? "", myJobState, me.FreePvp, me.PkFlag, me.PvpState);
        (self.GuildName, self.GuildId) = MyGuild is { Name.Length: > 0 } guild ? (guild.Name, guild.Id) : (null, 0);
        self.InMyParty = InMyParty(self.Name);
        (pk.Level, pk.FortressWarHere) = (me.Level, pages?.FortressWarHere == true);
        return self;
    }

    PkCharacter? PkPlayer(uint uid)
    {
        if (uid == me.UniqueId)
            return uid == 0 ? null : PkSelf();
        if (!pkCharacters.TryGetValue(uid, out var record) || !record.IsPlayer)
            return null;
        record.InMyParty = InMyParty(record.Name);
        return record;
    }
}
