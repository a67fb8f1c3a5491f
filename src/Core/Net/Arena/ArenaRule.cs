namespace ZyrMobile.Net;

/// <summary>What a fight in the arena is about.</summary>
/// <param name="Bit">Stands for it where the server offers some of them.</param>
public sealed record ArenaRule(byte Id, int Bit, string NameKey, string DescriptionKey)
{
    static readonly ArenaRule[] all =
    [
        new(1, 0x20, "UIIT_STT_ARENA_SCORE", "UIIT_MSG_ARENA_JOIN_WINDOW_DESCRIPTION_SCORE"),
        new(ArenaState.FlagRule, 0x40, "UIIT_STT_ARENA_FLAG", "UIIT_MSG_ARENA_JOIN_WINDOW_DESCRIPTION_FLAG"),
    ];

    public static IEnumerable<ArenaRule> Of(int bits) => all.Where(rule => (bits & rule.Bit) != 0);
}
