namespace ZyrMobile.Net;

// How large academies are, what founding one takes, which levels count in it, and how much fits into its texts.
public static partial class AcademyProtocol
{
    /// <summary>The guardian is a member, too.</summary>
    public const int MaxMembers = 8, MostAssistants = 2, MostApprentices = 5;

    /// <summary>What founding an academy takes: the guardian's level, and gold.</summary>
    public const int EstablishLevel = 60;
    public const ulong EstablishFee = 100_000;

    /// <summary>Seconds that a guardian has to answer who wants to join.</summary>
    public const double JoinSeconds = 30;

    /// <summary>Levels at which one may leave with honour.</summary>
    public const int ApprenticeGraduation = 40, AssistantGraduation = 60;

    /// <summary>Characters.</summary>
    public const int MatchTitleLimit = 50, NoticeTitleLimit = 127, NoticeTextLimit = 1023;

    public const byte GuardianGrade = 7;

    /// <param name="previous">Stays where role and level have none.</param>
    public static byte Grade(byte role, int level, byte previous) => (role, level) switch
    {
        (RoleApprentice, > 30) => 4,
        (RoleApprentice, > 20) => 3,
        (RoleApprentice, > 10) => 2,
        (RoleApprentice, > 0) => 1,
        (RoleAssistant, >= 50) => 6,
        (RoleAssistant, >= 40) => 5,
        (RoleGuardian, >= EstablishLevel) => GuardianGrade,
        _ => previous,
    };
}

public static partial class EventGuideAlarm
{
    /// <summary>From this level on nobody needs a guardian: no icon shows the way to an academy any more.</summary>
    public const int GuardianBelowLevel = 40;
}
