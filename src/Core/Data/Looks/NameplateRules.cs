using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>Names over heads: colours, icons, heights, and how far they are read.</summary>
public static class NameplateRules
{
    /// <summary>ARGB.</summary>
    public const uint White = 0xFFFFFFFF, TitleColor = 0xFFFFE65B, NpcBlue = 0xFF9ED0FF, PetYellow = 0xFFFFFF55;

    /// <summary>Of players, chosen by <see cref="PlayerNameColors"/>.</summary>
    public const uint GmColor = PlayerNameColors.Gm, PartyColor = PlayerNameColors.Party, PvpPurple = PlayerNameColors.Purple, HostileRed = PlayerNameColors.Red;

    /// <summary>How far from the player names are read, in units.</summary>
    public const float Range = 300;

    /// <summary>So many show at once: those of whoever came first.</summary>
    public const int MostDrawn = 160;

    public const string BeginnerIcon = @"icon\etc\icon_rudiment.ddj", PartyMobIcon = @"icon\item\etc\europe_partymob.ddj";

    /// <summary>Of the letters: a font of the layouts, by its number.</summary>
    public const int Font = 0;

    /// <summary>Units from a head to the name above it, on foot and on a mount.</summary>
    public const float Gap = 2, RidingGap = 7;

    /// <summary>Height of a line and sides of the pictures, in units of the screen, as all that follows.</summary>
    public const float LineHeight = 20, IconSize = 20, MarkSize = 40;

    /// <summary>Beside the name: room to its title, and to the pictures left and right.</summary>
    public const float TitleGap = 2, LeftIconGap = 5, RightIconGap = 5;

    /// <summary>How far above the name its guild stands, and how far beside that the sign of a fortress.</summary>
    public const float GuildLine = 25, GuildIconGap = 6.25f;

    /// <summary>How far above those the title of a stall or what is said stands, and how much higher with gauges between.</summary>
    public const float UpperGap = 22.5f, GaugeGap = 31.25f;

    /// <summary>Where the mark of a fortress stands: over the name, or over the guild too, higher with gauges between, and always a little more.</summary>
    public const float MarkOverName = 44, MarkOverGuild = 64, MarkOverGauge = 16, MarkGap = 10;

    /// <summary>Size of those whom the table of effects doesn't know.</summary>
    public const float UsualSize = 2;

    /// <summary>The colour of a name that nothing else colours.</summary>
    public static uint UsualColor(SpawnKind kind) => kind switch
    {
        SpawnKind.Npc or SpawnKind.Portal => NpcBlue,
        SpawnKind.Cos => PetYellow,
        _ => White,
    };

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
}
