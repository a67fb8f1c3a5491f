namespace ZyrMobile.Net;

/// <summary>The player's party; without members there is none.</summary>
public sealed class Party
{
    public const int MaxMembers = 8;

    /// <summary>Besides the player.</summary>
    public const int MaxOthers = MaxMembers - 1;

    /// <summary>All three modes.</summary>
    public const byte DefaultSettings = 7;

    const int MembersWithoutSharing = 4;

    public uint Number { get; set; }

    /// <summary>Member ids; mine is 0 until the server has said it.</summary>
    public uint LeaderId { get; set; }
    public uint MyMemberId { get; set; }

    /// <summary>See <see cref="PartyProtocol.ExpShared"/> and its neighbours.</summary>
    public byte Settings { get; set; } = DefaultSettings;

    /// <summary>Its members work together: nobody sees their names and guilds.</summary>
    public bool JobParty { get; set; }

    public List<PartyMember> Members { get; } = [];
    public bool Exists => Members.Count > 0;
    public bool IsFull => Members.Count >= MemberLimit(Settings);
    public PartyMember? Leader => Find(LeaderId);

    public static int MemberLimit(byte settings) => (settings & PartyProtocol.ExpShared) != 0 ? MaxMembers : MembersWithoutSharing;

    public PartyMember? Find(uint id)
    {
        foreach (var member in Members)
        {
            if (member.Id == id)
                return member;
        }
        return null;
    }

    /// <param name="name">In any letter case; whoever is called exactly so comes first.</param>
    public PartyMember? FindByName(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        PartyMember? similar = null;
        foreach (var member in Members)
        {
            if (member.Name == name)
                return member;
            if (similar == null && string.Equals(member.Name, name, StringComparison.OrdinalIgnoreCase))
                similar = member;
        }
        return similar;
    }

    /// <summary>The modes stay: the next party begins with them.</summary>
    public void Clear()
    {
        Members.Clear();
        (MyMemberId, Number, LeaderId, JobParty) = (0, 0, 0, false);
    }
}
