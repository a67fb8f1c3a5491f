namespace ZyrMobile.Net;

/// <summary>The small icons of somebody's buffs in the windows of pets, party members and targets.</summary>
public static class PetBuffViewerRules
{
    /// <summary>Whether a buff that should hide its owner does not, which its icon tells.</summary>
    /// <param name="decorations">Parameters of the skills whose looks run on him.</param>
    public static bool Admitted(IReadOnlyList<int>? skillParams, IReadOnlyList<IReadOnlyList<int>>? decorations) =>
        BuffTooltip.IsRevealed(skillParams, decorations);
}
