using System.Buffers.Binary;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The colours of players' names, which tell whom one may fight. All are ARGB.</summary>
public static class PlayerNameColors
{
    public const uint White = NameplateRules.White, Gm = 0xFFFFD87A, Party = 0xFF62F5B1, EnemyGuild = 0xFFFF0000;

    /// <summary>Whoever has attacked the innocent is purple; murderers and enemies are red, some others in a fortress war blue.</summary>
    public const uint Purple = 0xFFFF58FE, Red = 0xFFFF6262, FortressBlue = 0xFF1ABAFF;

    const string GmMark = "[GM]";

    // Kinds of guild updates.
    const byte WarBegins = 25, WarEnds = 28;

    /// <summary>Why a name has its colour.</summary>
    public enum Case : byte { Keep, Gm, Arena, FortressParty, Fortress, Hostile, Murder, Murderer, Party, White, EnemyGuild }

    /// <param name="mySuit">My job state while I wear its suit, else 0.</param>
    /// <param name="arena">A fight in the arena goes on.</param>
    /// <param name="myGuildInFortressSet">My guild defends the fortress.</param>
    /// <param name="previous">The colour that the name has.</param>
    public static uint Of(PkContext? context, PkCharacter? them, bool isMe, byte mySuit, bool arena, bool myGuildInFortressSet, uint previous, out Case reason)
    {
        reason = Case.Keep;
        if (context == null || them == null)
            return previous;
        if (them.Name.StartsWith(GmMark, StringComparison.Ordinal))
            return Choose(Case.Gm, Gm, out reason);
        var inParty = them.InMyParty;
        var hasGuild = !string.IsNullOrEmpty(them.GuildName);
        if (arena && !inParty && IsTarget())
            return Choose(Case.Arena, Red, out reason);
        if (context.FortressWarHere && hasGuild)
            return inParty
                ? Choose(Case.FortressParty, Party, out reason)
                : Choose(Case.Fortress, FortressColor(context, them, myGuildInFortressSet), out reason);

        var ally = false;
        if (!isMe)
        {
            var foe = CompareCapesAndSuits(context.Me, them, mySuit, out ally);
            if (!ally && context.Wars.IsEnemy(them.GuildName))
                foe |= !inParty;
            else
            {
                ally |= hasGuild && them.GuildName == context.Me.GuildName && context.WarGuildIds.Contains(them.GuildId);
                if (!inParty)
                    previous = Choose(Case.White, White, out reason);
            }
            if (foe && IsTarget())
                return Choose(Case.Hostile, Red, out reason);
        }
        if (them.PvpState is PkRules.Offender or PkRules.Murderer)
            return ally ? previous
                : them.PvpState == PkRules.Murderer ? Choose(Case.Murderer, Red, out reason)
                : Choose(Case.Murder, Purple, out reason);
        if (!ally && !isMe && JobSuitRules.InJob(them.JobState) && context.Wars.IsEnemy(them.GuildName))
            return Choose(Case.EnemyGuild, EnemyGuild, out reason);
        return inParty ? Choose(Case.Party, Party, out reason) : Choose(Case.White, White, out reason);

        bool IsTarget() => !isMe && PkRules.PlayerCanAttack(context, them, forced: false);
    }

    public static uint FortressColor(PkContext? context, PkCharacter? them, bool myGuildInFortressSet) =>
        context is { FortressRelation: not null, Me.GuildId: not 0 } && them is { GuildId: not 0 }
            ? FortressColor(context.Relation(them.GuildId), myGuildInFortressSet)
            : White;

    /// <param name="relation">Of their guild to mine.</param>
    public static uint FortressColor(int relation, bool myGuildInFortressSet) => relation switch
    {
        PkContext.EnemySide => myGuildInFortressSet ? Red : FortressBlue,
        PkContext.OnlyTheyDefend when !myGuildInFortressSet => Red,
        _ => White,
    };

    /// <summary>Whether an update of the player's guild begins or ends a war.</summary>
    public static bool RecolorsOnGuildUpdate(ReadOnlySpan<byte> body) =>
        body is [WarEnds, ..] || body is [WarBegins, _, _, _, _, ..] && BinaryPrimitives.ReadUInt32LittleEndian(body[1..]) != 0;

    /// <summary>True for somebody to fight by cape or job.</summary>
    static bool CompareCapesAndSuits(PkCharacter me, PkCharacter them, byte mySuit, out bool ally)
    {
        var bothCaped = PkRules.HasCape(me.Cape) && PkRules.HasCape(them.Cape);
        var foe = bothCaped && !them.InMyParty && (me.Cape != them.Cape || me.Cape == PkRules.FreeForAllCape);
        ally = bothCaped && me.Cape == them.Cape;
        if (!PkRules.InJobSuit(mySuit) || !PkRules.InJobSuit(them.JobState))
            return foe;
        // Traders and hunters stand together against thieves.
        var sameSide = mySuit == JobSuitRules.Thief == (them.JobState == JobSuitRules.Thief);
        ally |= sameSide;
        return foe || !sameSide;
    }

    static uint Choose(Case why, uint color, out Case reason)
    {
        reason = why;
        return color;
    }
}
