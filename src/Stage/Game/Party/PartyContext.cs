using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What all party windows share: the party, its texts, and the way to the world.</summary>
public sealed partial class PartyContext
{
    SkillTree? masteries;

    /// <summary>While the feature is not attached, an empty one.</summary>
    public WorldServices World { get; set; } = new();
    public Party Party => World.Models.Party;

    /// <summary>A line among the system messages about parties.</summary>
    public Action<string>? SystemLine { get; set; }

    public MyCharacter? Me => World.Me;
    public string MyName => Me?.Name ?? "";
    public int MyLevel => Me?.Level ?? 0;
    public byte DefaultSettings => (byte)BrenxSwitches.PartyDefaults(World.ClientSettings);

    /// <summary>1 for Europeans, else 0.</summary>
    public byte MyCountry => CountryOf(Me?.RefObjId ?? 0);
    public byte JobState => World.Player?.JobState ?? JobSuitRules.None;
    public string? MyGuild => World.Player?.GuildName is { Length: > 0 } guild ? guild : null;
    public bool InParty => Party.Exists;

    public bool AmLeader => Party.Exists && PartyProtocol.IsMe(Party, Party.LeaderId, Party.Leader, MyName);

    /// <summary>Who leads my entry among the parties that look for members.</summary>
    public string MatchOwner => Party is { Exists: true, Leader.Name: { Length: > 0 } leader } ? leader : MyName;

    /// <summary>What windows are built from.</summary>
    public WindowContext Windows => World.Windows()!;

    public string? Resolve(string key) => World.Text(key, "");
    public string Text(string key, string fallback = "") => World.Text(key, fallback) is { Length: > 0 } text ? text : fallback;
    public bool Send(Packet packet) => World.TrySend(packet);
    public bool IsMe(PartyMember? member) => member != null && PartyProtocol.IsMe(Party, member.Id, member, MyName);
    public byte CountryOf(uint refObjId) => World.Data?.GetObject(refObjId)?.Country == 1 ? (byte)1 : (byte)0;

    /// <summary>Null for 0 and for those that the game files lack.</summary>
    public MasteryInfo? Mastery(uint id) => id == 0 ? null : (World.SkillTree ?? (masteries ??= SkillTree.Start(ClientFiles.Files))).Mastery(id);

    public void System(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return;
        if (SystemLine != null)
            SystemLine(text);
        else
            World.SystemLine(text, SystemLineKind.Party);
    }

    public void Warning(string? text) => World.Warn(text);

    /// <summary>Tells the player why the server refused something.</summary>
    public void Refused(ushort code)
    {
        World.ServerMessage(PartyProtocol.Messages, code);
        if (PartyProtocol.ErrorKey(code) is { } key && string.IsNullOrEmpty(Resolve(key)))
            System(key);
    }

    public string RaceName(int race) => race == 1
        ? Text("UIIT_CTL_PARTYMATCH_AUTOMATCH_RACE_EU", "EUR")
        : Text("UIIT_CTL_PARTYMATCH_AUTOMATCH_RACE_CH", "CHN");
}
