namespace ZyrMobile.Net;

/// <summary>A cast that begins or ends, with the hits that it deals then.</summary>
public sealed class SkillAction
{
    public bool Success { get; set; }
    /// <summary>The server's own word for how a cast ended.</summary>
    public byte Result { get; set; }
    public ushort ErrorCode { get; set; }
    public bool IsBegin { get; set; }

    /// <summary>Told at the beginning only, as is <see cref="CasterUid"/>.</summary>
    public uint SkillId { get; set; }
    public uint CasterUid { get; set; }
    /// <summary>Tells this cast from others; 0 for none.</summary>
    public uint CastId { get; set; }
    /// <summary>0 for none.</summary>
    public uint TargetUid { get; set; }
    public byte Flags { get; set; }

    /// <summary>Hits on each target.</summary>
    public int HitCount { get; set; }
    public int TargetCount { get; set; }
    /// <summary>All hits on the first target, then all on the next.</summary>
    public List<Hit> Hits { get; } = [];
    /// <summary>Hits are missing.</summary>
    public bool Truncated { get; set; }

    /// <summary>The server turns the caster; see <see cref="FitpTurn"/>.</summary>
    public bool HasAngle { get; set; }
    public float Angle { get; set; }

    /// <summary>The caster dashes there.</summary>
    public bool HasDash { get; set; }
    public ushort DashRegion { get; set; }
    public float DashX { get; set; }
    public float DashY { get; set; }
    public float DashZ { get; set; }

    /// <summary>The caster is put there.</summary>
    public bool HasPlace { get; set; }
    public ushort PlaceRegion { get; set; }
    public float PlaceX { get; set; }
    public float PlaceY { get; set; }
    public float PlaceZ { get; set; }

    public bool TryGet(int hit, int target, out Hit found)
    {
        found = default;
        if (hit < 0 || target < 0 || hit >= HitCount || target >= TargetCount || target * HitCount + hit >= Hits.Count)
            return false;
        found = Hits[target * HitCount + hit];
        return true;
    }
}
