namespace ZyrMobile.Data;

/// <summary>One row of the skill tables: one level of one skill.</summary>
public sealed class SkillInfo
{
    public uint Id { get; set; }
    public bool InService { get; set; }
    public string CodeName { get; set; } = "";
    /// <summary>The code name without its level.</summary>
    public string BasicName { get; set; } = "";
    /// <summary>"xxx" or empty for none.</summary>
    public string GroupCode { get; set; } = "";
    /// <summary>The same for all levels of one skill; 0 outside upgrade groups.</summary>
    public uint GroupId { get; set; }
    public byte Level { get; set; }
    /// <summary>0 for a passive skill; others show while their buff is active.</summary>
    public byte Activity { get; set; }

    /// <summary>The skill this one derives from, 0 for a root skill.</summary>
    public uint Original { get; set; }
    /// <summary>First skill of the chain, 0 when this is no link of one.</summary>
    public uint ChainRoot { get; set; }
    /// <summary>Next skill of the chain, 0 for none.</summary>
    public uint ChainCode { get; set; }

    /// <summary>
    /// Whom it may be cast on: bit 0 needs a target, 4 self, 5 ally, 6 party, 7 and 8 enemy, 11 a dead body.
    /// </summary>
    public ushort TargetColumns { get; set; }
    /// <summary>Buffs of one overlap group replace each other; 0 for none.</summary>
    public int ActionOverlap { get; set; }
    /// <summary>Fourth type level of the weapons it is cast with; 0 and 255 for none.</summary>
    public byte CastWeapon1 { get; set; }
    public byte CastWeapon2 { get; set; }
    public int ConsumeMp { get; set; }
    /// <summary>Skills of one key cool down together; 0 for none.</summary>
    public byte CoolTimeKey { get; set; }
    public int ReuseDelayMs { get; set; }

    /// <summary>Below the "icon\" folder of the Media archive.</summary>
    public string IconPath { get; set; } = "";
    public bool HasIcon => IconPath != "";
    public string? NameStrId { get; set; }
    public string? DescStrId { get; set; }
    public string? TooltipStrId { get; set; }

    /// <summary>Parameter codes, each followed by its values.</summary>
    public int[] Params { get; set; } = [];

    // What the parameters say about the buff's messages and its place on the buff board.
    public bool HasAtfe { get; set; }
    public bool HasHitm { get; set; }
    public bool HasGetvExtra { get; set; }
    public bool HasNbuf { get; set; }
    public bool HasLnks { get; set; }
    public bool HasCbuf { get; set; }
    public bool HasDura { get; set; }
    public int DurationMs { get; set; }
    public bool EndlessOnBoard { get; set; }

    public override string ToString() => $"{Id} {CodeName}";
}
