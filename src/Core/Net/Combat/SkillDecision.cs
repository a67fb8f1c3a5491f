namespace ZyrMobile.Net;

/// <summary>What becomes of a wish to use a skill; a teleport still needs a place.</summary>
public enum SkillVerdict : byte { Silent, Message, Send, Teleport }

/// <param name="Code">Of the server's list of messages.</param>
public readonly record struct SkillDecision(SkillVerdict Verdict, ushort Code, bool WithTarget, uint Target)
{
    public static SkillDecision Silent => default;

    public static SkillDecision Message(ushort code) => new(SkillVerdict.Message, code, false, 0);
    public static SkillDecision Send(bool withTarget, uint target) => new(SkillVerdict.Send, 0, withTarget, withTarget ? target : 0);
    public static SkillDecision Teleport(uint target) => new(SkillVerdict.Teleport, 0, false, target);

    public override string ToString() => Verdict switch
    {
        SkillVerdict.Message => $"{Verdict} 0x{Code:X4}",
        SkillVerdict.Send => WithTarget ? $"{Verdict} → {Target}" : $"{Verdict} (no target)",
        _ => Verdict.ToString(),
    };
}

/// <summary>The player at the moment when he uses a skill.</summary>
/// <param name="NotMine">He neither learned it nor has an item that grants it.</param>
/// <param name="ActionBusy">Another action runs.</param>
public readonly record struct SkillUser(uint MyUid, byte BodyState, bool CoolingDown, bool NotMine, bool Riding, bool IsGm, bool ActionBusy);

/// <summary>What the player selected; he may be a player of his own.</summary>
public enum SkillTargetKind : byte { None, Player, Cos, Other, EventMonster }
