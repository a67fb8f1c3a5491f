using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Holding an entry on the board of parties shows who is in that party, where the server allows it.</summary>
public sealed class ZyrPartyMatchSpectateFeature : WorldFeature
{
    readonly List<PartyMatchMembersProtocol.Member> members = new(PartyMatchMembersProtocol.MaxMembers);
    PartyMatchMembersWindow? window;
    UiRect? held;

    /// <summary>Whose parties were asked about last, and before that. An answer names only its members.</summary>
    string asked = "", askedBefore = "";

    /// <summary>The answer may still open the window.</summary>
    bool isWaiting;

    public bool SpectateOn => World.ClientSettings?.GetInt(PartyMatchMembersProtocol.SpectateSetting, 0) == 1;

    /// <returns>Whether the server was asked.</returns>
    public bool OnHold(PartyMatchEntry entry, bool isMine, UiRect row)
    {
        if (!PartyMatchMembersProtocol.MayAsk(SpectateOn, entry.Number, isMine ? entry.Number : 0, entry.Leader, World.InParty && World.IsPartyMember(entry.Leader))
            || PartyMatchMembersProtocol.Request(entry.Leader) is not { } request)
            return false;
        World.Send(request);
        (held, isWaiting, asked, askedBefore) = (row, true, entry.Leader, asked);
        return true;
    }

    public void Hide()
    {
        isWaiting = false;
        window?.Close();
    }

    public override void Tick(float deltaTime)
    {
        if (window is { IsOpen: true } && !IsShown(held))
            Hide();
    }

    protected override void Attached()
    {
        On(PartyMatchMembersProtocol.MembersOpcode, OnMembers);
        Listen(() => (PartyMatchWindow.SpectateHold, PartyMatchWindow.SpectateHide) = (OnHold, Hide),
            static () => (PartyMatchWindow.SpectateHold, PartyMatchWindow.SpectateHide) = (null, null));
    }

    protected override void Detached()
    {
        window?.Dispose();
        (window, held, isWaiting) = (null, null, false);
    }

    void OnMembers(Packet packet)
    {
        if (!PartyMatchMembersProtocol.Read(packet, members))
        {
            Log.Warning($"[ZyrMobile] party match spectate: a 0x{PartyMatchMembersProtocol.MembersOpcode:X4} that does not read");
            return;
        }
        if (!isWaiting || !IsShown(held) || IsOf(askedBefore) && !IsOf(asked))
            return;
        isWaiting = false;
        window ??= World.Windows() is { } context ? new(context) : null;
        window?.Show(members, held!);
    }

    bool IsOf(string leader) => members.Exists(member => member.Name == leader);

    static bool IsShown(UiRect? row) => row is { Owner: { Gone: false, IsActive: true } };
}
