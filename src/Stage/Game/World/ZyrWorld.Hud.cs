using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The panels over the world, and the features that are made with their windows since other parts ask them, too.
public sealed partial class ZyrWorld
{
    ZyrMessageBox? messageBox;
    ZyrInviteBox? inviteBox;
    ZyrSettingsWindow? settingsWindow;
    ZyrCursor? cursor;
    MenuBar? menuBar;
    ZyrSkillBar? skillBar;
    MiniInfoController? miniInfo;
    CooldownsFeature delays = null!;
    StorageFeature? storages;
    TalkFeature? talks;
    StallFeature? stalls;
    ExchangeFeature? exchanges;
    ChatFeature? chat;

    /// <summary>They attach before all others.</summary>
    IEnumerable<IWorldFeature?> OwnFeatures => [delays, storages, talks, stalls, exchanges, chat];

    ISkillSlots? SkillSlots => (ISkillSlots?)hud?.Combat ?? skillBar;

    void BuildHud()
    {
        TargetMenu? menu = null;
        TargetMenu Menu() => menu ??= new(services, targeting, actions, my);
        hud = ZyrHud.Build(canvas, new(
            Chat: text => chat?.Submit(text) == true, Bag: () => services.MainPopup?.Toggle(), Settings: OpenSettings, Whisper: () => Menu().Whisper(),
            Trade: () => Menu().Trade(), Friend: () => Menu().MakeFriend(), Invite: () => Menu().Invite(), Trace: () => Menu().Trace(),
            MyStall: () => actions.PerformAction(ActionProtocol.Stall), Guild: () => services.OpenMenu("#96")));
        hud.Status?.Bind(() => agent?.RemoteAddress, () => walk.ReplySeconds);
        cursor = new((UiRect)hud.Root.Transform, HudScale);
        // Nothing is repaired or picked from another place.
        services.Teleported += () => cursor?.EndMode();
        hud.UseTexts(GameText);
        hud.TargetClosed = () => targeting.SetTarget(null);
        hud.TargetRaceOf = entity => RaceOf(entity.RefObjId);
        hud.SetMyRace(RaceOf(me.RefObjId));
        hud.Target?.IsSelf = entity => entity == player;
        hud.Target?.TypeOf = entity => data.GetObject(entity.RefObjId)?.Type ?? default;
    }

    void OpenSettings()
    {
        if (!services.OpenMenu("system.option"))
            (settingsWindow ??= new((UiRect)hud!.Root.Transform)).Toggle();
    }

    /// <summary>The bars, and the bag whose items they show.</summary>
    void MakeBars()
    {
        const int simpleBarSkills = 10;

        var root = (UiRect)hud!.Root.Transform;
        services.Inventory = models.Inventory;
        var menu = ZyrUnderBar.Build(root, GameText, HudScale);
        if (menu != null)
            menuBar = new(services, actions, menu, OpenSettings);
        hud.UseCombatPanel(menu);
        if (hud.Combat == null)
            skillBar = ZyrSkillBar.Build(root, SkillBar.Choose(me, data.Skills, simpleBarSkills), data, skill => actions.UseSkill(skill));
        delays = new(data, my, () => SkillSlots);
        skillBar?.SharedDelay = delays.OfSkill;
        quickslots = new(data, services, line, my, models, targeting, actions, delays, hud.Combat);
        bagAnswers = new(data, services, line, models, quickslots, gains);
        bagAnswers.Moved += delays.Moved;
        bagAnswers.Used += OnItemUsed;
        my.VitalsChanged += () => hud.ShowMe(my);
        // A new level may come after the health that it brings.
        gains.Changed += () => hud.ShowMe(my);
        actions.Slots = SkillSlots;
        models.Inventory.EquipmentChanged += people.DressMe;
        quickslots.Load();
        // Names, titles and greetings lose no letter on their way.
        messageBox = new(root, ZyrHud.SharedRegistry, GameText, HudScale) { Unsendable = () => services.Windows()?.TellUnsendable() };
        actions.Questions = messageBox;
    }

    void OnItemUsed(ItemUse use, ZyrItem? item)
    {
        delays.Used(use, item);
        chat?.ItemUsed(use);
        if (use.Success && DelayInfoProtocol.IsTeleportScroll(new(use.TypeId)))
            cover.NextPicture = LoadingScreen.ModeTeleport;
    }

    WindowContext Windows(Func<KestravaSecurityApi.Packet, bool>? send = null) => new()
    {
        Root = (UiRect)hud!.Root.Transform, Layouts = ZyrHud.SharedRegistry, Text = GameText, Scale = HudScale, Data = data, Send = send ?? line.TrySend,
    };

    void MakeMainPopup()
    {
        var popup = services.MainPopup = ZyrMainPopup.Of(services, my, Windows(Taken), quickslots.Put);
        services.OnEscape(EscapeOrder.Bag, () =>
        {
            if (!popup.Root.Owner.IsActive)
                return false;
            popup.Close();
            return true;
        });
        popup.SetOldMainPopup(ServerConfig?.EnableOldMainPopup == true);
        line.Observe(SkillLearnProtocol.RaiseMasteryResponse, _ => popup.Refresh());
        (ItemTooltip.Me, PcSlot.ServerNow) = (popup.CurrentWearer, ServerClock.Shared.Now);

        // Playing offline, the move is done by then.
        bool Taken(KestravaSecurityApi.Packet packet)
        {
            if (line.Offline)
                quickslots.MoveOffline(packet);
            else
                line.Send(packet);
            return true;
        }
    }

    void MakeTalks()
    {
        var bag = services.MainPopup!;
        storages = new(data, line, models, Windows(), messageBox!, bag, ClientSettings);
        talks = new(data, line, land, people, my, models, autoPath, Windows(), messageBox!, bag, storages);
    }

    void MakeTrades()
    {
        var bag = services.MainPopup!;
        inviteBox = new((UiRect)hud!.Root.Transform, ZyrHud.SharedRegistry, GameText, HudScale) { Beneath = () => messageBox?.ShownBox };
        stalls = new(data, line, people, my, models, Windows(), messageBox!, bag, text => hud.Chat?.IsRestricted(text) == true);
        exchanges = new(data, line, people, targeting, my, models, Windows(), messageBox!, inviteBox, bag);
        exchanges.GivenAway += (slot, item) => quickslots.UsedUp(slot, item, toFirstStack: false);
        chat = new(data, line, people, my, models, hud, stalls.Window);
    }

    /// <summary>Lets features build windows, and hang something on what is there.</summary>
    void LendPanels()
    {
        (services.Ui, services.HudRoot, services.AlarmGuides) = (ZyrHud.SharedRegistry, (UiRect)hud!.Root.Transform, hud.Alarms);
        (services.Combat, services.Joystick, services.Minimap, services.ChatPanel, services.MyPanel) = (hud.Combat, hud.Joystick, hud.Minimap, hud.ChatPanel, hud.PlayerInfo);
        (services.MessageBox, services.InviteBox) = (messageBox, inviteBox);
        if (IconDrag.Of(services.HudRoot) is { } drag)
        {
            services.TeleportStarted += drag.Cancel;
            services.Teleported += drag.Cancel;
        }
    }

    /// <summary>What shows the player himself, once he stands there.</summary>
    void ShowMyself()
    {
        const int cancelBuffBox = 32;

        ZyrModel? Figure(ZyrEntity entity) => ZyrActors.BuildCharacter(data, entity);
        services.MainPopup?.SetCharacter(player, Figure);
        var shown = services.Buffs = new((UiRect)hud!.Root.Transform, data, Find, () => me.UniqueId)
        {
            Warn = hud.ShowWarning,
            Send = line.Send,
            CancelParamsOf = BuffProtocol.CancelParamsOf,
            AskQuestion = (title, text, answer) => messageBox?.AskNumbered(cancelBuffBox, title, text, null, null, answer),
            SystemMessage = hud.ShowSystemMessage,
        };
        shown.Changed += targeting.ShowBuffsOf;
        shown.Board?.Fighting = () => me.InCombat == 1;
        if (hud.PlayerInfo is not { } info)
            return;
        miniInfo = new(info, shown)
        {
            SelectTarget = targeting.SetTarget,
            SystemLine = (text, argb) => hud.SystemLog?.Add(text, argb, SystemMessageRules.Filter.Status),
        };
        gains.Gained += gain => miniInfo.ExpGained(gain, me.Level);
        people.Leaving += entity =>
        {
            if (!entity.Gone)
                using (ZyrFrameProbe.Section(ZyrFrameProbe.Part.DespawnMiniInfo))
                    miniInfo.EntityLeaving(entity, people.Clearing);
        };
        miniInfo.ShowPortrait(Owner, player!, Figure, sun);
    }

    void ShowMaxLevelIcon() =>
        services.Buffs?.Board?.SetMaxLevelIcon(ServerConfig?.EnableMaxLevelBuff == true, BuffBoard.MaxLevelText(ServerConfig?.ServerMaxLevel ?? 0));

    /// <summary>Whoever is hit sees the world again.</summary>
    void OnHitShown(ZyrEntity? entity)
    {
        targeting.ShowAgain(entity);
        if (entity != null && entity == player && ZyrCharacterSightFeature.HideObjectOn)
            ZyrCharacterSightFeature.SetHideObject(false);
    }

    string? GameText(string key) => data.Names?.Get(key);

    // -1 for one that nobody knows.
    int RaceOf(uint refObjId) => data.GetObject(refObjId)?.Country ?? -1;
}
