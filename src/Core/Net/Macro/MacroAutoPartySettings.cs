namespace ZyrMobile.Net;

/// <summary>How the player wants to find a party.</summary>
public sealed class MacroAutoPartySettings
{
    public int Objective { get; set; }
    public string Title { get; set; } = "";
    public int MinLevel { get; set; } = 1;

    /// <summary>0 until it is set.</summary>
    public int MaxLevel { get; set; }
    public bool AutoReform { get; set; }
    public List<string> Names { get; } = [];
    public bool LeaveIfLeaderNot { get; set; }
    public string Leader { get; set; } = "";
    public bool InviteList { get; set; }
    public bool InviteAnyone { get; set; }
    public bool ForceSettings { get; set; }
    public bool AcceptInvite { get; set; }
    public bool AcceptInviteList { get; set; }
    public bool AcceptForm { get; set; }
    public bool AcceptFormList { get; set; }
    public bool ExpShare { get; set; } = true;
    public bool ItemShare { get; set; } = true;
    public bool AnyoneCanInvite { get; set; } = true;

    public static MacroAutoPartySettings Parse(string? text) => new();

    public void CopyFrom(MacroAutoPartySettings? other)
    {
    }

    /// <param name="serverMaxLevel">0 when the server gives none.</param>
    public void Normalize(int serverMaxLevel)
    {
    }

    public string ToJson() => "";
}
