using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The bag of the world that the player is in. What only one feature knows, such as an exchange, that feature answers.
public sealed partial class ZyrMainPopup
{
    /// <param name="putOnBar">Writes a quick place.</param>
    public static ZyrMainPopup Of(WorldServices world, Myself my, WindowContext windows, Action<int, byte, uint> putOnBar)
    {
        var models = world.Models;
        ZyrMainPopup? popup = null;
        return popup = new(windows, models.Inventory, world.CoolTimes, world.Notice, world.Ask)
        {
            // What the player is told and asked
            AskNumbered = world.AskNumbered,
            AskNumberedBox = world.AskNumbered,
            ItemMessage = code => world.ServerMessage(ServerMessages.Item, code),
            SystemLine = world.SystemLine,
            ColoredLine = world.SystemLine,

            // Its other pages
            AcademyOff = () => world.ServerConfig?.NoAcademyTab == true,
            QuestTab = () => MenuBar.ToggleQuests(world),
            MallTapped = () => MenuBar.OpenMall(world),

            // Me
            MyLevel = () => my.Character.Level,
            MyGender = () => world.Data?.GetObject(my.Character.RefObjId)?.Gender ?? -1,
            MyStrength = () => my.Stats?.Strength ?? -1,
            MyIntellect = () => my.Stats?.Intellect ?? -1,
            MyMasteryLevel = id => my.Character.Masteries.TryGetValue((uint)id, out var level) ? level : -1,
            MyHotkeys = () => my.Character.Hotkeys,

            // Trade, and what it holds back
            SellHandler = (slot, count) =>
            {
                if (world.NpcWindow is { CanSell: true, Store: { } store } && models.Inventory.Get(slot) is { } item)
                    store.OpenSell(item, slot);
                else
                    world.NpcWindow?.Sell(slot, count);
            },
            CanSell = () => world.NpcWindow is { CanSell: true },
            StoreDrop = (item, slot, screen) => world.NpcWindow?.Store?.DropFromBag(item, slot, screen) == true,
            OverStore = screen => world.NpcWindow?.Store?.Covers(screen) == true,
            MoneyButtonRefused = () => Is(popup?.EquipLocked) || world.NpcWindow is { IsOpen: true },
            SlotLocked = world.IsSlotLocked,

            // Using items
            UseRefused = () => RefusesUse(world, my),
            Dead = () => my.Figure is { Gone: false, Dead: true },
            DeadRefused = () =>
            {
                if (my.Figure is not { Gone: false, Dead: true })
                    return false;
                RefuseUse(world, CompositeItemRules.DeadCode);
                return true;
            },
            FakeUseAnswer = code => RefuseUse(world, code),
            LinkToChat = slot => world.ChatPanel?.InsertItemLink(slot) == true,
            UseSkill = world.UseSkill,
            PutOnBar = putOnBar,
            ItemCooldown = world.DelayInBag,
            SpiritRunOut = item =>
            {
                if (my.Figure.Lives() && item.Ref is { } row && world.Data is { } data)
                    ZyrSystemDeco.PlayItem(data, my.Figure, row, ItemMoment.RanOut);
            },
        };
    }

    /// <summary>True when no item may be used now, which the player is told.</summary>
    static bool RefusesUse(WorldServices world, Myself my)
    {
        if (ItemUseRules.RefusedInFlagWar(my.Character.PkFlag, world.ModeChanging?.Invoke() == true))
            return true;
        if (!world.IsHeld(Holds.ItemUse))
            return false;
        RefuseUse(world, ItemUseRules.BusyMessage);
        return true;
    }

    /// <summary>Tells the player why an item can't be used, in the server's words.</summary>
    static void RefuseUse(WorldServices world, ushort code) => world.ServerMessage(ServerMessages.Item, code);
}
