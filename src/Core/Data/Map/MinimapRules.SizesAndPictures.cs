using System.Numerics;

namespace ZyrMobile.Data;

public enum MinimapMarkKind : byte { Academy, Party, QuestNpc, Hunting }

// How large the marks and signs of the minimap are, and their pictures. Marks stay on its rim, signs show who stands on the ground.
public static partial class MinimapRules
{
    public const float SignSize = 8;

    /// <summary>Of the player's own arrow.</summary>
    public const float ArrowSize = 16;

    const string Pictures = @"interface\minimap\mm_sign_";

    /// <summary>By <see cref="MapSign"/>: a picture, and a colour for games without it. A member of my party looks like any player, since he has a mark as well.</summary>
    public static readonly IReadOnlyList<(string Picture, Vector4 Color)> Signs =
    [
        (Pictures + "monster.ddj", new(1, 0, 0, 1)), (Pictures + "unique.ddj", new(1, 0.4f, 1, 1)), (Pictures + "npc.ddj", new(1, 0.9215686f, 0.01568628f, 1)),
        (Pictures + "otherplayer.ddj", Vector4.One), (Pictures + "otherplayer.ddj", Vector4.One), (Pictures + "animal.ddj", new(0.6f, 0.8f, 1, 1)),
    ];

    public static float MarkSize(MinimapMarkKind kind, bool edge) => kind switch
    {
        MinimapMarkKind.Academy => edge ? 32 : 8,
        MinimapMarkKind.Party => edge ? 16 : 8,
        MinimapMarkKind.QuestNpc => edge ? 32 : 16,
        _ => 16,
    };

    public static string Picture(MinimapMarkKind kind, bool edge) => kind switch
    {
        MinimapMarkKind.Academy => edge ? Pictures + "apprenticeshiparrow.ddj" : Pictures + "apprenticeship.ddj",
        MinimapMarkKind.Party => edge ? Pictures + "partyarrow.ddj" : Pictures + "party.ddj",
        MinimapMarkKind.QuestNpc => edge ? Pictures + "questarrow.ddj" : Pictures + "questnpc.ddj",
        _ => @"interface\worldmap\wmap_sign_huntingpoint.ddj",
    };
}
