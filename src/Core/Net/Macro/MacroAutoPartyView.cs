namespace ZyrMobile.Net;

/// <summary>Another player in sight.</summary>
public readonly record struct MacroAutoPartyPlayer(uint UniqueId, string Name);

/// <summary>What the auto party sees of the world; filled anew before each question.</summary>
public sealed class MacroAutoPartyView
{
    /// <summary>It may act.</summary>
    public bool On { get; set; }
    public bool InGame { get; set; }
    public Party? Party { get; set; }
    public bool IAmMaster { get; set; }

    /// <summary>Of my own entry on the board of parties; 0 for none.</summary>
    public uint MatchingId { get; set; }
    public List<MacroAutoPartyPlayer> Players { get; } = [];

    /// <summary>By objective.</summary>
    public string[] DefaultTitles { get; } = ["", "", "", ""];

    public bool InParty => Party is { Exists: true };
    public int MemberCount => Party?.Members.Count ?? 0;

    public string DefaultTitleOf(int objective) => DefaultTitles[(uint)objective < (uint)DefaultTitles.Length ? objective : MacroAutoParty.ObjectiveHunting];
    public bool IsPartyMember(string? name) => Party?.FindByName(name) != null;
}
