namespace ZyrMobile.Net;

/// <summary>The player's guild, its union and its running votes. Texts are empty where nothing is known.</summary>
public sealed class Guild
{
    /// <summary>0 without a guild.</summary>
    public uint Id { get; set; }
    public string Name { get; set; } = "";

    /// <summary>1 to 5.</summary>
    public byte Level { get; set; }

    /// <summary>Guild points gathered towards the next level.</summary>
    public uint GatheredSp { get; set; }
    public string NoticeTitle { get; set; } = "";
    public string NoticeText { get; set; } = "";
    public uint CrestRevision { get; set; }
    public byte MercenaryAttribute { get; set; }
    public List<GuildMember> Members { get; } = [];

    /// <summary>Who has just joined; told when the server says that he is online.</summary>
    public string PendingJoinName { get; set; } = "";
    public List<GuildRelation> Relations { get; } = [];
    public bool Exists { get; set; }

    public uint UnionId { get; set; }
    public uint UnionCrestRevision { get; set; }
    public uint UnionMasterGuildId { get; set; }
    public List<UnionGuild> Union { get; } = [];

    public bool InUnion => Union.Count > 0;
    public UnionGuild? UnionMaster => FindUnionGuild(UnionMasterGuildId);
    public GuildMember? Master => Members.Find(member => member.IsMaster);
    public int OnlineCount => Members.Count(member => member.Online);

    public GuildMember? Find(uint id)
    {
        foreach (var member in Members)
            if (member.Id == id)
                return member;
        return null;
    }

    public GuildMember? Find(string? name)
    {
        if (name != null)
            foreach (var member in Members)
                if (member.Name.Equals(name, StringComparison.OrdinalIgnoreCase))
                    return member;
        return null;
    }

    public bool IsMaster(string? name) => name != null && Master is { } master && master.Name.Equals(name, StringComparison.OrdinalIgnoreCase);

    public GuildRelation? FindRelation(uint id) => Relations.Find(vote => vote.Id == id);
    public void RemoveRelation(uint id) => Relations.RemoveAll(vote => vote.Id == id);
    public UnionGuild? FindUnionGuild(uint id) => Union.Find(guild => guild.Id == id);

    public void ClearUnion()
    {
        LeaveUnion();
        UnionId = 0;
    }

    /// <summary>The union's id stays: the server names it once more when its crest changes.</summary>
    public void LeaveUnion()
    {
        (UnionCrestRevision, UnionMasterGuildId) = (0, 0);
        Union.Clear();
    }

    public void Clear()
    {
        Exists = false;
        (Id, Level, GatheredSp, CrestRevision, MercenaryAttribute) = (0, 0, 0, 0, 0);
        Name = NoticeTitle = NoticeText = "";
        Members.Clear();
        Relations.Clear();
        ClearUnion();
    }
}

/// <summary>One guild of the union.</summary>
public sealed class UnionGuild
{
    public uint Id { get; set; }
    public string Name { get; set; } = "";
    public byte Level { get; set; }
    public string MasterName { get; set; } = "";
    public uint MasterRefObjId { get; set; }
    public byte MemberCount { get; set; }
}

/// <summary>A running vote; only masters are elected.</summary>
public sealed class GuildRelation
{
    public uint Id { get; set; }
    public byte Kind { get; set; }

    /// <summary>Milliseconds left when the server told it.</summary>
    public uint Value { get; set; }

    /// <summary>The candidates are known.</summary>
    public bool Loaded { get; set; }

    /// <summary>Ballots name a candidate by his place here.</summary>
    public List<VoteCandidate> Candidates { get; } = [];
}

public sealed class VoteCandidate
{
    public uint MemberId { get; set; }
    public byte Votes { get; set; }
}
