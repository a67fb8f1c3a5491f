using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The windows that the world owns, and what they ask of it.
public sealed partial class ZyrWorld
{
    Storage storage => models.Storage;
    Stall stall => models.Stall;
    ExchangeSide myOffer => models.MyOffer;
    ExchangeSide partnersOffer => models.PartnersOffer;
    readonly NpcTalkLock npcLock = new();

    ZyrSettingsWindow? settingsWindow;
    ZyrStorageWindow? storageWindow;
    ZyrStallWindow? stallWindow;
    ZyrExchangeWindow? exchangeWindow;
    ZyrInviteBox? inviteBox;

    WindowContext Windows(Func<Packet, bool>? send = null) => new()
    {
        Root = (UiRect)hud!.Root.Transform, Layouts = ZyrHud.SharedRegistry, Text = GameText, Scale = HudScale, Data = data, Send = send ?? TrySend,
    };

    void MakeNpcWindow(Inventory bag)
    {
        var popup = services.MainPopup!;
        var talk = services.NpcWindow = new(Windows(), Notice, messageBox)
        {
            StoreBuilt = store => (store.Bag, store.Notice, store.OverBag, store.SellSlot) = (bag, Notice, popup.OverBag, services.NpcWindow!.Sell),
            StoreOpened = () => popup.OpenBeside(services.NpcWindow?.Store?.Root, fresh: true),
            CurrentPlaceName = () => placeRegion < 0 ? null : GameText(placeRegion.ToString(CultureInfo.InvariantCulture)),
            StorageHandler = OpenStorage,
            ServerMessage = (type, code) => services.ServerMessage(type, code),
            AnswersCome = () => agent != null,
            AutoPathRowUnusable = () => AutoPath.TeleportRowUnusable(),
            ConsignmentHandler = npc => Feature<ZyrConsignmentFeature>()?.RunOption(npc, ZyrConsignmentFeature.MarketOption) == true,
            GuildLevel = () => models.Guild is { Exists: true } guild ? guild.Level : 0,
            QuestText = key => services.QuestTextSource?.Invoke(key),
            Warn = hud!.ShowWarning,
        };
        talk.FillContext += context => context.Level = me.Level;
        bag.Changed += talk.RefreshGold;
    }

    void MakeStorage(Inventory bag)
    {
        settingsWindow = new((UiRect)hud!.Root.Transform);
        storageWindow = new(Windows(), storage, bag, Notice)
        {
            Questions = messageBox,
            BagWindow = services.MainPopup,
            ServerMessage = (type, code) => services.ServerMessage(type, code),
            MovesRefused = StorageMovesRefused,
            Settings = ClientSettings,
        };
        services.MainPopup!.AddPartner(storageWindow);
        storageWindow.Closed += () => TrySend(NpcProtocol.Close(storageWindow.Npc));
    }

    void MakeTradeWindows(Inventory bag)
    {
        var popup = services.MainPopup!;
        stallWindow = new(Windows(), stall, bag, Notice)
        {
            Questions = messageBox,
            BagWindow = popup,
            NameOf = uid => Find(uid)?.DisplayName,
            ServerMessage = (type, code) => services.ServerMessage(type, code),
            ServerConfig = () => ServerConfig,
            InTown = () => Feature<ZyrStallNetworkFeature>() is { InTown: true },
            ChatRestricted = text => hud?.Chat?.IsRestricted(text) == true,
            SendChat = SendStallChat,
        };
        popup.AddPartner(stallWindow);
        exchangeWindow = new(Windows(), myOffer, partnersOffer, bag, Notice)
        {
            Questions = messageBox,
            Notify = hud!.ShowNotify,
            ServerMessage = (type, code) => services.ServerMessage(type, code),
            MyName = () => me.Name,
            MyGuild = () => models.Guild is { Exists: true } guild ? guild.Name : null,
            MyJobState = () => myJobState,
            OverInventory = popup.OverBag,
            IsFriend = name => Feature<ZyrCommunityFeature>()?.IsFriend(name) == true,
            IsAlly = (name, guild) => models.Guild is { Exists: true } mine &&
                (mine.Members.Exists(member => member.Name == name) || !string.IsNullOrEmpty(guild) && mine.Union.Exists(other => other.Name == guild)),
        };
        stallWindow.BagLocksChanged += popup.Refresh;
        exchangeWindow.BagLocksChanged += popup.Refresh;
        inviteBox = new((UiRect)hud.Root.Transform, ZyrHud.SharedRegistry, GameText, HudScale) { Beneath = () => messageBox?.ShownBox };
    }

    void DisposeWindows()
    {
        inviteBox?.Dispose();
        messageBox?.Dispose();
    }
}
