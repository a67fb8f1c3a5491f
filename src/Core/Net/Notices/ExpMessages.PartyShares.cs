using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What a party's sharing gives to whom.
public static partial class ExpMessages
{
    /// <summary>What a party's sharing gave to one of its members.</summary>
    /// <param name="Gold">The amount is gold, not pieces.</param>
    public readonly record struct Distribution(uint MemberId, RefObject Item, bool Gold, ulong Amount);

    /// <summary>Null for a thing that the game files lack.</summary>
    public static Distribution? ReadDistribution(Packet packet, GameData data)
    {
        var member = packet.ReadUInt32();
        if (data.GetObject(packet.ReadUInt32()) is not { } item)
            return null;
        var isGold = DropVisuals.IsGoldAmount(item.Type);
        return new(member, item, isGold, isGold ? packet.ReadUInt64() : item.Type.IsEtc ? packet.ReadUInt16() : packet.ReadUInt8());
    }

    /// <param name="memberName">Who got it; null for somebody who has left.</param>
    public static Line? DistributionLine(in Distribution share, bool toMe, string? memberName, Func<RefObject, string?> name, Func<string, string?> text) =>
        toMe && !share.Gold ? Gained(text, "UIIT_MSG_STATE_GET_ITEM_EXPENDABLE", "item [%s %d pieces]gained.", name(share.Item), share.Amount)
        : string.IsNullOrEmpty(memberName) ? null
        : new(share.Gold
            ? Fill(text, "UIIT_MSG_PARTYGET_GOLD", "[%d]gold is distributed to [%s].", Math.Min(share.Amount, int.MaxValue), memberName)
            : Fill(text, "UIIT_MSG_PARTYGET_ITEM_EXPENDABLE", "Item [%s %d pieces]is distributed to [%s].", name(share.Item), share.Amount, memberName), TypeParty);
}
