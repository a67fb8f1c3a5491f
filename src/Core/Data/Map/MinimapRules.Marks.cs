/*
 * Gives the size and picture of a minimap mark by its kind and by whether it sits on the rim. Both
 * switches have to treat a kind alike, or a picture is drawn at the wrong size.
 */
namespace ZyrMobile.Data;

public enum MinimapMarkKind : byte { Academy, Party, QuestNpc, Hunting }

// How large those are whom the minimap marks, and their pictures.
public static partial class MinimapRules
{
    const string Signs = @"interface\minimap\mm_sign_";

    /// <summary>
    /// Hunting takes the last case: 16 on the rim and inside, with one picture for both.
    /// </summary>
    public static float MarkSize(MinimapMarkKind kind, bool edge) => kind switch
    {
        MinimapMarkKind.Academy => edge ? 32 : 8,
        MinimapMarkKind.Party => edge ? 16 : 8,
        MinimapMarkKind.QuestNpc => edge ? 32 : 16,
        _ => 16,
    };

    public static string Picture(MinimapMarkKind kind, bool edge) => kind switch
    {
        MinimapMarkKind.Academy => edge ? Signs + "apprenticeshiparrow.ddj" : Signs + "apprenticeship.ddj",
        MinimapMarkKind.Party => edge ? Signs + "partyarrow.ddj" : Signs + "party.ddj",
        MinimapMarkKind.QuestNpc => edge ? Signs + "questarrow.ddj" : Signs + "questnpc.ddj",
        _ => @"interface\worldmap\wmap_sign_huntingpoint.ddj",
    };
}
