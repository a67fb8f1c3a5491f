/*
 * Runs the auto party from a view of the game and the player's settings, and hands its packets to
 * a send callback. Update brings the settings into Live through Sync, then tries to leave, to form
 * an entry, to change it and to invite, in that order, each step with its own waiting time.
 * ShouldAccept and ShouldAcceptJoin decide on requests from others and sync first as well. Sent
 * remembers what the board was last told, so a difference from Live shows that the entry is out of
 * date. The fields are shared without a lock, so calls must not overlap.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Forms a party and keeps it. Times are in seconds of the bot's clock.</summary>
public sealed class MacroAutoPartyRunner
{
    const int MostInvited = 64;
    /// <summary>
    /// The two bits that ForceSettings compares; other bits of a party's settings don't matter to
    /// it.
    /// </summary>
    const byte Sharing = PartyProtocol.ExpShared | PartyProtocol.ItemsShared;

    /// <summary>
    /// Holds for each name the time until which that player is not invited again.
    /// </summary>
    readonly MacroTimes<string> invited = new(MostInvited);
    /// <summary>
    /// The spare object that Sync fills and then swaps with Live.
    /// </summary>
    MacroAutoPartySettings next = new();
    float updatedAt, formedAt, editedAt, invitedAt, leftAt;

    public MacroAutoPartyRunner() => Reset();

    /// <summary>The settings in force.</summary>
    public MacroAutoPartySettings Live { get; private set; } = new();

    /// <summary>Those of my last entry on the board of parties.</summary>
    public MacroAutoPartySettings Sent { get; } = new();

    /// <summary>Who asks to join; throws what its reader throws when the packet can't be read.</summary>
    public static string JoinerName(Packet packet) => PartyProtocol.ReadJoinRequest(packet).Member.Name;

    /// <summary>Whether the party has changed so that it may look for members again.</summary>
    public static bool FormsAfterUpdate(byte kind) => (PartyChange)kind is PartyChange.Dismissed or PartyChange.Left or PartyChange.NewLeader;

    public void Reset()
    {
        Live = new();
        Sent.CopyFrom(Live);
        invited.Clear();
        // With negative infinity the time since the last action is infinite, so every step is due
        // at once, whatever the clock shows.
        updatedAt = formedAt = editedAt = invitedAt = leftAt = float.NegativeInfinity;
    }

    public void Load(MacroAutoPartySettings? tab, int serverMaxLevel)
    {
        // Normalize changes its object, so it works on a clone and not on the player's tab. Unlike
        // Sync, loading sends nothing and doesn't count as an edit.
        Live = tab?.Clone() ?? new();
        Live.Normalize(serverMaxLevel);
    }

    /// <summary>Takes over what the player has changed.</summary>
    public void Sync(MacroAutoPartySettings? tab, int serverMaxLevel, MacroAutoPartyView? view, float now, Action<Packet>? send)
    {
        if (tab == null)
            return;
        next.CopyFrom(tab);
        // Comes before the comparisons, so that they set normalized values against normalized
        // values; a raw value that Normalize corrects would otherwise look like an edit on each
        // call.
        next.Normalize(serverMaxLevel);
        if (next.AutoReform != Live.AutoReform)
        {
            if (!next.AutoReform && view is { MatchingId: not 0 } and not { InParty: true, IAmMaster: false })
                send?.Invoke(PartyProtocol.MatchDelete(view.MatchingId));
            // Drops the rest of the ten seconds, so that switching the reform on again can make an
            // entry at once.
            formedAt = float.NegativeInfinity;
        }
        // Each change starts the wait anew: after edits at 5 and 6.5 seconds the entry follows no
        // sooner than 8.5.
        if (!next.SameMatching(Live))
            editedAt = now;
        (Live, next) = (next, Live);
    }

    /// <summary>Does whatever is due; once a second is enough.</summary>
    public bool Update(MacroAutoPartySettings? tab, int serverMaxLevel, MacroAutoPartyView? view, float now, Action<Packet>? send)
    {
        if (view is not { On: true, InGame: true } || now - updatedAt < MacroAutoParty.UpdateEvery)
            return false;
        updatedAt = now;
        // Goes first, so that the steps below act on the newest settings.
        Sync(tab, serverMaxLevel, view, now, send);
        LeaveIfLeaderNot(view, now, send);
        FormParty(view, now, send);
        UpdatePartyMatching(view, now, send);
        InvitePlayers(view, now, send);
        return true;
    }

    public bool LeaveIfLeaderNot(MacroAutoPartyView? view, float now, Action<Packet>? send)
    {
        // While the leader isn't known the bot stays. The wait keeps it from sending the request
        // again each second while the view still shows the party.
        if (!Live.LeaveIfLeaderNot || Live.Leader.Length == 0 || view is not { InParty: true, IAmMaster: false } || now - leftAt < MacroAutoParty.LeaveAgain
            || view.Party!.Leader is not { } leader || string.Equals(leader.Name, Live.Leader, StringComparison.OrdinalIgnoreCase))
            return false;
        leftAt = now;
        send?.Invoke(PartyProtocol.Leave());
        return true;
    }

    /// <summary>Puts an entry on the board of parties.</summary>
    public bool FormParty(MacroAutoPartyView? view, float now, Action<Packet>? send)
    {
        // Without a party an entry is always allowed; within one only the master makes it, and
        // only while there is room. If no entry shows up in the view, the next try follows after
        // ten seconds.
        if (view is not { On: true, MatchingId: 0 } || !Live.AutoReform || view.InParty && (!view.IAmMaster || view.Party!.IsFull)
            || now - formedAt < MacroAutoParty.FormAgain)
            return false;
        formedAt = now;
        SendEntry(view, modify: false, send);
        return true;
    }

    /// <summary>Lets the entry follow the settings once the player has left them alone.</summary>
    public bool UpdatePartyMatching(MacroAutoPartyView? view, float now, Action<Packet>? send)
    {
        // Compares with what was sent and not with the previous settings, so a change that is
        // undone before the wait ends sends nothing.
        if (view is null or { MatchingId: 0 } or { InParty: true, IAmMaster: false } || !Live.AutoReform || Live.SameMatching(Sent)
            || now - editedAt < MacroAutoParty.EditSettle)
            return false;
        SendEntry(view, modify: true, send);
        return true;
    }

    /// <returns>The player who was invited; 0 for nobody.</returns>
    public uint InvitePlayers(MacroAutoPartyView? view, float now, Action<Packet>? send)
    {
        if (view == null || !Live.InviteList && !Live.InviteAnyone || now - invitedAt < MacroAutoParty.InviteEvery
            || view.InParty && (view.Party!.IsFull || !view.IAmMaster && (view.Party.Settings & PartyProtocol.AnyoneInvites) == 0))
            return 0;
        foreach (var (id, name) in view.Players)
        {
            // InviteAnyone passes over the list of names. Somebody invited at 100 seconds is
            // skipped until about 130, which gives the others in view their turn.
            if (id == 0 || !Live.InviteAnyone && !Live.HasName(name) || view.IsPartyMember(name) || invited.Ahead(name, now))
                continue;
            invited.Set(name, now + MacroAutoParty.InviteSameAgain);
            invitedAt = now;
            // Without a party the invitation itself founds one, so it carries my sharing settings.
            // The return below keeps it to one player a call.
            send?.Invoke(view.InParty ? PartyProtocol.Invite(id) : PartyProtocol.Create(id, Live.SettingsFlag));
            return id;
        }
        return 0;
    }

    /// <param name="settings">Of the party that the inviter has or wants.</param>
    public bool ShouldAccept(
        MacroAutoPartySettings? tab, int serverMaxLevel, MacroAutoPartyView? view, float now, Action<Packet>? send, uint inviterId, byte settings)
    {
        if (view is not { On: true })
            return false;
        Sync(tab, serverMaxLevel, view, now, send);
        return (Live.AcceptInvite || Live.AcceptInviteList && Live.HasName(view.Players.FindLast(player => player.UniqueId == inviterId).Name))
            && (!Live.ForceSettings || (settings & Sharing) == (Live.SettingsFlag & Sharing));
    }

    /// <summary>
    /// Decides on a request to join my party by the name alone; ForceSettings plays no part here.
    /// </summary>
    public bool ShouldAcceptJoin(MacroAutoPartySettings? tab, int serverMaxLevel, MacroAutoPartyView? view, float now, Action<Packet>? send, string? name)
    {
        if (view is not { On: true })
            return false;
        Sync(tab, serverMaxLevel, view, now, send);
        return Live.AcceptForm || Live.AcceptFormList && Live.HasName(name);
    }

    void SendEntry(MacroAutoPartyView view, bool modify, Action<Packet>? send)
    {
        var entry = new PartyMatchEntry
        {
            Number = view.MatchingId, Settings = Live.SettingsFlag, Purpose = (byte)Live.Objective, MinLevel = (byte)Live.MinLevel, MaxLevel = (byte)Live.MaxLevel,
            Title = Live.Title.Length > 0 ? Live.Title : view.DefaultTitleOf(Live.Objective),
        };
        send?.Invoke(PartyProtocol.MatchRegister(entry, modify, MacroAutoParty.TitleLimit));
        // Makes UpdatePartyMatching rest until the next change. It has to be a copy, because Sync
        // swaps and overwrites the object behind Live.
        Sent.CopyFrom(Live);
    }
}
