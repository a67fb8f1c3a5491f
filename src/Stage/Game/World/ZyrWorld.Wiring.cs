/*
 * Joins the attached features with the world by setting their delegates, subscribing to their
 * events and keeping some of them in fields. BindFeatures does this once they are there, and a
 * feature that isn't found is skipped. Forget is the other half: it clears the field of a feature
 * that goes and, for party and pages, unsubscribes first. Many lambdas read the fields only when
 * called, so after Forget they do nothing or give a default. Watch registers what the world itself
 * observes on the router.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Macro;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Some features are closer to the world than its services: once all are there, both get what they ask of each other.
public sealed partial class ZyrWorld
{
    ZyrCosFeature? pets;
    ZyrPagesFeature? pages;
    ZyrPartyFeature? partyFeature;
    ZyrWorldMapFeature? worldMap;
    ZyrMacroFeature? bot;

    Party party => models.Party;

    void BindFeatures()
    {
        pets = Feature<ZyrCosFeature>();
        pets?.PetAttackTest = sides.JudgeForPet;
        pets?.MountedChanged = riding => hud?.Joystick?.SetMounted(riding);
        // Set to null when there is no sleep feature, so the panel has no action to call.
        hud?.Combat?.SleepTapped = Feature<ZyrSleepFeature>() is { } sleep ? sleep.Enter : null;
        BindGuild();
        BindBagItems();
        BindPages();
        BindMapAndQuests();
        BindParty();
        BindBot();
    }

    void BindBot()
    {
        bot = Feature<ZyrMacroFeature>();
        // ButtonsShown is read only here; if it is false now, the buttons stay without actions
        // until BindBot runs again.
        if (hud?.Combat is not { } panel || bot is not { ButtonsShown: true })
            return;
        // Reads the field at the tap and not the feature found above, so a tap after Forget does
        // nothing.
        panel.MacroToggled = () => bot?.ToggleBot();
        panel.MacroSettingsTapped = () => bot?.ToggleSettings();
    }

    void BindGuild()
    {
        if (Feature<ZyrGuildWarFeature>() is { } war)
            war.CloseSimpleBox = messageBox!.CloseSimple;
        Feature<ZyrGuildFeature>()?.AskBox = (title, text, width, textShift, buttonShift, answer) =>
        {
            const int guildBox = 29;
            messageBox?.AskWideNumbered(guildBox, title, text, width, textShift, buttonShift, answer);
        };
        // These hooks are static and belong to the types, not to a feature, so they are set even
        // without a guild feature and point to this world's objects.
        ZyrGuildFeature.AtWarWith = models.GuildWars.IsEnemy;
        ZyrOptimizeCloth.InputsOf = sides.ClothInputs;
        // My guild must exist and have a name, else players with an empty guild name could pass
        // for members of mine.
        ZyrNameplates.SameGuildAsMine = uid => models.Guild is { Exists: true, Name.Length: > 0 } mine && Find(uid)?.GuildName == mine.Name;
    }

    void BindBagItems()
    {
        // The static hooks come before the return, so they are set even when the bag feature isn't
        // attached.
        ZyrBagItemsFeature.StandingBarricade = zone => worldMap?.IsStandingBarricade(zone) == true;
        // Looks for the current feature at each call; with none it returns false, so the caller
        // learns that no bar was opened.
        ZyrBagItemsFeature.OpenCastBar = static (name, ms, done, cancel) => ZyrDelayInfoFeature.Current?.OpenItemCast(name, ms, done, cancel) == true;
        ZyrBagItemsFeature.CloseCastBar = static () => ZyrDelayInfoFeature.Current?.CloseItemCast();
        if (Feature<ZyrBagItemsFeature>() is not { } items)
            return;
        items.ChangeModel = people.ChangeModel;
        items.ShowDecal = (point, frame) =>
        {
            land.Ring?.ShowAt(point);
            land.Ring?.SetFrame(frame);
        };
        items.HideDecal = () => land.Ring?.Hide();
        // Gives a point only while the ring is visible; null otherwise.
        items.DecalPoint = () => land.Ring is { Visible: true } ring ? ring.Point : null;
        items.TitledNote = (title, text) => messageBox?.Notify(title, text, null);
        items.HotkeyChanged += OnHotkeyChanged;
        // Stats may not have arrived yet, so they are handed over only if they are there.
        if (my.Stats != null)
            items.SetStats(my.Stats);
    }

    void BindPages()
    {
        pages = Feature<ZyrPagesFeature>();
        if (pages == null)
            return;
        pages.MarkInputsOf = sides.MarkInputsOf;
        pages.ShowBeginner = static (entity, on) => entity.SetBeginnerIcon(on ? Data.NameplateRules.BeginnerIcon : null);
        Feature<ZyrOptionFeature>()?.MyMarkByte = () => pages?.MyMarkByte ?? 0;
        pages.ExternalAction = actions.PerformExternal;
        // DropPages takes off this handler and the next; one added here has to be removed there as
        // well.
        pages.HotkeyChanged += OnHotkeyChanged;
        pages.ActionIconsChanged += RefreshBar;
        if (my.Stats != null)
            pages.SetStats(my.Stats);
    }

    void BindMapAndQuests()
    {
        // Without a map the hooks below are still set: opening does nothing, and picking a point
        // returns false.
        worldMap = Feature<ZyrWorldMapFeature>();
        hud?.Minimap?.MapButtonTapped = () => worldMap?.Toggle();
        hud?.Minimap?.FillMarks = marks => worldMap?.FillMarks(marks);
        Feature<ZyrBagItemsFeature>()?.PickMapPoint = (picked, closed) => worldMap?.BeginPointPick(picked, closed) == true;
        // What follows needs quests; the map and minimap hooks above don't.
        if (Feature<ZyrQuestFeature>() is not { } quests)
            return;
        services.QuestTextSource = quests.Text;
        quests.ShowOnMap = (quest, code) => worldMap?.ShowQuest(quest, code);
        quests.GoTo = autoPath.GoToQuest;
        Feature<ZyrGameGuideFeature>()?.GoTo = quests.GoToGiver;
        worldMap?.QuestNpcsOf = id => quests.Find(id)?.Npcs;
    }

    void BindParty()
    {
        partyFeature = Feature<ZyrPartyFeature>();
        if (partyFeature == null)
            return;
        partyFeature.SelectMember = targeting.SelectMember;
        partyFeature.Whisper = name => hud?.Chat?.WhisperTo(name);
        partyFeature.SystemLine = text => services.SystemLine(text, ChatFeature.PartyLine);
        partyFeature.AskQuestion = (title, text, yes, no, answer) => messageBox?.Ask(title, text, yes, no, answer);
        // The box itself is handed over, not a lookup, so MakeTrades must have made it before; a
        // later box wouldn't reach the feature.
        partyFeature.InviteBox = inviteBox;
        partyFeature.Changed += OnPartyChanged;
        // Changed reports only later changes, so the leader mark is set once by hand.
        OnPartyChanged();
    }

    /// <summary>A feature has gone: whatever the world knew by it is forgotten.</summary>
    void Forget(IWorldFeature feature)
    {
        if (feature == pets)
            pets = null;
        if (feature == partyFeature)
            DropPartyFeature();
        if (feature == pages)
            DropPages();
        if (feature == worldMap)
            worldMap = null;
        if (feature == bot)
            bot = null;
        // The source points into the quest feature and would keep it in use after it has gone.
        if (feature is ZyrQuestFeature)
            services.QuestTextSource = null;
    }

    void DropPartyFeature()
    {
        if (partyFeature == null)
            return;
        // Must run while the field still holds the feature; after it is null there is nothing left
        // to unsubscribe from.
        partyFeature.Changed -= OnPartyChanged;
        partyFeature = null;
    }

    void DropPages()
    {
        if (pages == null)
            return;
        pages.HotkeyChanged -= OnHotkeyChanged;
        pages.ActionIconsChanged -= RefreshBar;
        pages.ExternalAction = null;
        pages = null;
    }

    /// <summary>What the world looks at whoever answers it. The newest watcher comes first, so these see a packet before the features do.</summary>
    void Watch()
    {
        router.Observe(SkillLearnProtocol.LearnSkillResponse, _ => RefreshBar());
        router.Observe(SkillEditProtocol.WithdrawSkillResponse, _ => RefreshBar());
        router.Observe(SkillLearnProtocol.RaiseMasteryResponse, _ => services.MainPopup?.Refresh());
        // Only talks may be missing here. The parts below are called unchecked, so they have to be
        // made before Watch runs.
        talks?.Watch();
        delays.Watch();
        my.Watch(router);
        sides.Watch(router);
        people.Watch(router);
        walk.Watch(router);
    }
}
