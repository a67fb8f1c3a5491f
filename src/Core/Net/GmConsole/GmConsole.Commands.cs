/*
 * Holds the table from a typed word to its handler, and the handlers too long to stand in it. A
 * handler gets the console, the pieces of the line with the command itself at 0, and the output
 * that takes requests, actions and messages. With, Bare and Named wrap the plain cases and check
 * the number of words; LoadMonster, StartArena and SendAny take a varying number and check it
 * themselves. A handler returns false when it refuses the line. What lasts between commands, such
 * as the selection, the tracing switch and the wait after a unique monster, lives in the console.
 */
using System.Collections.Frozen;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// The words that do something, by what they are about.
public sealed partial class GmConsole
{
    /// <summary>
    /// Words are matched exactly, capitals included, and a word entered twice would silently keep
    /// its last handler. Some entries reshape their numbers: "time 13.5" gives 13 hours and 810 %
    /// 60 = 30 minutes, "gncolor 255 128 0" gives 0xFFFF8000, and "hwanmode" looks only at the
    /// first character, where 4 to 9 are refused and anything but a digit counts as 0. "useskill"
    /// with an id of 0 is accepted but does nothing.
    /// </summary>
    static readonly FrozenDictionary<string, Handler> Handlers = new Dictionary<string, Handler>
    {
        // People
        ["finduser"] = Named(OpFindUser),
        ["totown"] = Named(OpToTown),
        ["stat"] = Named(OpStat),
        ["movetouser"] = Named(OpMoveToUser),
        ["ban"] = Named(OpBan),
        ["bansel"] = With(0, BanSelected),
        ["recalluser"] = Named(OpRecallUser),
        ["recallguild"] = Named(OpRecallGuild),
        ["liename"] = Named(OpLieName),
        ["realname"] = Named(OpRealName),

        // The game master himself
        ["gotown"] = Bare(OpGoTown),
        ["invisible"] = Bare(OpInvisible),
        ["invincible"] = Bare(OpInvincible),
        ["useskill"] = With(1, static (_, pieces, output) => Wtol(pieces[1]) is var id && (id == 0 || output.Do(GmActionKind.UseSkill, (uint)id, b: 1))),
        ["gmskill"] = With(1, UseGmSkill),
        ["item"] = With(1, static (_, pieces, output) => (ushort)Wtol(pieces[1]) is < BagSlots and var slot && output.Do(GmActionKind.UseItem, slot)),
        ["hwanmode"] = With(1, static (_, pieces, output) => pieces[1][0] is not (>= '4' and <= '9') and var level &&
            output.Do(GmActionKind.Vuve, level is >= '0' and <= '3' ? (uint)(level - '0') : 0)),
        ["setspeed"] = With(1, static (_, pieces, output) =>
            output.Do(GmActionKind.RunSpeed, x: Math.Clamp(unchecked((uint)(Wtol(pieces[1]) * 10)), LeastSpeed, MostSpeed))),
        ["gncolor"] = With(3, static (_, pieces, output) => output.Do(GmActionKind.TitleColor,
            0xFF000000 | (uint)(byte)Wtol(pieces[1]) << 16 | (uint)(byte)Wtol(pieces[2]) << 8 | (byte)Wtol(pieces[3]))),

        // Monsters and things
        ["loadmonster"] = LoadMonster,
        ["zoe"] = With(2, static (console, pieces, output) => console.Monster(pieces[1]) is { } monster && output.Send(Spawn(monster, CountOf(pieces[2])))),
        ["zoe2"] = SpawnMany,
        ["mobkill"] = With(1, static (console, pieces, output) => console.Selection.Uid != 0 && pieces[1] is ("0" or "1") &&
            output.Send(Request(OpMobKill).U32(console.Selection.Uid).U16(pieces[1] == "1" ? 1 : 0))),
        ["spawnunique_loc"] = With(0, static (console, _, output) => console.SpawnUnique(OpSpawnUniqueHere, output)),
        ["spawnunique_all"] = With(0, static (console, _, output) => console.SpawnUnique(OpSpawnUniqueAll, output)),
        ["makeitem"] = With(2, MakeItem),
        ["makerentitem"] = With(2, static (_, pieces, output) =>
            output.Send(Request(OpMakeRentItem).Text(pieces[1].ToUpperInvariant()).U8(Number(pieces[2])))),
        ["gachastart"] = With(0, PlayGacha),

        // Places
        ["posto"] = With(5, static (_, pieces, output) => output.Send(GoTo(new((ushort)(Wtol(pieces[2]) << 8 | (byte)Wtol(pieces[1])),
            (float)ScanF(pieces[3]), (float)ScanF(pieces[4]), (float)ScanF(pieces[5]), OpenWorld)))),
        ["warp"] = With(4, static (console, pieces, output) => console.MyPlace != null && output.Do(GmActionKind.Warp, (ushort)Number(pieces[1]),
            x: (float)ScanF(pieces[2]), y: (float)ScanF(pieces[3]), z: (float)ScanF(pieces[4]))),
        ["movetonpc"] = Named(OpMoveToNpc),
        ["instance"] = With(2, static (_, pieces, output) => output.Send(Request(OpInstance).U16(Number(pieces[1])).U16(Number(pieces[2])))),
        ["getcurpos"] = With(0, TellPlace),
        ["addrallypoint"] = With(0, AddRallyPoint),
        ["addwp"] = With(1, AddWaypoint),
        ["delwp"] = With(1, RemoveWaypoint),
        ["showwp"] = With(0, ListWaypoints),
        ["wp"] = With(1, GoToWaypoint),

        // Quests and events
        ["initq"] = Named(OpInitQuest),
        ["resetq"] = Bare(OpResetQuest),
        ["compq"] = Named(OpCompleteQuest),
        ["removeq"] = Named(OpRemoveQuest),
        ["triggeraction"] = Named(OpTriggerAction),
        ["barena"] = StartArena,

        // Time and weather
        ["settime"] = With(1, static (_, pieces, output) => output.Send(Request(OpSetTime).U8(Number(pieces[1]) is >= 0 and < 24 and var hour ? hour : 0))),
        ["time"] = With(1, static (_, pieces, output) => Math.Clamp(ScanF(pieces[1]), 0, 24) is var hours &&
            output.Do(GmActionKind.GameTime, (uint)hours, (uint)(hours * 60) % 60)),
        ["day"] = With(0, static (_, _, output) => output.Do(GmActionKind.SkyTime, x: 0.5f)),
        ["night"] = With(0, static (_, _, output) => output.Do(GmActionKind.SkyTime, x: 1)),
        ["timeoff"] = With(0, static (_, _, output) => output.Do(GmActionKind.TimeLock, 1)),
        ["timeon"] = With(0, static (_, _, output) => output.Do(GmActionKind.TimeLock)),
        ["clear"] = With(0, static (_, _, output) => output.Do(GmActionKind.Weather, Clear, x: byte.MaxValue)),
        ["rain"] = With(1, static (_, pieces, output) => output.Do(GmActionKind.Weather, Rain, 1, Math.Clamp(Wtol(pieces[1]), 0, byte.MaxValue))),
        ["snow"] = With(1, static (_, pieces, output) => output.Do(GmActionKind.Weather, Snow, 1, Math.Clamp(Wtol(pieces[1]), 0, byte.MaxValue))),

        // Chat
        ["textchat"] = With(1, static (console, pieces, output) => output.Do(GmActionKind.Chat, (uint)ChatType.All, text: ChatText(console.TextByKey?.Invoke(pieces[1])))),
        ["cm"] = With(1, SayChatString),
        ["chatclear"] = With(0, static (_, _, output) => output.Do(GmActionKind.ChatClear)),

        // Server and program
        ["worldstatus"] = Bare(OpWorldStatus),
        ["sendmsg"] = SendAny,
        ["msgshow"] = With(0, SwitchTrace),
        ["window"] = With(1, ChooseWindowMode),

        // Command files
        ["sf"] = With(2, RunFileLine),
        ["cf"] = With(2, RunFile),
        ["cf_clear"] = With(0, static (console, _, _) => console.ClearQueue()),
    }.ToFrozenDictionary(StringComparer.Ordinal);

    // Codes of the weather, and the world that is no copy of its own.
    const uint Clear = 1, Rain = 2, Snow = 3;
    /// <summary>
    /// "posto" sends this with every place. The place's first number is built from two words, the
    /// first as its low byte and the second above it: 168 and 97 give 97 * 256 + 168 = 25000.
    /// </summary>
    const ushort OpenWorld = 1;

    /// <summary>
    /// "item" takes slots 0 to 127. Its number is cut to 16 bits before the comparison, so −1
    /// becomes 65535 and is refused.
    /// </summary>
    const int BagSlots = 128;

    /// <summary>
    /// The code that "gmskill 0" looks up; the id comes from SkillIdByCode, not from the player.
    /// </summary>
    const string GmSkill = "SKILL_OP_HARMONY_A_01";

    /// <summary>
    /// Shared by both commands for unique monsters, so using one makes the other wait too. It
    /// starts at the least value so that the first use passes.
    /// </summary>
    double spawnUniqueUntil = double.MinValue;

    /// <summary>A command with so many words behind it, none of which is empty if it is the only one.</summary>
    static Handler With(int words, Handler handler) => (console, pieces, output) =>
        pieces.Length == words + 1 && (words != 1 || pieces[1].Length > 0) && handler(console, pieces, output);

    /// <summary>
    /// The request is built inside the handler, anew for each use, because the table and its
    /// handlers are shared and live as long as the program.
    /// </summary>
    static Handler Bare(ushort op) => With(0, (_, _, output) => output.Send(Request(op)));
    /// <summary>
    /// Sends the one word just as it was typed, without looking it up; With has already refused an
    /// empty one.
    /// </summary>
    static Handler Named(ushort op) => With(1, (_, pieces, output) => output.Send(Request(op).Text(pieces[1])));

    /// <summary>
    /// Text that cannot be read counts as 0, so callers cannot tell it from a typed 0. "settime"
    /// likewise sends 0 for hours outside 0 to 23.
    /// </summary>
    static int Number(string text) => ScanD(text, out var value) ? value : 0;

    /// <summary>
    /// Text that is not all digits, such as "-5", counts as one monster; larger numbers stop at
    /// MostMonsters. A typed 0 stays 0.
    /// </summary>
    static int CountOf(string text) => AllDigits(text) ? Math.Min(Number(text), MostMonsters) : 1;

    RefObject? Find(string code) => objectByCodeName(code);
    /// <summary>
    /// Null for an unknown code as well as for an object of another kind, so that callers refuse
    /// both alike.
    /// </summary>
    RefObject? Monster(string code) => Find(code) is { Type: { Bionic: true, T1: 1, T2: 2, T3: 1 } } found ? found : null;

    /// <summary>
    /// Only 0 uses the skill, and only if its code leads to an id. The line counts as accepted in
    /// every other case too, though nothing is done.
    /// </summary>
    static bool UseGmSkill(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        if (ScanD(pieces[1], out var number) && number == 0 && console.SkillIdByCode?.Invoke(GmSkill) is > 0 and var id)
            output.Do(GmActionKind.UseSkill, id);
        return true;
    }

    static bool BanSelected(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        var who = console.Selection;
        // Somebody selected and found who is no player ends here with false and without a message;
        // the request to select a user is only for an empty or unknown selection.
        if (who is { Uid: not 0, Found: true })
            // A star before the name says that he is known by the one of his job.
            return who.IsPlayer && output.Send(Request(OpBan).Text((who.JobState == JobSuitRules.None ? "" : JobSuitRules.Mark) + who.Name));
        output.Say("Select a user, please.", ConsoleMessageColor);
        return false;
    }

    static bool LoadMonster(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        const byte champion = 1, giant = 4, strong = 7;
        // The length must be tested first, since the pieces are read right after it. An unknown
        // code or one that is no monster is refused before anything is sent.
        if (pieces.Length is not (3 or 4) || console.Monster(pieces[1]) is not { } monster)
            return false;
        // Without a fourth piece the monster keeps the rarity of its own row. With one, capitals
        // do not matter: "giant" gives 4, and a word that is not listed gives 0, not the row's
        // value.
        var rarity = pieces.Length == 3 ? monster.Rarity : pieces[3].ToUpperInvariant() switch
        {
            "CHAMP" => champion,
            "GIANT" => giant,
            "STRONG" => strong,
            _ => (byte)0,
        };
        return output.Send(Request(OpLoadMonster).U32(monster.Id).U8(CountOf(pieces[2])).U8(rarity));
    }

    static bool MakeItem(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        // Refuses unknown codes, living things and objects whose first type level is not 3.
        if (console.Find(pieces[1]) is not { Type: { Bionic: false, T1: 3 } } item)
            return false;
        // Only the low byte is kept, so 300 becomes 44, and the limits below see that number.
        var count = (byte)Number(pieces[2]);
        // For this kind the count is held between 1 and a full stack: with stacks of 50, a typed 0
        // gives 1 and 80 gives 50. An item without item data gets 0. For other kinds the number
        // goes out as it is.
        if (item.Type.T2 == 3)
            count = item.Item is not { } info ? (byte)0 : Math.Max(count, (byte)1) is var least && least >= info.MaxStack ? (byte)info.MaxStack : least;
        return output.Send(Request(OpMakeItem).U32(item.Id).U8(count));
    }

    bool SpawnUnique(ushort op, GmConsoleOutput output)
    {
        // Refused while the wait lasts; at the very millisecond it ends, the command passes again.
        if (NowMs < spawnUniqueUntil)
            return false;
        // The wait begins before the request is handed over, whatever Send returns.
        spawnUniqueUntil = NowMs + SpawnUniqueCooldownMs;
        return output.Send(Request(op));
    }

    static bool PlayGacha(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        // Refused without a source for the machine, without an open machine, or when the NPC or
        // the prize row is 0.
        if (console.Gacha?.Invoke() is not { Npc: not 0, PrizeRow: not 0 } machine)
            return false;
        // Adds one draw for each card, all for the same prize row, to the paced packets instead of
        // sending them directly. DrawSlot turns a place counted from the start of the bag into the
        // inventory slot the request needs. With no cards nothing is added, yet the command is
        // accepted.
        foreach (var card in machine.CardSlots)
            output.Paced.Add(GachaProtocol.Draw(machine.Npc, machine.PrizeRow, GachaRules.DrawSlot(card)));
        return true;
    }

    static bool StartArena(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        // From here on kinds of arenas, two numbers each, want to know one thing more.
        const int longKinds = 6;
        if (pieces.Length < 3)
            return false;
        var kind = (byte)Wtol(pieces[1]);
        var request = Request(OpBattleArena).U8(kind).U8(Wtol(pieces[2]));
        // "barena 2 1" sends two bytes. "barena 6 1" is refused because the third number is
        // missing, while "barena 6 1 2" sends three. Words beyond those needed are ignored.
        return kind < longKinds ? output.Send(request) : pieces.Length > 3 && output.Send(request.U8(Wtol(pieces[3])));
    }

    static bool SendAny(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        // Those that open the line would end it now.
        if (pieces.Length is not (2 or 3) || (ushort)Wtol(pieces[1]) is Security.SetupOpcode or Security.AcceptOpcode)
            return false;
        // The body always holds one 32-bit number, 0 if none was typed. The opcode is cut to 16
        // bits just as in the test above, so a larger number cannot slip past it.
        return output.Send(new RequestWriter(new((ushort)Wtol(pieces[1]))).U32((uint)(pieces.Length == 3 ? Wtol(pieces[2]) : 0)));
    }

    static bool SwitchTrace(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        // Flips a switch of the console, which keeps its state for later commands; the message
        // tells the new state.
        console.tracing = !console.tracing;
        output.Say(console.tracing ? "Message Show : On" : "Message Show : Off");
        return true;
    }

    static bool ChooseWindowMode(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        var mode = Wtol(pieces[1]);
        // 1 is a window and 0 the full screen; other numbers are refused before anything is shown
        // or done.
        if (mode is not (0 or 1))
            return false;
        output.List(mode == 1 ? "Window Mode(Please Game Restart)" : "FullScreen Mode(Please Game Restart)", EchoColor);
        return output.Do(GmActionKind.WindowMode, (uint)mode);
    }

    /// <summary>
    /// A text of exactly ChatMaxLength passes whole, but a longer one is cut to one character less
    /// than that. An unknown key, whose text is null, gives an empty message.
    /// </summary>
    static string ChatText(string? text) => text is { Length: > ChatMaxLength } ? text[..(ChatMaxLength - 1)] : text ?? "";
}
