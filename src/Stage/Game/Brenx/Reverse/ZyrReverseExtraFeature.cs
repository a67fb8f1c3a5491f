using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game.Brenx.Reverse;

/// <summary>Further ways of some return scrolls: to members of the party, and to places that the player saved.</summary>
public sealed class ZyrReverseExtraFeature : WorldFeature
{
    ReversePartyWindow? party;

    public static ZyrReverseExtraFeature? Current { get; private set; }

    public ReverseExtraProtocol.Spots Spots { get; } = new();
    public bool InParty => World.InParty;

    /// <summary>Only there places can be saved.</summary>
    public bool InField => (ushort)(World.Me?.WorldId ?? 0) == ReverseExtraProtocol.FieldWorld;

    /// <summary>What a scroll can do beside the usual.</summary>
    public byte KindOf(uint refItemId) => Spots.KindOf(refItemId);

    /// <summary>Saves where the player is.</summary>
    public void SaveHere(int slot)
    {
        if (Spots.Ready)
            Send(ReverseExtraProtocol.SaveSpot(slot));
    }

    public void MoveToSpot(byte bagSlot, uint refItemId, int slot)
    {
        if (Scroll(bagSlot, refItemId) is { } type)
            Send(ReverseExtraProtocol.MoveToSpot(bagSlot, type, slot));
    }

    public void MoveToMember(byte bagSlot, uint refItemId, string name)
    {
        if (Scroll(bagSlot, refItemId) is { } type)
            Send(ReverseExtraProtocol.MoveToMember(bagSlot, type, name));
    }

    /// <summary>Lets the player choose the member to whom a scroll leads.</summary>
    public void OpenParty(byte bagSlot, uint refItemId)
    {
        if (World.Windows() is not { } windows)
            return;
        party ??= new(windows);
        var others = (World.PartyNames ?? []).Where(name => name.Length > 0 && !name.Equals(World.Me?.Name, StringComparison.OrdinalIgnoreCase));
        party.Open([.. others], name => MoveToMember(bagSlot, refItemId, name), World.PartyMemberLevel);
    }

    protected override void Attached()
    {
        Spots.Clear();
        On(ReverseExtraProtocol.ListOpcode, packet => Check(ReverseExtraProtocol.ReadList(packet, Spots), packet));
        On(ReverseExtraProtocol.SavedOpcode, packet => Check(ReverseExtraProtocol.ReadSaved(packet, Spots), packet));
        Listen(() => World.Teleported += CloseParty, () => World.Teleported -= CloseParty);
        Current = this;
    }

    protected override void Detached()
    {
        party?.Dispose();
        party = null;
        Spots.Clear();
        Current = null;
    }

    static void Check(bool isRead, Packet packet)
    {
        if (!isRead)
            Log.Warning($"[ZyrMobile] reverse extra: a 0x{packet.Opcode:X4} that does not read");
    }

    void CloseParty() => party?.Close();

    /// <summary>Null when another item lies there by now.</summary>
    TypeId? Scroll(byte slot, uint refItemId) => World.Inventory?.Get(slot) is { Ref: { } row } item && item.RefItemId == refItemId ? row.Type : null;

    void Send(Packet? request)
    {
        if (request != null)
            World.TrySend(request);
    }
}
