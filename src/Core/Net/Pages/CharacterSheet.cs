using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The stats and vitals that the character's page shows, and how it tells them.</summary>
public sealed class CharacterSheet
{
    /// <summary>The highest balance that is shown, in percent.</summary>
    public const int MaxBalance = 120;

    /// <summary>Null until the server told them.</summary>
    public CharacterStats? Stats { get; private set; }
    public uint Hp { get; set; }
    public uint Mp { get; set; }

    public bool HasStats => Stats != null;
    public uint MaxHp => Stats?.MaxHp ?? 0;
    public uint MaxMp => Stats?.MaxMp ?? 0;

    public void ApplyStats(CharacterStats? stats) => Stats = stats ?? Stats;

    /// <param name="me">Unique id of the player; what others have doesn't count.</param>
    public void ApplyVitals(VitalUpdate update, uint me)
    {
        if (update.UniqueId == me)
            (Hp, Mp) = (update.Hp ?? Hp, update.Mp ?? Mp);
    }

    public static float Fraction(uint current, uint max) => max == 0 ? 0 : (float)Math.Min(current, max) / max;

    /// <summary>Empty while nobody knows the most that he can have.</summary>
    public static string VitalText(uint current, uint max) => max == 0 ? "" : string.Create(CultureInfo.InvariantCulture, $"{Math.Min(current, max)} / {max}");

    /// <param name="pattern">With or without a place for the number.</param>
    public static string LevelText(string? pattern, int level) =>
        GameTextFormat.Fill(pattern?.Contains("%d") == true ? pattern : $"{pattern} %d".TrimStart(), [level]);

    /// <summary>How far a job has come on its level, 0 to 1 and as text.</summary>
    /// <param name="needed">0 or -1 when there is no next level.</param>
    public static (float Fraction, string Text) JobProgress(uint experience, long needed)
    {
        if (needed is 0 or -1)
            return (1, "100%");
        var fraction = needed < 1 ? 0 : Math.Min((float)experience / needed, 1);
        return (fraction, string.Create(CultureInfo.InvariantCulture, $"{(int)(fraction * 100)}% ({experience})"));
    }

    /// <summary>How well the strength suits the level, in percent.</summary>
    public static int PhysicalBalance(int strength, int level)
    {
        const double sixSevenths = 6f / 7; // Servers reckon with the single-precision value.

        var wanted = (float)(((level - 1) * 7 + 56) * sixSevenths);
        return Balance(strength + 2 * level + 14, wanted);
    }

    /// <summary>How well the intellect suits the level, in percent.</summary>
    public static int MagicalBalance(int intellect, int level) => Balance(intellect, (level * 5 + 35) * 0.8);

    /// <param name="job">1 trader, 2 thief, 3 hunter; null for others.</param>
    public static string? JobTitleKey(byte job, byte level, bool european) => JobSuitRules.TargetClassKey(job, european ? 1 : 0, level);

    public static string? JobIcon(byte job) => job switch
    {
        JobSuitRules.Trader => @"interface\ifcommon\com_job_merchant.ddj",
        JobSuitRules.Thief => @"interface\ifcommon\com_job_thief.ddj",
        JobSuitRules.Hunter => @"interface\ifcommon\com_job_hunter.ddj",
        _ => null,
    };

    static int Balance(int has, double wanted) => wanted <= 0 ? 0 : (int)Math.Clamp(has * 100.0 / wanted, 0, MaxBalance);
}
