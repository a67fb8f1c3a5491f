namespace ZyrMobile.Data;

/// <summary>Colours, icons and heights of names over heads.</summary>
public static class NameplateRules
{
    /// <summary>ARGB.</summary>
    public const uint White = 0xFFFFFFFF, GmColor = 0xFFFFD87A, PartyColor = 0xFF62F5B1, PvpPurple = 0xFFFF58FE,
        HostileRed = 0xFFFF6262, TitleColor = 0xFFFFE65B, NpcBlue = 0xFF9ED0FF, PetYellow = 0xFFFFFF55;

    public const string BeginnerIcon = @"icon\etc\icon_rudiment.ddj", PartyMobIcon = @"icon\item\etc\europe_partymob.ddj";

    /// <summary>Units from a head to the name above it, on foot and on a mount.</summary>
    public const float Gap = 2, RidingGap = 7;

    /// <summary>Heights of the line above a name, and of the gap below what somebody says.</summary>
    public const float UpperLineGap = 20, SpeechGap = 10;

    /// <summary>Size of those whom the table of effects doesn't know.</summary>
    public const float UsualSize = 2;

    const string GmMark = "[GM]";
    // Whoever wears this one fights everybody.
    const byte LonersCape = 5;
    const byte Thief = 2;
    /// <param name="Cape">Colour of the cape that he fights under.</param>
    /// <param name="JobState">1 trader, 2 thief, 3 hunter.</param>
    public readonly record struct Player(string? Name, byte PvpState, byte Cape, byte JobState, bool InMyParty, bool IsMe);

    public static bool HasCape(byte cape) => cape is > 0 and < byte.MaxValue;

    /// <param name="mySuit">My job, when I wear its suit.</param>
    public static uint PlayerColor(in Player them, byte myCape, byte mySuit)
    {
        if (them.Name?.StartsWith(GmMark, StringComparison.Ordinal) == true)
            return GmColor;

        bool friend = false, hostile = false;
        if (!them.IsMe)
        {
            if (HasCape(myCape) && HasCape(them.Cape) && !them.InMyParty)
            {
                friend = myCape != LonersCape && myCape == them.Cape;
                hostile = !friend;
            }
            if (HasJob(mySuit) && HasJob(them.JobState))
            {
                var isSameSide = mySuit == Thief == (them.JobState == Thief);
                friend |= isSameSide;
                hostile |= !isSameSide;
            }
        }
        return them.PvpState switch
        {
            2 when !friend => HostileRed,
            1 when !friend => PvpPurple,
            _ when them.InMyParty => PartyColor,
            <= 2 => White,
            _ => hostile && !friend ? HostileRed : White,
        };
    }

    /// <param name="jobState">1 trader, 2 thief, 3 hunter.</param>
    public static string? JobIcon(byte jobState) => jobState switch
    {
        1 => @"interface\ifcommon\com_job_merchant.ddj",
        2 => @"interface\ifcommon\com_job_thief.ddj",
        3 => @"interface\ifcommon\com_job_hunter.ddj",
        _ => null,
    };

    /// <param name="effectSize">Size of the character as the table of effects has it.</param>
    public static float NameHeight(float effectSize, int scalePercent, bool riding = false) =>
        (riding ? RidingGap : Gap) + effectSize * 10 * Math.Max(0, scalePercent) / 100;

    public static float SpawnNameHeight(float effectSize, SpawnKind kind, int scalePercent, byte rarity) => NameHeight(
        kind == SpawnKind.Monster ? effectSize * MonsterRarity.ModelScale(rarity) : effectSize, kind == SpawnKind.Npc ? 100 : scalePercent);

    public static float NameBoxBottom(float boxHeight) => -Math.Max(0, boxHeight) / 2;

    public static float SpeechBottom(float boxHeight, bool upperLine, float scale) =>
        Math.Max(0, boxHeight) / 2 + ((upperLine ? UpperLineGap : 0) + SpeechGap) * scale;

    static bool HasJob(byte state) => state is >= 1 and <= 3;
}

/// <summary>Whom the pointer can mark.</summary>
public static class PointerHover
{
    public static bool Hovers(SpawnKind kind, bool dead, bool structureBroken) =>
        !dead && (kind < SpawnKind.Structure || kind == SpawnKind.Structure && !structureBroken);
}
