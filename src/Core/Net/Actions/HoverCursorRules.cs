using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>Which cursor tells what a tap would do.</summary>
public static class HoverCursorRules
{
    /// <summary>The cursor stays as it is.</summary>
    public const int Keep = -1;

    public const int Arrow = ClientCursors.DefaultId, Hostile = ClientCursors.HostileId, Npc = ClientCursors.NpcTalkId,
        Drop = ClientCursors.ItemId, DropHeld = ClientCursors.ItemHeldId,
        PkTarget = ClientCursors.PkTargetId, Gate = ClientCursors.GateId, Stall = ClientCursors.StallId;

    const int ThiefMonster = 2, HunterMonster = 3;
    const int CannotHover = 3; // either bit of a structure's state

    /// <param name="WarHere">A fortress war.</param>
    /// <param name="MyGuild">0 for none.</param>
    /// <param name="Relation">Of its guild to mine.</param>
    public readonly record struct StructureInputs(
        bool WarHere, int Hp, uint MyGuild, bool MyGuildDefends, bool Headquarters, int Relation, ushort State);

    public static int Item(bool leftButtonDown) => leftButtonDown ? DropHeld : Drop;

    public static int Player(PkContext? context, PkCharacter? them, bool stallOpen, bool forced)
    {
        if (context == null || them == null)
            return Keep;
        var cursor = !them.InMyParty && PkRules.PlayerCanAttack(context, them, forced) ? PkTarget : stallOpen ? Stall : Arrow;
        if (context.FortressWarHere)
            cursor = them.InMyParty ? Arrow : OfGuild(context, them, cursor);
        return context.Me.Team == PkCharacter.NoTeam ? cursor : them.Team == context.Me.Team ? Arrow : Hostile;
    }

    /// <param name="mine">It is my own pet.</param>
    public static int Cos(PkContext? context, PkCharacter? pet, bool mine, bool forced)
    {
        if (context == null || pet == null)
            return Keep;
        var cursor = !mine && PkRules.CosCanAttack(context, pet, forced) ? PkTarget : Arrow;
        return context.FortressWarHere && pet.Owner != null ? OfGuild(context, pet.Owner, cursor) : cursor;
    }

    public static int Monster(byte myJob, TypeId type) =>
        PkRules.IsEventMonster(type) || !IsPrey(myJob, type) || myJob == JobSuitRules.None && (IsThiefNpcMob(type) || IsHunterNpcMob(type))
            ? Arrow
            : Hostile;

    public static bool IsThiefNpcMob(TypeId type) => type is { Bionic: true, T1: 1, T2: 2, T3: 1, T4: ThiefMonster };
    public static bool IsHunterNpcMob(TypeId type) => type is { Bionic: true, T1: 1, T2: 2, T3: 1, T4: HunterMonster };

    /// <param name="unhovered">It can't be marked as the one under the pointer.</param>
    public static int Structure(in StructureInputs structure, out bool unhovered)
    {
        unhovered = false;
        var cursor = Arrow;
        if (structure is { WarHere: true, Hp: not 0 })
        {
            // An enemy's headquarters can be attacked in any state.
            if (structure is { MyGuild: not 0, MyGuildDefends: false, Headquarters: true, Relation: PkContext.SameSide or PkContext.EnemySide })
                return ByRelation(structure.Relation, Keep);
            cursor = structure.MyGuild == 0 ? Keep
                : structure.MyGuildDefends ? structure.Headquarters ? Hostile : Arrow
                : structure.Headquarters ? Keep : Hostile;
        }
        unhovered = (structure.State & CannotHover) != 0;
        return unhovered ? Arrow : cursor;
    }

    public static int Guard(bool warHere, uint myGuild, int relation) =>
        !warHere ? Arrow : myGuild == 0 ? Keep : ByRelation(relation, Keep);

    public static int ByRelation(int relation, int otherwise) => relation switch
    {
        PkContext.BothDefend or PkContext.SameSide => Arrow,
        PkContext.OnlyTheyDefend or PkContext.EnemySide => Hostile,
        _ => otherwise,
    };

    /// <param name="overGame">Not over a window.</param>
    /// <param name="branch">What the rules above say of the one found.</param>
    public static int AtPointer(bool overGame, bool found, int branch, int current) =>
        !overGame || !found ? Arrow : branch == Keep ? current : branch;

    /// <summary>Traders and hunters don't fight the hunters' people, thieves not their own.</summary>
    static bool IsPrey(byte myJob, TypeId type) => myJob switch
    {
        JobSuitRules.Trader or JobSuitRules.Hunter => !IsHunterNpcMob(type),
        JobSuitRules.Thief => !IsThiefNpcMob(type),
        _ => true,
    };

    static int OfGuild(PkContext context, PkCharacter them, int otherwise) =>
        them is { GuildName.Length: > 0, GuildId: not 0 } ? ByRelation(context.Relation(them.GuildId), otherwise) : otherwise;
}

/// <summary>Whom the pointer can mark.</summary>
public static class PointerHover
{
    public static bool Hovers(SpawnKind kind, bool dead, bool structureBroken) =>
        !dead && (kind < SpawnKind.Structure || kind == SpawnKind.Structure && !structureBroken);
}

/// <summary>What the pointer does over something.</summary>
/// <param name="Cursor">Number of its picture, or <see cref="HoverCursorRules.Keep"/>.</param>
/// <param name="Hovers">The thing may be marked as the one under the pointer.</param>
public readonly record struct HoverPick(int Cursor, bool Hovers);
