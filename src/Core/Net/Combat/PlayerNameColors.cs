namespace ZyrMobile.Net;

/// <summary>Chooses the colours of players' names.</summary>
public static class PlayerNameColors
{
    public const uint White = 0xFFFFFFFF;

    /// <summary>Why a name has its colour.</summary>
    public enum Case : byte { Keep, Gm, Arena, FortressParty, Fortress, Hostile, Murder, Murderer, Party, White, EnemyGuild }

    public static uint Of(PkContext? context, PkCharacter? them, bool isMe, byte mySuit, bool arena, bool myGuildInFortressSet, uint previous, out Case reason)
    {
        reason = Case.Keep;
        return previous;
    }

    /// <summary>Also for guards.</summary>
    public static uint FortressColor(int relation, bool myGuildInFortressSet) => White;

    public static uint FortressColor(PkContext? context, PkCharacter? them, bool myGuildInFortressSet) =>
        context == null || them == null ? White : FortressColor(context.Relation(them.GuildId), myGuildInFortressSet);

    /// <summary>This news of a guild changes names' colours.</summary>
    public static bool RecolorsOnGuildUpdate(ReadOnlySpan<byte> body) => false;
}
