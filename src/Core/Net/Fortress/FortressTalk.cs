using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The pages of a talk in a fortress: the first one, and those that its lines lead to.</summary>
public enum FortressPage : byte { Main, Hire, Buffs, Dungeon }

/// <summary>A line of such a page.</summary>
/// <param name="Option">Whose service it is, such as <see cref="FortressNpc.OptionManager"/>.</param>
/// <param name="Index">Which of his lines on this page.</param>
/// <param name="Color">0xAARRGGBB; red for one that can't be chosen.</param>
public sealed record FortressTalkEntry(byte Option, FortressPage Page, int Index, string Text, uint Color = FortressNpc.OptionColor)
{
    /// <summary>The blessing that it offers.</summary>
    public FortressBuffRow? Buff { get; init; }
}

/// <param name="Text">What stands above the lines.</param>
public sealed record FortressTalkPage(string Text, IReadOnlyList<FortressTalkEntry> Entries);

// Who serves in a fortress. A mode is what the server says of somebody, an option what follows from it.
public static partial class FortressNpc
{
    public const byte ModeManager = 23, ModeOfficial = 24, ModeBattleAide = 25, ModeSmith = 26, ModeTrainer = 27, ModeGate = 31, ModeDungeonTeleport = 40;
    public const byte OptionBattleAide = 50, OptionManager = 51, OptionOfficial = 52, OptionGate = 53, OptionSmith = 54, OptionTrainer = 55, OptionDungeonExit = 66;

    /// <summary>In the order of a talk's lines.</summary>
    public static IReadOnlyList<byte> ModeOrder { get; } = [ModeManager, ModeOfficial, ModeBattleAide, ModeSmith, ModeTrainer, ModeGate, ModeDungeonTeleport];

    /// <summary>0 for a mode of other people.</summary>
    public static byte OptionOf(byte mode) => mode switch
    {
        ModeManager => OptionManager,
        ModeOfficial => OptionOfficial,
        ModeBattleAide => OptionBattleAide,
        ModeSmith => OptionSmith,
        ModeTrainer => OptionTrainer,
        ModeGate => OptionGate,
        ModeDungeonTeleport => OptionDungeonExit,
        _ => 0,
    };
}

/// <summary>What the people of a fortress offer.</summary>
public static class FortressTalk
{
    const uint Free = FortressNpc.OptionColor, Red = FortressNpc.RedColor;

    /// <summary>What a line of the gate's asks for.</summary>
    public const ushort GateShut = 0, GateOpen = 2;

    /// <summary>Adds the lines of the first page.</summary>
    public static void Main(IEnumerable<byte> modes, FortressNpcContext context, Func<string, string?>? text, List<FortressTalkEntry> into)
    {
        foreach (var mode in FortressNpc.ModeOrder)
            if (modes.Contains(mode))
                Entries(FortressNpc.OptionOf(mode), context, text, into);
    }

    /// <summary>Adds what one service offers on the first page.</summary>
    public static void Entries(byte option, FortressNpcContext context, Func<string, string?>? text, List<FortressTalkEntry> into)
    {
        switch (option)
        {
            case FortressNpc.OptionManager when context.HasGuild && (context.Mine || context.Union):
                Add(1, "SN_FORTRESS_MANAGER_TAX");
                Add(3, "SN_FORTRESS_MANAGER_NPC", context.Mine);
                Add(2, "SN_FORTRESS_MANAGER_SERVICE");
                Add(4, "UIIT_STT_FORTRESS_BUFF");
                Add(5, "UIIT_PAG_GUILD_INTRODUCE");
                Add(6, "UIIT_STT_GUILD_GP_HISTORY");
                Add(7, "UIIT_STT_FORTRESS_DUNGEON");
                break;
            case FortressNpc.OptionOfficial:
                Add(1, "SN_FORTRESS_OFFICIAL_WARAPPLY");
                break;
            case FortressNpc.OptionBattleAide when context.Mine:
                Add(2, "SN_FORTRESS_BATTLEAIDE_STRUCTURE");
                break;
            case FortressNpc.OptionGate when context is { Mine: true, GateState: GateOpen }:
                Add(GateShut, "SN_FORTRESS_STRUCTURE_OPERATE_CLOSE", context.MayMoveGate);
                break;
            case FortressNpc.OptionGate when context is { Mine: true, GateState: GateShut }:
                Add(GateOpen, "SN_FORTRESS_STRUCTURE_OPERATE_OPEN", context.MayMoveGate);
                break;
            case FortressNpc.OptionSmith when context.Mine:
                Add(1, "SN_FORTRESS_SMITH_PRODUCT");
                Add(2, "SN_FORTRESS_SMITH_REPAIR");
                break;
            case FortressNpc.OptionTrainer when context.Mine:
                Add(1, "UIIT_STT_FORT_ETC_TRAINING");
                break;
            case FortressNpc.OptionDungeonExit:
                Add(1, "UIIT_STT_FORTRESS_DUNGEON_EXIT");
                break;
        }

        void Add(int index, string key, bool allowed = true) =>
            into.Add(new(option, FortressPage.Main, index, FortressText.Text(text, key), allowed ? Free : Red));
    }

    /// <summary>Text key of the line that ends such a talk.</summary>
    public static string EndLineKey(IEnumerable<byte>? modes) =>
        modes?.Contains(FortressNpc.ModeGate) == true ? "UIIT_STT_NPC_CHATTING_WND_TALKEND2" : "UIIT_STT_NPC_CHATTING_WND_TALKEND";

    /// <summary>Whom the guild may hire.</summary>
    public static FortressTalkPage HirePage(FortressNpcContext context, Func<string, string?>? text)
    {
        var fee = FortressText.Format(FortressText.Text(text, "SN_FORTRESS_MANAGER_EMPLOY_FEE"), FortressNpc.HireGold, FortressNpc.HireGp);
        var entries = new List<FortressTalkEntry>();
        Add(1, FortressNpc.HireBattleAide, "SN_FORTRESS_MANAGER_EMPLOY_BATTLEAIDE");
        if (context is { HasForge: true, SmithItems: > 0 })
            Add(2, FortressNpc.HireSmith, "SN_FORTRESS_MANAGER_EMPLOY_SMITH");
        if (context is { HasForge: true, TrainerItems: > 0 })
            Add(3, FortressNpc.HireTrainer, "SN_FORTRESS_MANAGER_EMPLOY_TRAINER");
        return new(FortressText.Text(text, "UIIT_STT_FORT_MANAGER_HIRE"), entries);

        void Add(int index, byte who, string key) => entries.Add(new(FortressNpc.OptionManager, FortressPage.Hire, index, $"{FortressText.Text(text, key)} {fee}",
            context.Commander && (context.Hired & who) == 0 ? Free : Red));
    }

    /// <summary>The blessings that the fortress sells.</summary>
    public static FortressTalkPage BuffPage(IEnumerable<FortressBuffRow> buffs, Func<uint, string?> skillName, Func<string, string?>? text) => new(
        FortressText.Text(text, "UIIT_MSG_FORTRESS_BUFF_SELECT"),
        [.. buffs.Select((buff, at) => new FortressTalkEntry(FortressNpc.OptionManager, FortressPage.Buffs, at + 1, BuffLine(buff, skillName, text)) { Buff = buff })]);

    public static string BuffLine(FortressBuffRow buff, Func<uint, string?> skillName, Func<string, string?>? text) =>
        FortressText.Format(FortressText.Text(text, "UIIT_STT_FORTRESS_BUFF_NAME"), skillName(buff.Skill) ?? "", buff.Gold, buff.Gp);

    /// <summary>The dungeon of a fortress, as the server told of it.</summary>
    /// <param name="limit">How many may be in it.</param>
    public static FortressTalkPage DungeonPage(FortressDungeonRow dungeon, ushort limit, FortressAnswer told, Func<string, string?>? text)
    {
        var (left, isThere) = (Math.Max(0, (long)dungeon.DailyCount - told.DungeonMade), told.DungeonCreated == 1);
        var state = FortressText.Text(text, isThere ? "UIIT_MSG_FORTRESS_DUNGEON_INTRODUCE_CREATED" : "UIIT_MSG_FORTRESS_DUNGEON_INTRODUCE_NOT_CREATED");
        return new(FortressText.Format(FortressText.Text(text, "UIIT_MSG_FORTRESS_DUNGEON_INTRODUCE"), left, state),
        [
            Line(1, left > 0 && !isThere, "UIIT_STT_FORTRESS_DUNGEON_CREATE", left),
            Line(2, isThere, "UIIT_STT_FORTRESS_DUNGEON_ENTER", told.DungeonInside, limit),
        ]);

        FortressTalkEntry Line(int index, bool allowed, string key, params object?[] values) =>
            new(FortressNpc.OptionManager, FortressPage.Dungeon, index, FortressText.Format(FortressText.Text(text, key), values), allowed ? Free : Red);
    }
}
