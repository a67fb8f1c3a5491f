using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Among whom the buttons and keys for targets choose. In which order, NextTarget knows.
public sealed partial class PlayerActions
{
    readonly List<NearbyMonster> nearby = [];
    readonly ActionProtocol.NextTargetOrder order = new();

    /// <summary>The button for the next target chose the current one; any other choice begins a new round.</summary>
    bool isFromSwitch;

    public void NextTarget()
    {
        if (my.Figure is not { Gone: false } me || targeting.Awaited != 0 || isHeld())
            return;
        var uid = order.Next(FindEnemyPlayers(except: null), FindMonsters, me.Position, isFromSwitch);
        if (SelectFound(uid, people.Find(uid)?.Kind == SpawnKind.Player ? "the Target button (an enemy player)" : "the Target button (a monster)"))
            isFromSwitch = true;
    }

    /// <summary>Selects the nearest enemy, and the next ones outward after that.</summary>
    public void NextEnemy()
    {
        if (my.Figure is not { Gone: false } me)
            return;
        var (at, selected) = (me.Position, targeting.Target is { Kind: SpawnKind.Player } chosen ? chosen : null);
        var uid = ActionProtocol.EnemyUserPick(
            FindEnemyPlayers(selected), selected?.UniqueId ?? 0, selected == null ? -1 : Vector3.Distance(selected.Position, at), at.X, at.Y, at.Z);
        if (uid != 0)
            targeting.SelectByGameId(uid, "the enemy player key");
    }

    void SelectNearest()
    {
        if (my.Figure is not { Gone: false } me)
            return;
        var at = me.Position;
        SelectFound(ActionProtocol.NearestMonster(FindMonsters(), at.X, at.Y, at.Z, TargetRange.AutoSelect), "the auto select");
    }

    List<NearbyMonster> FindEnemyPlayers(ZyrEntity? except)
    {
        nearby.Clear();
        var rules = sides.Rules;
        for (var i = 0; i < people.All.Count; i++)
            if (people.All[i] is { Gone: false, Kind: SpawnKind.Player } other && other != my.Figure && !ZyrCharacterSightFeature.SearchSkips(other)
                && PkRules.AttackPlayer(rules, sides.PkPlayer(other.UniqueId), forced: false) == PkVerdict.Attack)
                AddNearby(other, !other.Dead && other != except, 0);
        return nearby;
    }

    List<NearbyMonster> FindMonsters()
    {
        nearby.Clear();
        for (var i = 0; i < people.All.Count; i++)
            if (people.All[i] is { Gone: false, Kind: SpawnKind.Monster } monster)
                AddNearby(monster, !monster.Dead, monster.Level);
        return nearby;
    }

    void AddNearby(ZyrEntity entity, bool canBeChosen, int level) =>
        nearby.Add(new(entity.UniqueId, entity.Position.X, entity.Position.Y, entity.Position.Z, canBeChosen, level));

    bool SelectFound(uint uid, string source)
    {
        if (ActionProtocol.AutoSelectFor(uid, targeting.Awaited != 0, services.NpcWindow?.TalksTo ?? 0) != AutoSelectStep.Select || people.Find(uid) is not { } found)
            return false;
        var goesOn = isFromSwitch;
        targeting.Select(found, source);
        isFromSwitch = goesOn;
        return true;
    }
}
