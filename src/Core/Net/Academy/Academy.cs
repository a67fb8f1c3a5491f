using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>The player's academy: a guardian with his assistants and apprentices.</summary>
public sealed class Academy
{
    public bool Exists { get; set; }
    public uint Id { get; set; }

    /// <summary>Decides which sign of honour it has.</summary>
    public byte HonorLevel { get; set; }
    public string NoticeTitle { get; set; } = "";
    public string NoticeText { get; set; } = "";
    public List<AcademyMember> Members { get; } = new(AcademyProtocol.MaxMembers);

    /// <summary>Null while none is known.</summary>
    public string? GuardianName { get; private set; }

    public AcademyMember? Find(uint id) => Members.Find(member => member.Id == id);
    public AcademyMember? FindByName(string? name) => Members.Find(member => member.Name == name);

    /// <summary>The player's points of honour; null when he isn't among the members.</summary>
    /// <param name="none">What to say without an academy.</param>
    public string? HonorText(string? myName, string? none) =>
        Exists ? FindByName(myName)?.HonorPoints.ToString(CultureInfo.InvariantCulture) : none;

    /// <summary>Whether no more of a role can come.</summary>
    public bool IsFull(byte role) => Members.Count(member => member.Role == role) >= role switch
    {
        AcademyProtocol.RoleAssistant => AcademyProtocol.MostAssistants,
        AcademyProtocol.RoleApprentice => AcademyProtocol.MostApprentices,
        _ => int.MaxValue,
    };

    public void NoteGuardian(AcademyMember member)
    {
        if (member is { Role: AcademyProtocol.RoleGuardian, Level: >= AcademyProtocol.EstablishLevel })
            GuardianName = member.Name;
    }

    public void Clear()
    {
        (Exists, Id, HonorLevel, GuardianName) = (false, 0, 0, null);
        NoticeTitle = NoticeText = "";
        Members.Clear();
    }

    /// <summary>Becomes what another one is; windows go on showing this one.</summary>
    public void Take(Academy other)
    {
        Clear();
        (Exists, Id, HonorLevel, NoticeTitle, NoticeText) = (other.Exists, other.Id, other.HonorLevel, other.NoticeTitle, other.NoticeText);
        Members.AddRange(other.Members);
        Members.ForEach(NoteGuardian);
    }
}

public sealed class AcademyMember
{
    public uint Id { get; set; }
    public uint RefObjId { get; set; }
    public string Name { get; set; } = "";

    /// <summary>See <see cref="AcademyProtocol.RoleGuardian"/> and the others.</summary>
    public byte Role { get; set; }

    /// <summary>A level that stands before the other one.</summary>
    public byte Field88 { get; set; }

    /// <summary>What decides about grade and graduation.</summary>
    public byte Level { get; set; }
    public uint HonorPoints { get; set; }
    public bool Offline { get; set; }
    public uint WorldId { get; set; }
    public ushort Region { get; set; }
    public short X { get; set; }
    public short Y { get; set; }
    public short Z { get; set; }

    /// <summary>What the world calls his character.</summary>
    public string ObjectName { get; set; } = "";

    /// <summary>1 to 7, 0 for none.</summary>
    public byte Grade { get; set; }
}
