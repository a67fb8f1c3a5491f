/*
 * Turns the server's exchange and stall packets into changes of the offers, the stall and their
 * windows. The handlers pick a case by opcode and leave the fields to the protocol classes, so
 * reads have to stay in packet order. Exchanges work on myOffer and partnersOffer, which
 * StartExchange and EndExchange empty; stalls work on the shared stall object and the selling
 * flag, which ShowMyStall and EndStall change. Windows are reached with ?., so the data is kept up
 * even while there is no window.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What the server tells of exchanges and stalls.
public sealed partial class ZyrWorld
{
    /// <summary>
    /// Reused for each event: OnStallEvent empties it before ReadEvent, so lines of an earlier
    /// event aren't shown twice.
    /// </summary>
    readonly List<string> stallLines = [];

    void OnExchange(Packet packet)
    {
        switch (packet.Opcode)
        {
            case ExchangeProtocol.Started:
                StartExchange(packet.ReadUInt32());
                break;
            case ExchangeProtocol.ItemList:
                ExchangeProtocol.ReadItemList(packet, data, me.UniqueId, myOffer, partnersOffer);
                exchangeWindow?.Refresh();
                break;
            case ExchangeProtocol.PartnerChanged:
                ExchangeProtocol.ReadPartnerChange(packet, data, partnersOffer);
                exchangeWindow?.Refresh();
                break;
            case ExchangeProtocol.PartnerConfirmed:
                exchangeWindow?.PartnerConfirmed();
                break;
            case ExchangeProtocol.Completed when services.Inventory is { } bag:
                foreach (var (slot, item) in ExchangeProtocol.Complete(bag, myOffer, partnersOffer))
                {
                    // Complete has changed the bag for this slot by now. Only a slot that is empty
                    // afterwards counts as used up; one that holds something again doesn't, though
                    // its quick slots are still looked at below.
                    if (bag.Get(slot) == null)
                        sets.OnUsedUp(slot, item, bag.Get, bag.BagEnd);
                    AutoPotionBrain.MoveQuickSlots(me, bag, slot, item, toFirstStack: false, Send);
                }
                exchangeWindow?.Completed();
                // Reads the owner from the window before EndExchange closes it.
                ForgetKeptByF12(exchangeWindow?.Root?.Owner);
                EndExchange();
                break;
            case ExchangeProtocol.Cancelled:
                // We send a cancel of our own only while the window is open, so the test has to
                // come before EndExchange closes it.
                if (exchangeWindow is { IsOpen: true })
                    TrySend(ExchangeProtocol.Cancel());
                inviteBox?.Close(ZyrInviteBox.KindParty);
                inviteBox?.Close(ZyrInviteBox.KindTrade);
                exchangeWindow?.Cancelled(ExchangeProtocol.ReadCancelled(packet));
                ForgetKeptByF12(exchangeWindow?.Root?.Owner);
                EndExchange();
                break;
        }
    }

    void OnExchangeAnswer(Packet packet)
    {
        // Takes result and error off the packet for every opcode; ReadRequestPartner below reads
        // on from there.
        var result = ExchangeProtocol.ReadAnswer(packet, out var error);
        switch (packet.Opcode)
        {
            case ExchangeProtocol.ConfirmResponse:
                exchangeWindow?.ConfirmAnswered(result, error);
                break;
            case ExchangeProtocol.AcceptResponse:
                exchangeWindow?.AcceptAnswered(result, error);
                break;
            // Stands after confirm and accept, whose refusals go to the window, and before request
            // and cancel. A refused request thus shows its error and starts no exchange.
            case var _ when result == ExchangeProtocol.Refused:
                services.ServerMessage(ServerMessages.Item, error);
                break;
            case ExchangeProtocol.RequestResponse when result == ExchangeProtocol.Done:
                StartExchange(ExchangeProtocol.ReadRequestPartner(packet));
                break;
            case ExchangeProtocol.CancelResponse when result == ExchangeProtocol.Done:
                EndExchange();
                break;
        }
    }

    /// <summary>Stalls in sight.</summary>
    void OnStall(Packet packet)
    {
        // Events are handed on before the owner's id is read, since ReadEvent needs the packet
        // from its start.
        if (packet.Opcode == StallProtocol.Event)
        {
            OnStallEvent(packet);
            return;
        }
        var owner = packet.ReadUInt32();
        var seller = Find(owner);
        switch (packet.Opcode)
        {
            case StallProtocol.Opened:
                var title = StallProtocol.Cut(packet.ReadAscii());
                // The decoration is optional: with fewer than four bytes left, 0 is passed and
                // StallBooth picks the booth by race.
                seller?.SetStall(title, StallBooth(seller, packet.RemainingRead() >= sizeof(uint) ? packet.ReadUInt32() : 0));
                break;
            case StallProtocol.Renamed:
                var renamed = StallProtocol.Cut(packet.ReadAscii());
                seller?.SetStall(renamed, null);
                // The sign changes for any seller in sight, but the window only follows the stall
                // it shows.
                if (stall.OwnerUid != owner)
                    break;
                stall.Title = renamed;
                stallWindow?.Refresh();
                break;
            case StallProtocol.Closed:
                seller?.SetStall(null, null);
                // My own stall isn't ended here but by CloseResponse.
                if (!selling && stall.OwnerUid == owner && StallShown())
                    EndStall();
                break;
        }
    }

    void OnStallEvent(Packet packet)
    {
        stallLines.Clear();
        var sold = StallProtocol.ReadEvent(packet, data, stall, selling ? services.Inventory : null, stallLines, StallRegister.CommissionPercent(ServerConfig));
        stallWindow?.Refresh();
        foreach (var line in stallLines)
            stallWindow?.AddChatLine(line);
        // Needs a sale in this very event, so a stall that is empty because nothing was laid out
        // yet stays open. The state itself changes only when CloseResponse arrives.
        if (selling && sold && stall.Goods.Count == 0)
            Send(StallProtocol.Close());
    }

    void OnStallAnswer(Packet packet)
    {
        if (!ServerResult.Read(packet, out var error))
        {
            // A refused leave is passed over without a notice.
            if (packet.Opcode != StallProtocol.LeaveResponse)
                Notice(TradeMessages.Message(TradeMessages.Stall, error, GameText));
            return;
        }
        switch (packet.Opcode)
        {
            case StallProtocol.OpenResponse:
                ShowMyStall();
                break;
            case StallProtocol.CloseResponse:
                EndStall();
                break;
            // Not while selling, as ReadVisit would write another's goods into the stall object
            // that holds mine.
            case StallProtocol.VisitResponse when !selling:
                StallProtocol.ReadVisit(packet, data, stall);
                // Works only after ReadVisit, which sets the owner's id. The title is taken from
                // the seller's entity and is empty when the seller isn't found.
                var owner = Find(stall.OwnerUid);
                stall.Title = owner?.StallTitle ?? "";
                stallWindow?.Open(mine: false, owner?.DisplayName);
                break;
            case StallProtocol.BuyResponse:
                OnStallBought(packet.ReadUInt8());
                break;
            case StallProtocol.LeaveResponse when !selling && StallShown():
                EndStall();
                break;
            case StallProtocol.UpdateResponse:
                var notes = StallProtocol.ReadUpdate(packet, data, stall);
                stallWindow?.Refresh();
                stallWindow?.ShowUpdate(notes);
                if (notes.MessageCode != 0)
                    ZyrStallNetworkFeature.ShowType10(services, notes.MessageCode);
                break;
        }
    }
}
