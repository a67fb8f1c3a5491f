using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What the bag's window asks of the world.
public sealed partial class ZyrWorld
{
    const int SpiritRanOut = 3;

    void MakeMainPopup(Inventory bag)
    {
        var popup = services.MainPopup = new(Windows(Taken), bag, services.CoolTimes, Notice, (text, answer) => messageBox!.Ask(text, null, null, answer));
        popup.AcademyOff = () => ServerConfig?.NoAcademyTab == true;
        popup.SetOldMainPopup(ServerConfig?.EnableOldMainPopup == true);
        popup.AskNumbered = (text, answer) => messageBox!.AskNumbered(null, text, null, null, answer);
        popup.AskNumberedBox = (number, text, answer) => messageBox!.AskNumbered(number, null, text, null, null, answer);
        popup.QuestTab = ToggleQuests;
        popup.MallTapped = () => underBar?.Click("#9");
        TellAboutMe(popup);
        (ItemTooltip.Me, PcSlot.ServerNow) = (popup.CurrentWearer, ServerClock.Shared.Now);
        BindTrade(popup);
        BindItemUse(popup);

        // Playing offline, the move is done by then.
        bool Taken(KestravaSecurityApi.Packet packet)
        {
            SendInventory(packet);
            return true;
        }
    }

    void TellAboutMe(ZyrMainPopup popup)
    {
        popup.MyLevel = () => me.Level;
        popup.MyJobLevel = () => me.JobLevel;
        popup.MyGuildLevel = () => models.Guild is { Exists: true } guild ? guild.Level : 0;
        popup.MyGender = () => data.GetObject(me.RefObjId)?.Gender ?? -1;
        popup.MyStrength = () => my.Stats?.Strength ?? -1;
        popup.MyIntellect = () => my.Stats?.Intellect ?? -1;
        popup.MyMasteryLevel = id => me.Masteries.TryGetValue((uint)id, out var level) ? level : -1;
        popup.MyHotkeys = () => me.Hotkeys;
    }

    void BindTrade(ZyrMainPopup popup)
    {
        popup.SellHandler = (slot, count) =>
        {
            if (services.NpcWindow is { CanSell: true, Store: { } store } && services.Inventory?.Get(slot) is { } item)
                store.OpenSell(item, slot);
            else
                services.NpcWindow?.Sell(slot, count);
        };
        popup.CanSell = () => services.NpcWindow is { CanSell: true };
        popup.StoreDrop = (item, slot, screen) => services.NpcWindow?.Store?.DropFromBag(item, slot, screen) == true;
        popup.OverStore = screen => services.NpcWindow?.Store?.Covers(screen) == true;
        popup.ExchangeDrop = (item, slot, screen) => exchangeWindow?.DropFromBag(item, slot, screen) == true;
        popup.EquipLocked = () => exchangeWindow is { IsOpen: true };
        popup.NpcLockHeld = () => npcLock.Held;
        popup.MoneyButtonRefused = () => exchangeWindow is { IsOpen: true } || services.NpcWindow is { IsOpen: true };
        popup.SlotLocked = slot => exchangeWindow?.LocksBagSlot(slot) == true || stallWindow?.LocksBagSlot(slot) == true
            || Feature<ZyrConsignmentFeature>()?.LocksBagSlot(slot) == true;
    }

    void BindItemUse(ZyrMainPopup popup)
    {
        popup.UseRefused = RefuseUseWhileTrading;
        popup.Dead = () => player is { Gone: false, Dead: true };
        popup.DeadRefused = () =>
        {
            if (player is not { Gone: false, Dead: true })
                return false;
            RefuseUse(CompositeItemRules.DeadCode);
            return true;
        };
        popup.FakeUseAnswer = RefuseUse;
        popup.ItemMessage = code => services.ServerMessage(ServerMessages.Item, code);
        popup.SystemLine = (text, type) => services.SystemLine(text, type);
        popup.ColoredLine = (text, argb) => services.SystemLine(text, argb);
        popup.LinkToChat = slot => hud?.ChatPanel?.InsertItemLink(slot) == true;
        popup.LinksOn = () => hud?.ChatPanel != null && Feature<ZyrChatAdvancedFeature>() is { LinkOn: true };
        popup.PuttingOn = item => Feature<ZyrCosFeature>()?.OnEquipmentDrop(item, popup.MyGender?.Invoke() ?? -1);
        popup.OpenGlobalChat = slot => OpenGlobalChat(slot);
        popup.UseSkill = UseSkill;
        popup.PutOnBar = PutOnBar;
        popup.UseOnCos = (slot, type) => Feature<ZyrCosFeature>()?.UseItemOnSelected(slot, type) == true;
        popup.SpiritRunOut = item =>
        {
            if (player.Lives() && item.Ref is { } row)
                ZyrSystemDeco.PlayItem(data, player, row, SpiritRanOut);
        };
    }

    /// <summary>Tells the player why an item can't be used, as if the server had said so.</summary>
    void RefuseUse(ushort code) => Handle(ExchangeProtocol.UseRefusedAnswer(code));
}
