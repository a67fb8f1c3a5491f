using System.Globalization;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>A line that an official of the league offers.</summary>
/// <param name="Job">Whose league it is about.</param>
public readonly record struct JobOption(byte Option, byte Job);

/// <summary>What becomes of a typed alias.</summary>
public enum AliasStep { Nothing, NotRule, Send }

// What one may ask the league for, and how its numbers read.
public static partial class JobProtocol
{
    public const byte OptionJoin = 30, OptionLeave = 31, OptionAliasCreate = 32, OptionAliasModify = 33, OptionActivityRank = 34, OptionContributionRank = 35,
        OptionOutcome = 36, OptionCollect = 37, OptionPreviousJob = 38, OptionShrineReputation = 60;

    public const int RankRowsPerPage = 10;

    const string Menu = "UIIT_STT_NPC_CHATTING_";

    /// <summary>These also know how the shrines stand.</summary>
    static readonly string[] shrineOfficials = ["NPC_SD_M_AREA_MERCHANT", "NPC_SD_M_AREA_HUNTER", "NPC_SD_T_AREA_THIEF"];

    /// <summary>Adds what an official has to say to the player.</summary>
    /// <param name="branch">The official's job.</param>
    public static void NpcOptions(byte branch, byte myJob, bool hasAlias, string? npcCodeName, List<JobOption> into)
    {
        ArgumentNullException.ThrowIfNull(into);
        if (!IsJob(branch))
            return;
        if (myJob == NoJob)
            Add(OptionJoin);
        else if (myJob == branch)
        {
            Add(OptionLeave);
            Add(hasAlias ? OptionAliasModify : OptionAliasCreate);
            if (branch != Trader)
                Add(OptionOutcome);
        }
        Add(OptionContributionRank);
        Add(OptionActivityRank);
        into.Add(new(OptionPreviousJob, NoJob));
        if (shrineOfficials.Contains(npcCodeName))
            Add(OptionShrineReputation);

        void Add(byte option) => into.Add(new(option, branch));
    }

    /// <summary>Null for an option that has no text.</summary>
    public static string? OptionKey(byte option, byte job) => option switch
    {
        OptionJoin => MenuKey(job, "JOIN"),
        OptionLeave => MenuKey(job, "WITHD"),
        OptionAliasCreate => MenuKey(job, "ALIASCREATE"),
        OptionAliasModify => MenuKey(job, "ALIASMODIFY"),
        OptionActivityRank => MenuKey(job, "JOBRANK"),
        OptionContributionRank when job == Trader => Menu + "TRADERMENU_DONATIONRANK",
        OptionContributionRank when IsJob(job) => Menu + "HUNTERMENU_CONTRIBUTERANK",
        OptionOutcome when job is Thief or Hunter => Menu + "HUNTERMENU_OUTCOME",
        OptionCollect => Menu + "HUNTERMENU_OUTCOME",
        OptionPreviousJob or OptionShrineReputation => NpcTalk.Key(option),
        _ => null,
    };

    /// <summary>Whether to ask the server for a typed alias.</summary>
    /// <param name="free">The last one that the server called free.</param>
    /// <param name="isAllowed">The rule for names.</param>
    public static AliasStep CheckAlias(string? typed, string? free, Func<string, bool>? isAllowed)
    {
        typed ??= "";
        if (typed == free || ZyrText.CodePage(ZyrText.PlayerTextCodePage).GetByteCount(typed) is < AliasMinBytes or > AliasMaxBytes)
            return AliasStep.Nothing;
        return isAllowed?.Invoke(typed) == false ? AliasStep.NotRule : AliasStep.Send;
    }

    public static ulong AliasFee(int level) => (ulong)Math.Max(0, level) * AliasFeePerLevel;

    public static int RankPages(int rows) => Math.Max(1, (rows + RankRowsPerPage - 1) / RankRowsPerPage);

    /// <summary>How much of a job's level is reached, in percent.</summary>
    /// <param name="needed">-1 when there is no next level.</param>
    public static int RankPercent(uint experience, long needed) => needed switch
    {
        -1 => 100,
        < 1 => 0,
        _ => (int)Math.Min(experience * 100.0 / needed, 100),
    };

    /// <summary>The same for a job that one had before, 0 to 1 and as text.</summary>
    public static (float Fraction, string Text) PreviousJobExp(JobRecord record, long needed) =>
        record.Level >= MaxLevel ? (1, "100%")
        : needed < 1 ? (0, string.Create(CultureInfo.InvariantCulture, $"0% ({record.Experience})"))
        : CharacterSheet.JobProgress(record.Experience, needed);

    static string? MenuKey(byte job, string word) => job switch
    {
        Trader => $"{Menu}TRADERMENU_{word}",
        Thief => $"{Menu}THIEFMENU_{word}",
        Hunter => $"{Menu}HUNTERMENU_{word}",
        _ => null,
    };
}
