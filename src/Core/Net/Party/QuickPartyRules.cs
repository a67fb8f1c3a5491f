using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the small board of party members shows of each.</summary>
public static partial class QuickPartyRules
{
    /// <summary>Below this part of a full bar its warning blinks.</summary>
    public const float CautionLine = HudRules.LowVitals;

    const int Tenths = 10, Ninths = 9;
    const string NoLevelCode = "SN_SKILL_ASSAULTING_SOILDER";

    // Buffs of ranks and pets, whose level says nothing.
    static readonly string[] NoLevelCodes =
    [
        "SN_SKILL_ELITE_ASSAULTING_SOILDER", "SN_SKILL_CENTURION", "SN_SKILL_ASSAULTING_LEADER", "SN_SKILL_ELITE_IMPERIAL_GUARD",
        "SN_SKILL_COMBAT_COMMANDER", "SN_SKILL_MALL_PET_SKILL_COLD", "SN_SKILL_MALL_PET_SKILL_FIRE", "SN_SKILL_MALL_PET_SKILL_LIGHTNING",
        "SN_SKILL_MALL_PET_WATCH_CHULHYEN", "SN_SKILL_MALL_PET_WATCH_AGOL", "SN_SKILL_MALL_PET_GROWTH_POTION",
    ];

    public static float Fraction(int value, int max) => max <= 0 ? 0 : Math.Clamp((float)value / max, 0, 1);

    /// <summary>Both bars of a member who is described whole: tenths, HP in the low half of the byte.</summary>
    public static void ListVitals(PartyMember member, byte vitals) =>
        (member.Vitals, member.Hp, member.HpMax, member.Mp, member.MpMax, member.Dead) =
        (vitals, (byte)(vitals & 0xF), Tenths, (byte)(vitals >> 4), Tenths, false);

    /// <summary>The same byte in a change: an HP half of 0 is a dead member, so a living one has ninths from 1 on.</summary>
    public static void ChangedVitals(PartyMember member, byte vitals)
    {
        ListVitals(member, vitals);
        if (member.Hp == 0)
            member.Dead = true;
        else
            (member.Hp, member.HpMax) = ((byte)(member.Hp - 1), Ninths);
    }

    public static bool Caution(float fraction, bool dead) => fraction < CautionLine && !dead;

    /// <param name="option">The player wants this warning.</param>
    public static bool CautionShown(bool runs, bool option, int farLevel) => runs && option && farLevel != MaxFarLevel;

    public static string ViewerBuffTitle(string? name, string? nameCode, int level)
    {
        var hasLevel = nameCode?.StartsWith(NoLevelCode, StringComparison.Ordinal) != true && !NoLevelCodes.Contains(nameCode);
        return hasLevel ? $"{name} Lv {level}\n\n" : $"{name}\n\n";
    }

    /// <summary>Members are put in another order only where there are some to exchange.</summary>
    public static bool LockShown(int partyMembers) => partyMembers > 2;

    public static string LockPicture(bool unlocked) =>
        unlocked ? @"interface\ifcommon\quickparty_move_unlock.ddj" : @"interface\ifcommon\quickparty_move_lock.ddj";

    /// <param name="text">Gives a key's text, or its fallback.</param>
    public static string LockTip(bool unlocked, Func<string, string, string> text)
    {
        const string place = "%s";
        var state = unlocked ? text("UIIT_STT_QUICKPARTY_MOVE_UNLOCK", "Unlock") : text("UIIT_STT_QUICKPARTY_MOVE_LOCK", "Lock");
        var line = text("UIIT_STT_QUICKPARTY_MOVE_STATE", "Current Condition : %s");
        var at = line.IndexOf(place, StringComparison.Ordinal);
        return text("UIIT_STT_QUICKPARTY_MOVE", "Change Quick Party Window Sequence") + "\n"
            + (at < 0 ? line + state : line[..at] + state + line[(at + place.Length)..]);
    }

    public static bool Swap(Party? party, uint idA, uint idB)
    {
        if (party == null || idA == idB)
            return false;
        var (a, b) = (party.Members.FindIndex(member => member.Id == idA), party.Members.FindIndex(member => member.Id == idB));
        if (a < 0 || b < 0)
            return false;
        (party.Members[a], party.Members[b]) = (party.Members[b], party.Members[a]);
        return true;
    }
}
