/*
 * Turns the modes that the server lists for an NPC or gate into the ordered lines of its talk, and
 * gives a line's text key, its job and what choosing it does to the talk. DialogOptions flags the
 * modes by number and then walks through fixed blocks, so the code and not the server's order
 * decides where a line stands. Conditions such as guild, academy or gate come from a TalkContext,
 * and two keeper protocols and the store rules add their own. Lines enter the caller's list
 * through Add, which drops repeats; DialogOptions keeps nothing between calls.
 */
namespace ZyrMobile.Net;

// What an NPC offers, in which order. An option is a line of the talk; the server names services by other numbers.
public static partial class NpcTalk
{
    public const byte End = 0, Store = 1, Storage = 3, Talk = 4, ReturnPoint = 9, Teleport = 10, SkillRecover = 12, StatRecover = 13,
        TeleportToReturnPoint = 16, GuildCreate = 18, GuildBreak = 20, EventExchange = 21, SkillWithdraw = 22, GuildLevelUp = 23, GuildLeave = 28,
        GuildStorage = 29, GachaMachine = 39, GachaOperator = 40, GuildSoldierOption = 41, GateDestinations = 42, ReverseReturn = 43,
        AcademyEstablish = 45, AcademyHonor = 46, AvatarMagic = 47, TradeExportDetails = 57, PartySummon = 61, DungeonExit = 62, Consignment = 63, GuildHistory = 67;

    /// <summary>The lines of the jobs 1 to 3 follow it.</summary>
    public const byte JobBranch = 224;

    /// <summary>What a chosen line does to the talk first.</summary>
    public enum After { Stays, Hides, Closes }

    // A service of the server, and the line that offers it. Some come between others by their own rules.
    static readonly (byte Mode, byte Option)[] WalkingServices = [(32, AvatarMagic), (7, ReturnPoint), (9, TeleportToReturnPoint), (8, Teleport), (6, 11)];
    /// <summary>
    /// The order here is the order on the screen, so a row's place matters and not its mode number.
    /// 225, 227 and 226 are JobBranch plus 1, 3 and 2: JobOfBranch turns them back into jobs, and
    /// job 3 stands before job 2.
    /// </summary>
    static readonly (byte Mode, byte Option)[] LaterServices =
        [(19, EventExchange), (10, SkillWithdraw), (20, 225), (22, 227), (21, 226), (17, GachaMachine), (18, GachaOperator), (35, Consignment), (12, TradeExportDetails)];

    /// <summary>The lines for what an NPC offers, in their order, each once.</summary>
    public static void DialogOptions(IReadOnlyList<byte>? serverModes, List<byte> options, TalkContext? context = null)
    {
        ArgumentNullException.ThrowIfNull(options);
        // The caller's list is reused, so the lines of an earlier talk go even when the return
        // below ends the method without adding one.
        options.Clear();
        if (serverModes is not { Count: > 0 })
            return;
        // Without a context the defaults hold: an NPC and no gate, a player of level 0 with no
        // guild or academy. Mode 30 then still offers ReverseReturn, but GateDestinations stays
        // out.
        context ??= new();
        // One scratch list serves both keeper calls. Academy lines still in it at the second call
        // would do no harm, as they are in options already and Add skips them.
        var keepers = new List<byte>();
        // With 256 flags there is one for each value of a byte, so a mode from the server can't
        // index past the end. A mode sent twice sets the same flag again.
        Span<bool> offered = stackalloc bool[256];
        // Modes past MaxTalkOptions set no flag. The store rule below gets the list itself, not
        // these flags.
        for (var i = 0; i < Math.Min(serverModes.Count, NpcProtocol.MaxTalkOptions); i++)
            offered[serverModes[i]] = true;

        if (offered[NpcProtocol.ActionTalk])
            Add(options, Talk);
        // The store rule needs more than one flag: guild membership and academy guardianship count
        // as well.
        if (StoreOfferRules.Offered(serverModes, context.InGuild, context.AcademyGuardian))
            Add(options, Store);
        if (offered[NpcProtocol.ActionStorage])
        {
            Add(options, Storage);
            // The academy's lines hang on the storage mode and follow the storage line directly;
            // level, membership and AcademyOff go into the choice.
            AcademyKeeperProtocol.Options(context.Level, context.InAcademy, keepers, context.AcademyOff);
            AddRange(options, keepers);
        }
        AddServices(offered, WalkingServices, options);
        // The mode alone isn't enough: for an object that the context doesn't call an NPC the line
        // stays out.
        if (offered[30] && context.IsNpc)
            Add(options, ReverseReturn);
        if (offered[NpcProtocol.ActionGuildStorage])
        {
            // The mode of the guild storage opens the whole block of the guild keeper. Which lines
            // come, the storage among them or not, is decided there from membership, mastership
            // and a running vote; the context's GuildLevel isn't passed.
            GuildKeeperProtocol.Options(context.InGuild, context.GuildMaster, context.GuildVoteRunning, keepers);
            AddRange(options, keepers);
        }
        AddServices(offered, LaterServices, options);
        // The counterpart of ReverseReturn above: this line needs a context that says gate.
        if (offered[NpcProtocol.ModeGateDestinations] && context.IsGate)
            Add(options, GateDestinations);
        if (offered[39])
            Add(options, PartySummon);
        if (offered[41])
            Add(options, DungeonExit);
    }

    /// <summary>Text key of an option; null for one that has none.</summary>
    public static string? Key(byte option) => option switch
    {
        End => "UIIT_STT_NPC_CHATTING_WND_TALKEND",
        Storage => "UIIT_STT_NPC_CHATTING_WND_STOREHOUSE",
        Talk => "UIIT_STT_NPC_CHATTING_WND_TALKSTART",
        ReturnPoint => "UIIT_CTL_RECALL_POSITION",
        Teleport => "UIIT_CTL_TELEPORT_TARGET",
        SkillRecover => "UIIT_STT_NPC_CHATTING_SKILL_RECOVER",
        StatRecover => "UIIT_STT_NPC_CHATTING_STAT_RECOVER",
        TeleportToReturnPoint => "UIIT_CTL_TELEPORT_TO_RESURRECT_POS",
        GuildCreate => "UIIT_CTL_GUILD_CREATE",
        GuildBreak => "UIIT_CTL_GUILD_BREAK",
        EventExchange => "UIIT_MSG_XMAS_EVENT_CHANGE",
        SkillWithdraw => "UIIT_MSG_CIRCULATION_WITHDRAW_SKILL",
        GuildLevelUp => "UIIT_MSG_GUILD_LEVEL_UP",
        24 => "UIIT_CTL_MASTERLEAVE",
        25 => "UIIT_CTL_MASTERRELEASE",
        26 => "UIIT_CTL_MRELEASE_VOTE",
        27 => "UIIT_CTL_GUILD_COMPENSATION",
        GuildLeave => "UIIT_CTL_GUILD_SECESSION",
        GuildStorage => "UIIT_CTL_GUILD_WAREHOUSE",
        38 => "UIIT_STT_NPC_CHATTING_JOBINFO_OLD",
        GachaMachine => "SN_TALK_CH_GACHA_MACHINE_2",
        GachaOperator => "SN_TALK_CH_GACHA_OPERATOR_2",
        GuildSoldierOption => "UIIT_CTL_GUILD_SOLDIER",
        AcademyEstablish => "UIIT_STT_TC_OPEN",
        AcademyHonor => "UIIT_STT_TC_HONOR_RANKING",
        AvatarMagic => "UIIT_STT_AVATAR_MAGICOPTION_ENCHANT_MAGIC_PARAM",
        TradeExportDetails => "UIIT_PAG_SPECIAL_PRICE_CONDITION_INFO",
        60 => "UIIT_PAG_EGYPT_SHRINE_REPUTATION",
        PartySummon => "UIIT_PAG_PARTY_SUMMON",
        DungeonExit => "UIIT_STT_DUNGEON_EXIT",
        Consignment => "SN_NPC_OPEN_MARKET_START",
        GuildHistory => "UIIT_STT_GUILD_GP_HISTORY",
        _ => null,
    };

    /// <summary>
    /// Numbers without a case, job lines and unknown ones included, leave the talk open. So 3
    /// (Storage) hides it, 43 (ReverseReturn) closes it, and 225 gives Stays. A new line that opens
    /// a window in place of the talk needs a case here.
    /// </summary>
    public static After AfterOption(byte option) => option switch
    {
        Storage or GuildStorage => After.Hides,
        ReverseReturn or AvatarMagic or 56 or 59 => After.Closes,
        _ => After.Stays,
    };

    /// <summary>1 to 3; 0 for a line of no job.</summary>
    public static int JobOfBranch(byte option) => option is > JobBranch and <= JobBranch + 3 ? option - JobBranch : 0;

    /// <summary>
    /// Goes through the table and looks up the flags, not the other way round. If the server sends
    /// modes 8 and 7, WalkingServices still gives ReturnPoint (9) before Teleport (10), because the
    /// row of mode 7 stands first.
    /// </summary>
    static void AddServices(ReadOnlySpan<bool> offered, (byte Mode, byte Option)[] services, List<byte> options)
    {
        foreach (var (mode, option) in services)
            if (offered[mode])
                Add(options, option);
    }

    /// <summary>
    /// Adds one by one rather than with the list's own AddRange, which would let in lines that are
    /// there already.
    /// </summary>
    static void AddRange(List<byte> options, List<byte> more)
    {
        foreach (var option in more)
            Add(options, option);
    }

    /// <summary>
    /// The first place of a line wins: a later block that offers it again neither moves nor doubles
    /// it. The search runs through the whole list, which is cheap for the few lines of a talk.
    /// </summary>
    static void Add(List<byte> options, byte option)
    {
        if (!options.Contains(option))
            options.Add(option);
    }
}
