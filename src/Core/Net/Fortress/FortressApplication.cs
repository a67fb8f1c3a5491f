namespace ZyrMobile.Net;

/// <summary>What a guild can do about the next war for a fortress: fight for it, or help the guild of its union that holds it.</summary>
public enum FortressApplication : byte { Occupy, CancelOccupy, Union, CancelUnion }

public static class FortressApplications
{
    /// <param name="told">How the guild's own application stands.</param>
    /// <param name="owner">The guild that holds the fortress.</param>
    /// <param name="holdsOne">Who has a fortress can't apply for another one.</param>
    /// <returns>What it would be, and whether the guild may do it.</returns>
    public static (FortressApplication Kind, bool Allowed) Of(uint fortress, FortressAnswer told, string owner, string myGuild, bool inMyUnion, bool holdsOne)
    {
        if (told.MyApplication && told.MyApplicationFortress == fortress)
            return (told.MyApplicationType != 0 ? FortressApplication.CancelUnion : FortressApplication.CancelOccupy, !holdsOne);
        var helps = inMyUnion || !told.MyApplication && owner.Length > 0 && owner == myGuild;
        return (helps ? FortressApplication.Union : FortressApplication.Occupy, !holdsOne && !told.MyApplication);
    }

    public static string LabelKey(this FortressApplication kind) => kind switch
    {
        FortressApplication.Occupy => "UIIT_CTL_FORT_OFFICAL_OCCUPYAPPLY",
        FortressApplication.CancelOccupy => "UIIT_CTL_FORT_OFFICAL_OCCUPYAPPLY_CANCEL",
        FortressApplication.Union => "UIIT_CTL_FORT_OFFICAL_UNIONAPPLY",
        _ => "UIIT_CTL_FORT_OFFICAL_UNIONAPPLY_CANCEL",
    };

    public static string QuestionKey(this FortressApplication kind) => kind switch
    {
        FortressApplication.Occupy => "UIIT_MSG_FORT_OFFICIAL_WARAPPLY_WINDOW",
        FortressApplication.CancelOccupy => "UIIT_MSG_FORT_OFFICIAL_WARAPPLY_CANCEL_WINDOW",
        FortressApplication.Union => "UIIT_MSG_FORT_OFFICIAL_UNIONAPPLY_WINDOW",
        _ => "UIIT_MSG_FORT_OFFICIAL_UNIONAPPLY_CANCEL_WINDOW",
    };

    /// <param name="npc">Who takes applications.</param>
    public static FortressRequest Request(this FortressApplication kind, uint npc, uint fortress) => new()
    {
        Npc = npc, Fortress = fortress,
        Kind = kind is FortressApplication.Occupy or FortressApplication.Union ? FortressNpc.KindWarApply : FortressNpc.KindWarCancel,
        ApplyType = kind is FortressApplication.Union or FortressApplication.CancelUnion ? (byte)1 : (byte)0,
    };
}
