using System.Text.RegularExpressions;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Where a text goes.</summary>
[Flags]
public enum MessageDisplay { None, SystemLine = 1, Warning = 2 }

/// <summary>What the player is told when the server refuses or reports something by a type and a code.</summary>
public static partial class ServerMessages
{
    /// <summary>Types of results. Pets and transports are Cos, NPCs and teleports Interaction.</summary>
    public const int Item = 1, Party = 2, Skill = 4, Cos = 12, Interaction = 13, Logout = 15, Guild = 16, Notify = 17, Reinforce = 18,
        Friend = 19, Letter = 20, Action = 25, Academy = 29, AvatarMagic = 32, PartySummon = 35;

    /// <summary>How far from the trade cart one may be.</summary>
    public const int TradeCartDistance = 100;

    /// <summary>The compensation that guilds at war may agree on at most.</summary>
    public const long GuildWarLimitGold = GuildWarRules.MostGold;

    /// <summary>0xAARRGGBB</summary>
    public const uint SystemColor = SystemMessageRules.ColorSystem;

    /// <summary>Refuses an attack.</summary>
    public const ushort MyLevelTooLow = 0x3016;

    internal const ushort InventoryFull = 0x1807, NotEnoughMirel = 0x1880;
    const ushort MixedArmor = 0x1832, NoAmmo = 0x300E, TargetLevelTooLow = 0x3017, TooFarFromCart = 0x4408, GuildWarLimitCode = 0x4C5E;

    /// <summary>Tells the type and code of every result, also of those that have no text.</summary>
    public static event Action<int, ushort>? Refused;

    /// <summary>The key of the text; null for unknown results.</summary>
    public static string? Key(int type, ushort code, MessageState state = MessageState.None) => (ReasonType(type, code), code) switch
    {
        (Item, MixedArmor) when state.HasFlag(MessageState.European) => "UIIT_MSG_STRGERR_EU_CANT_MIX_EXCLUSIVE_ARMOR_TYPE",
        (Skill, NoAmmo) when state.HasFlag(MessageState.European) => "UIIT_SKILL_USE_FAIL_RUNOUT_AMMO_VOLT",
        (Skill, MyLevelTooLow or TargetLevelTooLow) when state.HasFlag(MessageState.ShardPkProhibited) =>
            "UIIT_MSG_SKILL_USE_FAIL_PK_PROHIBITED_IN_THIS_SERVER",
        (Skill, SkillUseRules.UntouchableCode) when state.HasFlag(MessageState.FortressWar) => "UIIT_MSG_SKILL_USE_FAIL_CANT_ATTACK_FORTRESS",
        _ => Find(type, code)?.Key,
    };

    public static MessageDisplay Display(int type, ushort code, MessageState state = MessageState.None) =>
        (type, code) == (Item, InventoryFull) && state.HasFlag(MessageState.ItemMallOpen) ? WS : Find(type, code)?.Display ?? N;

    /// <summary>What the player reads; null when nothing is to be shown.</summary>
    /// <param name="text">Gives the texts of keys.</param>
    public static string? Message(int type, ushort code, Func<string, string?>? text, MessageState state = MessageState.None)
    {
        TellRefused(type, code);
        if (Display(type, code, state) == N || Key(type, code, state) is not { Length: > 0 } key || text?.Invoke(key) is not { } found)
            return null;
        if ((type, code) == (Guild, GuildWarLimitCode))
            found = GuildWarLimit(found);
        object?[]? numbers = (type, code) == (Cos, TooFarFromCart) ? [TradeCartDistance] : null;
        return Finish(found, numbers) is { Length: > 0 } told ? told : null;
    }

    /// <summary>The type of the system line that shows such a text.</summary>
    public static byte LineType(int type) => type switch { Item => SystemLineKind.Game, Party => SystemLineKind.Party, _ => SystemLineKind.Plain };

    /// <summary>The filter by which the player hides such texts; 0 for none.</summary>
    public static int SystemFilter(int type) => type == Item ? 5 : 0;

    /// <summary>Writes the limit in gold into a text.</summary>
    public static string GuildWarLimit(string? format) => FirstString().Replace(format ?? "", GoldText.Format(GuildWarLimitGold), 1);

    /// <summary>Makes a text ready to be read. Nobody sends what most of its place holders ask for.</summary>
    internal static string Finish(string? text, params object?[]? numbers) =>
        Blanks().Replace(GameTextFormat.FillByKind(LobbyText.Clean(text), null, numbers), " ").Trim();

    static Entry? Find(int type, ushort code) =>
        Table(ReasonType(type, code)) is { } table && table.TryGetValue(code, out var entry) || type == Item && TradeTexts.TryGetValue(code, out entry) ? entry : null;

    /// <summary>A blow fails for the same reasons as a skill.</summary>
    static int ReasonType(int type, ushort code) => type == Action && !ActionTexts.ContainsKey(code) ? Skill : type;

    static void TellRefused(int type, ushort code)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(Refused))
        {
            try
            {
                listener(type, code);
            }
            catch
            {
                // The player is told all the same.
            }
        }
    }

    [GeneratedRegex(@"%[-+ #0]*\d*s", RegexOptions.CultureInvariant)]
    private static partial Regex FirstString();

    [GeneratedRegex(@"\s{2,}")]
    private static partial Regex Blanks();
}

/// <summary>What decides between several texts of one message code.</summary>
[Flags]
public enum MessageState { None, ItemMallOpen = 1, European = 2, ShardPkProhibited = 4, FortressWar = 8 }
