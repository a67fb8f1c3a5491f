using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Net;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Attacks, skills and what holds them back.
public sealed partial class ZyrWorld
{
    /// <summary>My action can't give way to another one.</summary>
    bool ActionBusy => actionState > Cancellable;

    /// <summary>An open window holds my actions back.</summary>
    bool ActionRefused(bool opening = false) => false;
    bool MoveGateOpen => moveGate.Open(MyStates);

    /// <summary>I may walk before the server answers.</summary>
    bool QuickWalkAllowed() => false;

    /// <summary>True when the target had to be selected for it.</summary>
    bool AttackTarget()
    {
        if (services.Target is { IsAttackable: true, Kind: SpawnKind.Monster } monster && player is { Gone: false, Dead: false } && !ActionBusy && !ActionRefused())
            SendAttack(monster);
        return false;
    }

    bool SendAttack(ZyrEntity target)
    {
        if (!TrySend(CombatProtocol.Attack(target.UniqueId)))
            return false;
        moveGate.ActionSent();
        return true;
    }

    /// <summary>The next enemy player, else the next monster.</summary>
    void NextTarget()
    {
        if (!player.Lives() || pendingSelect != 0 || ActionRefused())
            return;
        var fresh = services.Target == null || services.Target != switchedTo;
        FindEnemyPlayers(except: null);
        var uid = nextPlayer.Pick(nearby, player.Position.X, player.Position.Y, player.Position.Z, ActionProtocol.SwitchTargetRange, fresh || !switchedToPlayer);
        var wasPlayer = switchedToPlayer;
        switchedToPlayer = uid != 0;
        if (uid == 0)
        {
            FindMonsters();
            uid = nextMonster.Pick(nearby, player.Position.X, player.Position.Y, player.Position.Z, ActionProtocol.SwitchTargetRange, fresh || wasPlayer);
        }
        if (SelectFound(uid))
            switchedTo = Find(uid);
    }

    void KeyEnemyPlayer()
    {
        if (!player.Lives())
            return;
        var (at, selected) = (player.Position, services.Target is { Kind: SpawnKind.Player } chosen ? chosen : null);
        FindEnemyPlayers(selected);
        var uid = ActionProtocol.EnemyUserPick(nearby, selected?.UniqueId ?? 0, selected == null ? -1 : Vector3.Distance(selected.Position, at), at.X, at.Y, at.Z);
        if (uid != 0)
            SelectByGameId(uid, "the enemy player key");
    }

    readonly List<NearbyMonster> nearby = [];
    readonly List<GroundItem> groundItems = [];
    readonly ActionProtocol.SwitchSelector nextPlayer = new();
    readonly ActionProtocol.LevelFirstSelector nextMonster = new();

    /// <summary>Whom the last search for a next target chose; another target begins a new round.</summary>
    ZyrEntity? switchedTo;
    bool switchedToPlayer;

    void FindEnemyPlayers(ZyrEntity? except)
    {
        nearby.Clear();
        PkSelf();
        foreach (var entity in entities.All)
            if (entity.Lives() && entity != player && entity.Kind == SpawnKind.Player && ZyrCharacterSightFeature.Shown(entity)
                && PkPlayer(entity.UniqueId) is { } record && PkRules.PlayerCanAttack(pk, record, forced: false))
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

    bool SelectFound(uint uid)
    {
        if (ActionProtocol.AutoSelectFor(uid, pendingSelect != 0, NpcWindowShows) != AutoSelectStep.Select || Find(uid) is not { } found)
            return false;
        Select(found);
        return true;
    }

    void AutoSelectNearby()
    {
        if (!player.Lives())
            return;
        FindMonsters();
        var at = player.Position;
        SelectFound(ActionProtocol.NearestMonster(nearby, at.X, at.Y, at.Z, ActionProtocol.AutoSelectRange));
    }

    void PickupNearest()
    {
        if (player is not { Gone: false, Dead: false })
            return;
        groundItems.Clear();
        foreach (var entity in entities.All)
            if (entity.Lives() && entity.Kind == SpawnKind.Item && entity.Owner.Get<ZyrDropItem>() is not { HiddenByDropper: true })
                groundItems.Add(new(entity.UniqueId, entity.Position.X, entity.Position.Y, entity.Position.Z, entity.OwnerJid));
        var at = player.Position;
        var nearest = ActionProtocol.NearestItem(groundItems, at.X, at.Y, at.Z);
        if (nearest >= 0)
            PickUp(groundItems[nearest].Uid, ActionProtocol.Pickup(groundItems[nearest].OwnerJid, me.AccountJid, services.InParty, services.IsPartyMemberJid, player.Picking));
    }

    void PickUp(uint item, PickupVerdict verdict)
    {
        const byte general = 1;
        if (verdict == PickupVerdict.NotMine)
            services.ServerMessage(general, ActionProtocol.ItemOfOtherOne);
        else if (verdict == PickupVerdict.Pick && !ActionBusy && !ActionRefused())
            Send(CombatProtocol.Pickup(item));
    }
    bool UseSkill(SkillInfo? skill) => UseSkill(skill, true);
    bool UseSkill(SkillInfo? skill, bool ownedTest) => false;

    /// <summary>My side in fights between players, as it is now.</summary>
    PkCharacter PkSelf()
    {
        var self = pk.Me;
        (self.Name, self.JobState, self.Cape, self.Team, self.PvpState) = (me.Name ?? "", myJobState, me.FreePvp, me.PkFlag, me.PvpState);
        (self.GuildName, self.GuildId) = MyGuild is { Name.Length: > 0 } guild ? (guild.Name, guild.Id) : (null, 0);
        self.InMyParty = InMyParty(self.Name);
        pk.Level = me.Level;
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


    /// <summary>May my pet attack it?</summary>
    PkVerdict PetAttackPk(ZyrEntity? target) => default;

    /// <summary>Asks the server to revive me in town.</summary>
    void ReturnToTown()
    {
    }

    /// <summary>Mounts or dismounts.</summary>
    void RideButton()
    {
    }

    void PutOnBar(int slot, byte kind, uint data)
    {
    }

    /// <summary>Actions that the pages leave to the world.</summary>
    bool OnExternalAction(uint id)
    {
        switch (id)
        {
            case ActionProtocol.SitStand:
                if (ActionProtocol.SitStandRequest(ZyrCombatFeature.InAttackState(me.UniqueId), myStallBooth: false) is { } request)
                    Send(request);
                return true;
            case ActionProtocol.AutoAttack:
                AttackTarget();
                return true;
            case ActionProtocol.AutoSelect:
                AutoSelectNearby();
                return true;
            case ActionProtocol.AutoPickup:
                PickupNearest();
                return true;
            case ActionProtocol.Exchange:
                TradeWithTarget();
                return true;
            case ActionProtocol.Stall:
                OpenMyStall();
                return true;
            case ActionProtocol.Alchemy:
                return services.OpenMenu("#114");
            case ActionProtocol.AutoPotion:
                return services.OpenMenu("#123");
            case ActionProtocol.PartyMatching:
                return services.OpenMenu("#93");
            default:
                return false;
        }
    }

    bool MacroSelect(uint uid) => false;
    bool MacroAttack(uint uid) => false;
    bool MacroActionIdle() => false;
    bool MacroWalk(Vector3 scene) => false;

    int MacroRegionOf(Vector3 scene, out Vector3 local)
    {
        local = scene;
        return 0;
    }
}
