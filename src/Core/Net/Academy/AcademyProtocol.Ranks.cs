/*
 * Maps grades and roles to the keys of their names, with null for values that have none, such as
 * grade 0. The two sets overlap: grade 2 and the apprentice role share a key, as do grade 7 and
 * the guardian.
 */
namespace ZyrMobile.Net;

// What the ranks of an academy are called.
public static partial class AcademyProtocol
{
    public static string? GradeKey(byte grade) => grade switch
    {
        1 => "UIIT_STT_TC_FIRST_STUDENT",
        2 => "UIIT_STT_TC_STUDENT",
        3 => "UIIT_STT_TC_SECOND_STUDENT",
        4 => "UIIT_STT_TC_THIRD_STUDENT",
        5 => "UIIT_STT_TC_FIRST_GUARDIAN",
        6 => "UIIT_STT_TC_SECOND_GUARDIAN",
        GuardianGrade => "UIIT_STT_TC_GUARDIAN",
        _ => null,
    };

    public static string? RoleKey(byte role) => role switch
    {
        RoleGuardian => "UIIT_STT_TC_GUARDIAN",
        RoleAssistant => "UIIT_STT_TC_ASSISTANT_GUARDIAN",
        RoleApprentice => "UIIT_STT_TC_STUDENT",
        _ => null,
    };
}
