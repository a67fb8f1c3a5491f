using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The target: how one is chosen, and what the buttons below his window do.
public sealed partial class ZyrWorld
{
    /// <summary>Whoever is farther away, in units, is no target any more.</summary>
    const float TargetReach = 400;

    ZyrEntity? target;

    /// <summary>Who asked for the last selection, for the log.</summary>
    string selectSource = "";

    readonly List<NearbyMonster> nearby = [];
    readonly ActionProtocol.SwitchSelector nextPlayer = new();
    readonly ActionProtocol.LevelFirstSelector nextMonster = new();

    /// <summary>The button for the next target chose the current one; any other choice begins a new round.</summary>
    bool targetFromSwitch;
    bool switchedToPlayer;

    /// <summary>The selected one, if he is another player.</summary>
    ZyrEntity? MenuPlayer => target is { Gone: false, Kind: SpawnKind.Player } other && other != player ? other : null;

    /// <summary>The only place where the target changes.</summary>
    void SetTarget(ZyrEntity? entity)
    {
        var changed = entity != target;
        if (changed && entity != null)
        {
            if (entity.Kind != SpawnKind.Item)
                recentTarget = target?.UniqueId ?? 0;
            pets?.SelectByTarget(entity.UniqueId);
        }
        target = entity;
        ZyrNameplates.SelectedUid = entity?.UniqueId ?? 0;
        hud?.ShowTarget(entity);
        if (changed || entity != null)
            decal?.Follow(entity);
        ShowTargetBuffs();
        if (changed)
            services.RaiseTargetChanged(entity);
    }

    void DropLostTarget()
    {
        if (services.Target is not { } target)
            return;
        if (target.Gone || target != player && player.Lives() && Vector3.DistanceSquared(target.Position, player.Position) > TargetReach * TargetReach
            || target != player && !ZyrCharacterSightFeature.Present(target)
            || ZyrRegionViewFeature.AfkHidden(target))
            SetTarget(null);
    }

    /// <summary>Asks the server, whose answer makes him the target.</summary>
    void Select(ZyrEntity entity, string source)
    {
        (selectSource, targetFromSwitch) = (source, false);
        if (agent == null)
            SetTarget(entity);
        else
            Send(CombatProtocol.Select(entity.UniqueId));
    }

    void SelectByGameId(uint uid, string source)
    {
        if (Find(uid) is { } entity && uid != NpcWindowShows)
            Select(entity, source);
    }

    /// <summary>A player in sight; 0 for a name that nobody here has.</summary>
    uint GameIdByName(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return 0;
        if (player.Lives() && player.DisplayName == name)
            return player.UniqueId;
        foreach (var entity in entities.All)
            if (entity is { Gone: false, Kind: SpawnKind.Player } && entity.DisplayName == name)
                return entity.UniqueId;
        return 0;
    }

    void WhisperTarget()
    {
        if (OtherName() is { } name)
            services.WhisperTo(name);
    }

    void FriendTarget()
    {
        if (OtherName() is { } name)
            Feature<ZyrCommunityFeature>()?.AddFriend(name);
    }

    string? OtherName() =>
        MenuPlayer?.DisplayName is { Length: > 0 } name && !name.Equals(me.Name, StringComparison.OrdinalIgnoreCase) ? name : null;

    void InviteFromMenu() => partyFeature?.Invite(MenuPlayer);
    void InviteTarget() => partyFeature?.InviteTarget();
    void TraceTarget() => PerformAction(ActionProtocol.Trace);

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

    void OnPartyMemberTapped(PartyMember member)
    {
        if (GameIdByName(member.Name) is not 0 and var uid)
            SelectByGameId(uid, "a party slot");
    }
}
