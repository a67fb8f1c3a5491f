using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What the bag's window asks of the world.
public sealed partial class ZyrWorld
{
    const int SpiritRanOut = 3;

    void MakeMainPopup(Inventory bag)
    {
        var popup = services.MainPopup = new(Windows(Taken), bag, services.CoolTimes, text => services.Notice(text), (text, answer) => messageBox!.Ask(text, null, null, answer))
        {
            // What the player is told and asked
            AskNumbered = (text, answer) => messageBox!.AskNumbered(null, text, null, null, answer),
            AskNumberedBox = (number, text, answer) => messageBox!.AskNumbered(number, null, text, null, null, answer),
            ItemMessage = code => services.ServerMessage(ServerMessages.Item, code),
            SystemLine = (text, type) => services.SystemLine(text, type),
            ColoredLine = (text, argb) => services.SystemLine(text, argb),

            // Its other pages
            AcademyOff = () => ServerConfig?.NoAcademyTab == true,
            QuestTab = () => MenuBar.ToggleQuests(services),
            MallTapped = () => underBar?.Click("#9"),

            // Me
            MyLevel = () => me.Level,
            MyJobLevel = () => me.JobLevel,
            MyGuildLevel = () => models.Guild is { Exists: true } guild ? guild.Level : 0,
            MyGender = () => data.GetObject(me.RefObjId)?.Gender ?? -1,
            MyStrength = () => my.Stats?.Strength ?? -1,
            MyIntellect = () => my.Stats?.Intellect ?? -1,
            MyMasteryLevel = id => me.Masteries.TryGetValue((uint)id, out var level) ? level : -1,
            MyHotkeys = () => me.Hotkeys,

            // Trade, and what it holds back
            SellHandler = (slot, count) =>
            {
                if (services.NpcWindow is { CanSell: true, Store: { } store } && services.Inventory?.Get(slot) is { } item)
                    store.OpenSell(item, slot);
                else
                    services.NpcWindow?.Sell(slot, count);
            },
            CanSell = () => services.NpcWindow is { CanSell: true },
            StoreDrop = (item, slot, screen) => services.NpcWindow?.Store?.DropFromBag(item, slot, screen) == true,
            OverStore = screen => services.NpcWindow?.Store?.Covers(screen) == true,
            ExchangeDrop = (item, slot, screen) => exchanges?.Window.DropFromBag(item, slot, screen) == true,
            EquipLocked = () => exchanges is { Window.IsOpen: true },
            NpcLockHeld = () => talks is { HoldsMe: true },
            MoneyButtonRefused = () => exchanges is { Window.IsOpen: true } || services.NpcWindow is { IsOpen: true },
            SlotLocked = slot => services.IsSlotLocked(slot),

            // Using items
            UseRefused = RefuseUseWhileTrading,
            Dead = () => player is { Gone: false, Dead: true },
            DeadRefused = () =>
            {
                if (player is not { Gone: false, Dead: true })
                    return false;
                RefuseUse(CompositeItemRules.DeadCode);
                return true;
            },
            FakeUseAnswer = RefuseUse,
            LinkToChat = slot => hud?.ChatPanel?.InsertItemLink(slot) == true,
            OpenGlobalChat = slot => chat?.OpenGlobal(slot),
            UseSkill = skill => actions.UseSkill(skill),
            PutOnBar = weapons.Put,
            ItemCooldown = item => delays.OfSlot(item),
            SpiritRunOut = item =>
            {
                if (player.Lives() && item.Ref is { } row)
                    ZyrSystemDeco.PlayItem(data, player, row, SpiritRanOut);
            },
        };
        services.OnEscape(EscapeOrder.Bag, () =>
        {
            var wasOpen = popup.IsOpen;
            popup.Close();
            return wasOpen;
        });
        popup.SetOldMainPopup(ServerConfig?.EnableOldMainPopup == true);
        (ItemTooltip.Me, PcSlot.ServerNow) = (popup.CurrentWearer, ServerClock.Shared.Now);

        // Playing offline, the move is done by then.
        bool Taken(KestravaSecurityApi.Packet packet)
        {
            if (line.Offline)
                weapons.MoveOffline(packet);
            else
                line.Send(packet);
            return true;
        }
    }

    /// <summary>True when no item may be used now, which the player is told.</summary>
    bool RefuseUseWhileTrading()
    {
        const ushort notWhileTrading = 0x1835;

        if (ItemUseRules.RefusedInFlagWar(me.PkFlag, services.ModeChanging?.Invoke() == true))
            return true;
        if (!services.IsHeld(Holds.ItemUse))
            return false;
        RefuseUse(notWhileTrading);
        return true;
    }

    /// <summary>Tells the player why an item can't be used, as if the server had said so.</summary>
    void RefuseUse(ushort code) => Handle(ExchangeProtocol.UseRefusedAnswer(code));
}
