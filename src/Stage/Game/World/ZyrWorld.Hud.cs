using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Gives the panels over the world what they ask of it.
public sealed partial class ZyrWorld
{
    // Colour and kind of the lines that greet the player.
    const uint GreetingColor = SystemMessageRules.ColorSystem;
    const byte GreetingKind = 255;

    ZyrMessageBox? messageBox;
    ZyrCursor? cursor;
    ZyrUnderBar? underBar;
    ZyrSkillBar? skillBar;
    MiniInfoController? miniInfo;

    /// <summary>The bag changed: quick places may show something else.</summary>
    bool barItemsChanged;

    ISkillSlots? SkillSlots => (ISkillSlots?)hud?.Combat ?? skillBar;

    void BuildHud()
    {
        hud = ZyrHud.Build(canvas, new(
            Chat: text => chat?.Submit(text) == true, Bag: () => services.MainPopup?.Toggle(), Settings: OpenSettings, Whisper: WhisperTarget, Trade: TradeFromMenu,
            Friend: FriendTarget, Invite: InviteFromMenu, Trace: TraceTarget, MyStall: StallButton, Guild: () => services.OpenMenu("#96")));
        hud.Status?.Bind(() => agent?.RemoteAddress, () => walk.ReplyMs);
        cursor = new((UiRect)hud.Root.Transform, HudScale);
        hud.UseTexts(GameText);
        hud.TargetClosed = () => SetTarget(null);
        hud.TargetRaceOf = entity => RaceOf(entity.RefObjId);
        hud.SetMyRace(RaceOf(me.RefObjId));
        if (hud.Target is not { } window)
            return;
        window.IsSelf = entity => entity == player;
        window.TypeOf = entity => data.GetObject(entity.RefObjId)?.Type ?? default;
    }

    void OpenSettings()
    {
        if (!services.OpenMenu("system.option"))
            settingsWindow?.Toggle();
    }

    /// <summary>The bars, and the bag whose items they show.</summary>
    Inventory MakeBars()
    {
        const int simpleBarSkills = 10;
        var root = (UiRect)hud!.Root.Transform;
        var bag = services.Inventory = models.Inventory;
        underBar = ZyrUnderBar.Build(root, GameText, HudScale);
        if (underBar != null)
        {
            BindUnderBar();
            gains.Changed += UpdateExperience;
            underBar.SetStallNetworkRow(ServerConfig?.EnableStallNetwork == true);
            underBar.SetAcademyRows(ServerConfig?.NoAcademyTab != true);
            hud.UseCombatPanel(underBar);
        }
        if (hud.Combat == null)
            skillBar = ZyrSkillBar.Build(root, SkillBar.Choose(me, data.Skills, simpleBarSkills), data, skill => UseSkill(skill));
        delays = new(data, my, () => SkillSlots);
        underBar?.SharedDelay = delays.OfSkill;
        skillBar?.SharedDelay = delays.OfSkill;
        BindCombatPanel();
        my.VitalsChanged += ShowVitals;
        actions.Slots = SkillSlots;
        bag.EquipmentChanged += people.DressMe;
        bag.Reloaded += () => hud.Combat?.ResetBadgeLocks();
        bag.Changed += () => barItemsChanged = true;
        LoadSets(me);
        return bag;
    }

    /// <summary>What shows the player himself, once he stands there.</summary>
    void ShowMyself()
    {
        const int cancelBuffBox = 32;
        ZyrModel? Figure(ZyrEntity entity) => ZyrActors.BuildCharacter(data, entity);

        services.MainPopup?.SetCharacter(player, Figure);
        var buffs = services.Buffs = new((UiRect)hud!.Root.Transform, data, Find, () => me.UniqueId)
        {
            Warn = hud.ShowWarning,
            Send = Send,
            CancelParamsOf = BuffProtocol.CancelParamsOf,
            AskQuestion = (title, text, answer) => messageBox?.AskNumbered(cancelBuffBox, title, text, null, null, answer),
            SystemMessage = hud.ShowSystemMessage,
        };
        buffs.Changed += targeting.ShowBuffsOf;
        buffs.Board?.Fighting = () => me.InCombat == 1;
        buffs.Board?.Below = hud.ChatPanel?.CompactRoot;
        if (hud.PlayerInfo is not { } info)
            return;
        miniInfo = new(info, buffs)
        {
            SelectTarget = SetTarget,
            SystemLine = (text, argb) => hud.SystemLog?.Add(text, argb, SystemMessageRules.Filter.Status),
        };
        gains.Gained += gain => miniInfo.ExpGained(gain, me.Level);
        miniInfo.ShowPortrait(Owner, player!, Figure, sun);
    }

    void ShowGreeting()
    {
        foreach (var line in HudRules.TextLines(GameText("UIIT_STT_STARTING_MSG")))
            services.ChatLine(GreetingKind, line, GreetingColor);
    }

    string? GameText(string key) => data.Names?.Get(key);

    // -1 for one that nobody knows.
    int RaceOf(uint refObjId) => data.GetObject(refObjId)?.Country ?? -1;

    void OnPartyChanged() => hud?.SetPartyLeader(partyFeature?.IAmLeader == true);
}
