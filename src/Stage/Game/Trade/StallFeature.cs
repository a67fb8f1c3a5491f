using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Stalls: those of others in sight, the one that the player visits, and his own.</summary>
public sealed partial class StallFeature : WorldFeature
{
    readonly GameData data;
    readonly WorldLine line;
    readonly WorldPeople people;
    readonly Myself my;
    readonly Stall stall;
    readonly Inventory bag;
    readonly ZyrMessageBox questions;
    readonly List<string> lines = [];
    string? askedTitle;

    public StallFeature(GameData data, WorldLine line, WorldPeople people, Myself my, WorldModels models, WindowContext windows, ZyrMessageBox questions,
        ZyrMainPopup popup, Func<string, bool> isRestricted)
    {
        (this.data, this.line, this.people, this.my, stall, bag, this.questions) = (data, line, people, my, models.Stall, models.Inventory, questions);
        Window = new(windows, stall, bag, text => World.Notice(text))
        {
            Questions = questions,
            BagWindow = popup,
            NameOf = uid => people.Find(uid)?.DisplayName,
            ServerMessage = (type, code) => World.ServerMessage(type, code),
            ServerConfig = () => World.ServerConfig,
            InTown = () => World.InTown,
            ChatRestricted = isRestricted,
        };
        popup.AddPartner(Window);
        Window.BagLocksChanged += popup.Refresh;
    }

    public ZyrStallWindow Window { get; }

    bool IsMine => stall.IsOf(my.UniqueId);

    protected override void Attached()
    {
        World.StallWindow = Window;
        Keep(World.LockSlots(Window.LocksBagSlot));
        On(StallProtocol.Event, OnEvent);
        On(StallProtocol.Opened, packet =>
        {
            var seller = people.Find(packet.ReadUInt32());
            var title = StallProtocol.ReadTitle(packet);
            seller?.SetStall(title, BoothOf(seller, packet.RemainingRead() >= sizeof(uint) ? packet.ReadUInt32() : 0));
        });
        On(StallProtocol.Renamed, OnRenamed);
        On(StallProtocol.Closed, packet =>
        {
            var owner = packet.ReadUInt32();
            people.Find(owner)?.SetStall(null, null);
            if (stall.OwnerUid == owner)
                End();
        });
        Answer(StallProtocol.OpenResponse, _ => ShowMine());
        Answer(StallProtocol.CloseResponse, _ => End());
        Answer(StallProtocol.VisitResponse, OnVisited);
        Answer(StallProtocol.BuyResponse, packet => OnBought(packet.ReadUInt8()));
        Answer(StallProtocol.LeaveResponse, _ =>
        {
            if (!IsMine && Window.Stands)
                End();
        });
        Answer(StallProtocol.UpdateResponse, OnUpdated);
        Keep(World.OnSpawn(SpawnStep.Plate, (entity, record) =>
        {
            if (!string.IsNullOrEmpty(record.StallName))
                entity.SetStall(record.StallName, BoothOf(entity, record.StallDecoration));
        }));
        Keep(World.OnAction(ActionProtocol.Stall, () => OpenMine()));
        Keep(World.Hold(HeldBy.Stall, () => Window.IsOpen));
        // The trade goes on while the interface is hidden.
        Keep(World.Hold(Holds.UseByItself | Holds.Bot, () => Window.Stands));
        Keep(World.OnEscape(EscapeOrder.Stall, Window.CloseIfOpen));
        Listen(() => World.RequestSent += OnSent, () => World.RequestSent -= OnSent);
        Listen(() => World.TeleportStarted += End, () => World.TeleportStarted -= End);
    }

    protected override void Detached()
    {
        End();
        World.StallWindow = null;
    }

    void Answer(ushort opcode, Action<Packet> accepted) => On(opcode, packet =>
    {
        if (ServerResult.Read(packet, out var error))
        {
            accepted(packet);
            return;
        }
        if (opcode != StallProtocol.LeaveResponse)
            World.Notice(TradeMessages.Message(TradeMessages.Stall, error, key => data.Names?.Get(key)));
        if (opcode == StallProtocol.CloseResponse)
            end.Answered();
    });

    void OnRenamed(Packet packet)
    {
        var owner = packet.ReadUInt32();
        var title = StallProtocol.ReadTitle(packet);
        people.Find(owner)?.SetStall(title, null);
        if (stall.OwnerUid != owner)
            return;
        stall.Title = title;
        Window.Refresh();
    }

    void OnEvent(Packet packet)
    {
        lines.Clear();
        var sold = StallProtocol.ReadEvent(packet, data, stall, IsMine ? bag : null, lines, StallRegister.CommissionPercent(World.ServerConfig));
        Window.Refresh();
        foreach (var line in lines)
            Window.AddChatLine(line);
        if (sold)
            CloseIfSoldOut();
    }

    /// <summary>What I bought lies in my bag now.</summary>
    void OnBought(byte slot)
    {
        if (Window.TakeBought(slot) is not { } good || bag.FirstFreeBagSlot is not { } free)
            return;
        var item = good.Item.Copy();
        item.Stack = good.Count;
        bag.Slots[free] = item;
        bag.NotifyChanged();
    }

    void OnUpdated(Packet packet)
    {
        var notes = StallProtocol.ReadUpdate(packet, data, stall);
        Window.Refresh();
        Window.ShowUpdate(notes);
        if (notes.MessageCode != 0)
            ZyrStallNetworkFeature.ShowType10(World, notes.MessageCode);
    }
}
