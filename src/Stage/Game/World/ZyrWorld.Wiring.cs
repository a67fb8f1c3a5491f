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
        pets?.PetAttackTest = PetAttackPk;
        pets?.MountedChanged = riding => hud?.Joystick?.SetMounted(riding);
        hud?.Combat?.SleepTapped = Feature<ZyrSleepFeature>() is { } sleep ? sleep.Enter : null;
        BindGuild();
        BindStalls();
        BindBagItems();
        BindPages();
        BindMapAndQuests();
        BindParty();
        BindBot();
    }

    void BindBot()
    {
        bot = Feature<ZyrMacroFeature>();
        if (hud?.Combat is not { } panel || bot is not { ButtonsShown: true })
            return;
        panel.MacroToggled = () => bot?.ToggleBot();
        panel.MacroSettingsTapped = () => bot?.ToggleSettings();
    }

    void BindGuild()
    {
        if (Feature<ZyrGuildWarFeature>() is { } war)
            (pk.Wars, war.CloseSimpleBox) = (war.Book, messageBox!.CloseSimple);
        Feature<ZyrGuildFeature>()?.AskBox = (title, text, width, textShift, buttonShift, answer) =>
        {
            const int guildBox = 29;
            messageBox?.AskWideNumbered(guildBox, title, text, width, textShift, buttonShift, answer);
        };
        ZyrGuildFeature.AtWarWith = pk.Wars.IsEnemy;
        ZyrOptimizeCloth.InputsOf = ClothInputs;
        ZyrNameplates.SameGuildAsMine = uid => models.Guild is { Exists: true, Name.Length: > 0 } mine && Find(uid)?.GuildName == mine.Name;
    }

    /// <summary>What decides about a player's outfit in fights of many; null for those of whom nothing is known.</summary>
    OptimizeCloth.Inputs? ClothInputs(ZyrEntity entity)
    {
        if (entity.Kind != SpawnKind.Player || PkPlayer(entity.UniqueId) is not { } record)
            return null;
        var options = ZyrOptions.Current;
        var isMe = entity == player;
        return new(me.PkFlag, isMe ? me.PkFlag : record.Team, FortressWarHere,
            options.Video[options.Profile].Values[OptionSet.OptimizeOutfitSlot], isMe ? models.Guild.Id != 0 : record.GuildName != null, models.Guild.Id,
            pk.Relation(isMe ? models.Guild.Id : record.GuildId), IDefendFortress, models.Fortresses.DefenderCount > 0, Current: 0);
    }

    void BindStalls()
    {
        if (Feature<ZyrStallNetworkFeature>() is { } network)
            (network.ActionRefused, network.MyStallWindow) = (() => ActionRefused(), StallShown);
        Feature<ZyrOfflineStallFeature>()?.Bind(stallWindow);
    }

    bool StallShown() => stallWindow is { IsOpen: true };

    void BindBagItems()
    {
        Feature<ZyrAlchemyFeature>()?.OpenRefused = () => ActionRefused(opening: true);
        ZyrBagItemsFeature.StandingBarricade = zone => worldMap?.IsStandingBarricade(zone) == true;
        ZyrBagItemsFeature.OpenCastBar = static (name, ms, done, cancel) => ZyrDelayInfoFeature.Current?.OpenItemCast(name, ms, done, cancel) == true;
        ZyrBagItemsFeature.CloseCastBar = static () => ZyrDelayInfoFeature.Current?.CloseItemCast();
        if (Feature<ZyrBagItemsFeature>() is not { } items)
            return;
        items.StorageSource = () => storage;
        items.ChangeModel = ChangeEntityModel;
        items.ShowDecal = (point, frame) =>
        {
            decal?.ShowAt(point);
            decal?.SetFrame(frame);
        };
        items.HideDecal = () => decal?.Hide();
        items.DecalPoint = () => decal is { Visible: true } ring ? ring.Point : null;
        items.TitledNote = (title, text) => messageBox?.Notify(title, text, null);
        items.CloseAsksNpc = npc =>
        {
            // Whatever he opened: until he is told, the player can do nothing else.
            if (!npcLock.Held)
                return false;
            Send(NpcProtocol.Close(npc));
            return true;
        };
        items.HotkeyChanged += OnHotkeyChanged;
        if (lastStats != null)
            items.SetStats(lastStats);
    }

    void BindPages()
    {
        pages = Feature<ZyrPagesFeature>();
        if (pages == null)
            return;
        pages.MarkInputsOf = MarkInputsOf;
        pages.ShowBeginner = static (entity, on) => entity.SetBeginnerIcon(on ? Data.NameplateRules.BeginnerIcon : null);
        Feature<ZyrOptionFeature>()?.MyMarkByte = () => pages?.MyMarkByte ?? 0;
        pages.StallWindowOpen = StallShown;
        pages.ExternalAction = OnExternalAction;
        pages.ActionRefused = () => ActionRefused();
        pages.HotkeyChanged += OnHotkeyChanged;
        pages.ActionIconsChanged += RefreshBar;
        if (lastStats != null)
            pages.SetStats(lastStats);
    }

    void BindMapAndQuests()
    {
        worldMap = Feature<ZyrWorldMapFeature>();
        hud?.Minimap?.MapButtonTapped = () => worldMap?.Toggle();
        hud?.Minimap?.FillMarks = marks => worldMap?.FillMarks(marks);
        Feature<ZyrBagItemsFeature>()?.PickMapPoint = (picked, closed) => worldMap?.BeginPointPick(picked, closed) == true;
        Feature<ZyrGameGuideFeature>()?.GoTo = GuideQuestGo;
        if (Feature<ZyrQuestFeature>() is not { } quests)
            return;
        services.QuestTextSource = quests.Text;
        quests.ShowOnMap = (quest, code) => worldMap?.ShowQuest(quest, code);
        quests.GoTo = QuestGo;
        worldMap?.QuestNpcsOf = id => quests.Find(id)?.Npcs;
    }

    void BindParty()
    {
        partyFeature = Feature<ZyrPartyFeature>();
        if (partyFeature == null)
            return;
        partyFeature.SelectMember = OnPartyMemberTapped;
        partyFeature.Whisper = name => hud?.Chat?.WhisperTo(name);
        partyFeature.SystemLine = text => services.SystemLine(text, PartyLine);
        partyFeature.AskQuestion = (title, text, yes, no, answer) => messageBox?.Ask(title, text, yes, no, answer);
        partyFeature.InviteBox = inviteBox;
        partyFeature.Changed += OnPartyChanged;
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
        if (feature is ZyrQuestFeature)
            services.QuestTextSource = null;
    }

    void DropPartyFeature()
    {
        if (partyFeature == null)
            return;
        partyFeature.Changed -= OnPartyChanged;
        partyFeature = null;
    }

    void DropPages()
    {
        if (pages == null)
            return;
        pages.HotkeyChanged -= OnHotkeyChanged;
        pages.ActionIconsChanged -= RefreshBar;
        (pages.ExternalAction, pages.ActionRefused, pages.StallWindowOpen) = (null, null, null);
        pages = null;
    }

    /// <summary>What the world looks at whoever answers it. The newest watcher comes first, so these see a packet before the features do.</summary>
    void Watch()
    {
        router.Observe(SkillLearnProtocol.LearnSkillResponse, _ => RefreshBar());
        router.Observe(SkillEditProtocol.WithdrawSkillResponse, _ => RefreshBar());
        router.Observe(SkillLearnProtocol.RaiseMasteryResponse, _ => services.MainPopup?.Refresh());
        router.Observe(NpcProtocol.CloseResponse, _ => OnTalkClosed());
        router.Observe(FortressBook.Opcode, packet =>
        {
            if (FortressBook.TryReadTaxChange(packet, out var fortress, out var rate))
                services.NpcWindow?.OnFortressTax(fortress, rate);
        });
        router.Observe(CombatProtocol.SelectAnswer, OnTalkAnswered);
        WatchDelays();
        ObservePk();
    }

    void OnTalkClosed()
    {
        var nothingOpen = services.NpcWindow is not { TalkShown: true } and not { CanSell: true } && storageWindow is not { IsOpen: true };
        npcLock.Clear();
        services.NpcWindow?.OnCloseAnswer();
        if (nothingOpen)
            Feature<ZyrBagItemsFeature>()?.OnNpcTalkEnded();
    }

    void OnTalkAnswered(Packet packet)
    {
        const int least = 5;
        if (packet.RemainingRead() < least || packet.ReadUInt8() != 1 || Find(packet.ReadUInt32()) is not { } selected)
            return;
        var hides = data.GetObject(selected.RefObjId) is not { } row || NpcTalk.SelectHidesDialog(row.Type);
        packet.SeekRead(0, SeekOrigin.Begin);
        services.NpcWindow?.OnSelectAnswer(packet, selected, me.WorldId, hides);
    }
}
