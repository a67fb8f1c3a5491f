using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Among whom the buttons and keys for targets choose. In which order, NextTarget knows.
public sealed partial class PlayerActions
{
    readonly List<NearbyMonster> nearby = [];
    readonly ActionProtocol.NextTargetOrder order = new();

    /// <summary>None of them has a level here, so the nearest comes first.</summary>
    readonly ActionProtocol.LevelFirstSelector company = new();
    uint lastOfCompany;

    readonly MacroAttackers attackers = new();

    /// <summary>The button for the next target chose the current one; any other choice begins a new round.</summary>
    bool isFromSwitch;

    /// <param name="byKey">
    /// Whoever has just struck the player comes before all others, then the nearest whom he sees and can beat: nobody looks for the strongest
    /// far away. The round button keeps the order that players know.
    /// </param>
    public void NextTarget(bool byKey = false)
    {
        if (my.Figure is not { Gone: false } me || targeting.Awaited != 0 || isHeld())
            return;
        var next = byKey ? NearestAttacker(me.Position) : 0;
        if (next == 0)
            next = InOrder();
        // Its turn may come when it has been chosen as an attacker already.
        if (byKey && next != 0 && next == targeting.Target?.UniqueId)
            next = InOrder();
        if (SelectFound(next, "the next target"))
            isFromSwitch = true;

        uint InOrder() => order.Next(FindPlayers(except: null, enemiesOnly: true), byKey ? FindPrey : FindMonsters, me.Position, isFromSwitch);
    }

    /// <summary>Selects the nearest enemy, and the next ones outward after that.</summary>
    public void NextEnemy()
    {
        if (my.Figure is not { Gone: false } me)
            return;
        var (at, selected) = (me.Position, targeting.Target is { Kind: SpawnKind.Player } chosen ? chosen : null);
        var uid = ActionProtocol.EnemyUserPick(
            FindPlayers(selected, enemiesOnly: true), selected?.UniqueId ?? 0, selected == null ? -1 : Vector3.Distance(selected.Position, at), at.X, at.Y, at.Z);
        if (uid != 0)
            targeting.SelectByGameId(uid, "a key for players");
    }

    /// <summary>Selects the nearest player, then each of the others once, however they walk about.</summary>
    public void NextPlayer()
    {
        if (my.Figure is not { Gone: false } me)
            return;
        var chosen = targeting.Meant?.UniqueId ?? 0;
        var uid = Next(newRound: chosen == 0 || chosen != lastOfCompany);
        // He was chosen in another way.
        if (uid != 0 && uid == chosen)
            uid = Next(newRound: false);
        lastOfCompany = uid;
        if (uid != 0)
            targeting.SelectByGameId(uid, "a key for players");

        uint Next(bool newRound) =>
            company.Pick(FindPlayers(except: null, enemiesOnly: false), me.Position.X, me.Position.Y, me.Position.Z, ActionProtocol.CompanyRange, newRound);
    }

    /// <summary>
    /// Visits the stall of whom the player has chosen, or goes to him. Otherwise talks to the nearest villager, or to the keeper
    /// of the nearest gate or stall, as a tap on him does. Unless the player stands right before somebody, those come first who
    /// have a quest for him or thank him for one.
    /// </summary>
    /// <returns>False where he only has to speak: he stands beside the player whom he has chosen.</returns>
    public bool TalkToNearest()
    {
        const float beside = 40;
        if (my.Figure is not { Gone: false, Dead: false } me || isHeld())
            return true;
        if (targeting.Meant is { Gone: false, Kind: SpawnKind.Player } chosen && chosen != me && (IsStall(chosen) ? !walk.HasLeft(chosen) : walk.StaysWith(chosen, beside)))
        {
            if (IsStall(chosen))
                walk.VisitStall(chosen);
            else if (Vector3.Distance(chosen.Position, me.Position) > beside)
                walk.GoTo(chosen);
            else
                return false;
            return true;
        }
        ZyrEntity? nearest = null;
        var least = (IsLater: true, Distance: ActionProtocol.SwitchTargetRange);
        for (var i = 0; i < people.All.Count; i++)
            if (people.All[i] is { Gone: false, UniqueId: not 0 } other && other != me
                && ZyrCharacterSightFeature.Shown(other) && Vector3.Distance(other.Position, me.Position) is var distance
                && distance < (other.Kind is SpawnKind.Npc or SpawnKind.Portal ? ActionProtocol.SwitchTargetRange : IsStall(other) ? beside : 0)
                && (IsLater: distance > beside && ZyrQuestLetter.Of(other) is QuestNpcMarks.None or QuestNpcMarks.Waits, distance) is var found && found.CompareTo(least) < 0)
                (nearest, least) = (other, found);
        if (nearest == null)
            return true;
        if (IsStall(nearest))
            walk.VisitStall(nearest);
        else
            walk.TalkTo(nearest);
        return true;

        static bool IsStall(ZyrEntity other) => other is { Kind: SpawnKind.Player, StallTitle: not null };
    }

    void SelectNearest()
    {
        if (my.Figure is not { Gone: false } me)
            return;
        var at = me.Position;
        SelectFound(ActionProtocol.NearestMonster(FindMonsters(), at.X, at.Y, at.Z, ActionProtocol.AutoSelectRange), "the automatic choice");
    }

    /// <summary>Besides the selected one; 0 for nobody.</summary>
    uint NearestAttacker(Vector3 at)
    {
        nearby.Clear();
        for (var i = 0; i < people.All.Count; i++)
            if (people.All[i] is { Gone: false, Kind: SpawnKind.Monster } monster && monster != targeting.Target && attackers.Recent(monster.UniqueId, (float)Clock.Real))
                AddNearby(monster, !monster.Dead, monster.Level);
        return ActionProtocol.NearestMonster(nearby, at.X, at.Y, at.Z, ActionProtocol.SwitchTargetRange);
    }

    List<NearbyMonster> FindPlayers(ZyrEntity? except, bool enemiesOnly)
    {
        nearby.Clear();
        var rules = sides.Rules;
        for (var i = 0; i < people.All.Count; i++)
            if (people.All[i] is { Gone: false, Kind: SpawnKind.Player } other && other != my.Figure && !ZyrCharacterSightFeature.SearchSkips(other)
                && (!enemiesOnly || PkRules.AttackPlayer(rules, sides.PkPlayer(other.UniqueId), forced: false) == PkVerdict.Attack))
                AddNearby(other, !other.Dead && other != except, 0);
        return nearby;
    }

    List<NearbyMonster> FindMonsters() => FindMonsters(static monster => monster.Level);

    /// <summary>With a rank in place of their level.</summary>
    List<NearbyMonster> FindPrey() => FindMonsters(monster => ActionProtocol.PreyRank(monster.Level, my.Character.Level, IsOnMyFloor(monster), monster.InView(Cameras.Main)));

    /// <summary>In a dungeon the nearest one may stand a storey above. Whom stairs lead straight to is as good as here.</summary>
    bool IsOnMyFloor(ZyrEntity other)
    {
        const float storey = 30;
        var (here, there) = (my.Figure!.Position, other.Position);
        return !my.Character.Position.IsDungeon || MathF.Abs(there.Y - here.Y) < storey
            || Vector3.Distance(here, there) < ActionProtocol.SwitchTargetRange && ZyrNavigation.WalksTo(here, there);
    }

    List<NearbyMonster> FindMonsters(Func<ZyrEntity, int> levelOf)
    {
        nearby.Clear();
        for (var i = 0; i < people.All.Count; i++)
            if (people.All[i] is { Gone: false, Kind: SpawnKind.Monster } monster)
                AddNearby(monster, !monster.Dead, levelOf(monster));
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
