using ZyrMobile.Stage.Game.SystemMenu;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>
/// The bot: it strengthens the player, hunts, drinks, picks up and comes back for him. What it does is decided by the rules
/// in Core. Its parts get to see the world here, one after the other, and each keeps what it needs for itself.
/// </summary>
public sealed partial class ZyrMacroFeature : WorldFeature
{
    public enum BotMode : byte
    {
        Attacking,
        Buffing,
        /// <summary>A weapon is being changed for a skill.</summary>
        Switching,
        /// <summary>Dead and sent to town, or stopped by the player.</summary>
        Standby,
        /// <summary>In town, on the way back.</summary>
        Teleporting,
    }

    /// <summary>Seconds between two steps of the bot, whatever the frame rate.</summary>
    const float BotTick = 0.05f;

    readonly Func<bool>? blockedHere;
    readonly BotContext bot;
    readonly BotLines lines;
    readonly BotBag bag;
    readonly BotPotions potions;
    readonly BotSkillLists lists;
    readonly BotCasts casts;
    readonly BotWeapons weapons;
    readonly BotBuffs buffs;
    readonly BotWalks walks;
    readonly BotTargets targets;
    readonly BotHunting hunting;
    readonly BotLoot loot;
    readonly BotPetLoad petLoad;
    readonly BotReturnToTown returnToTown;
    readonly BotRevival revival;
    readonly BotScrolls scrolls;
    readonly BotParty party;

    /// <summary>All of them: whoever tells them something leaves nobody out.</summary>
    readonly BotPart[] parts;
    readonly Step[] steps;
    float steppedAt;
    bool enabled;

    /// <param name="pets">The feature of pets, once it is there.</param>
    /// <param name="blockedHere">Whether bots are forbidden where the player stands.</param>
    public ZyrMacroFeature(Func<ZyrCosFeature?>? pets = null, Func<bool>? blockedHere = null)
    {
        this.blockedHere = blockedHere;
        send = packet => World.Send(packet);
        bot = new(() => World, pets);
        lines = new(bot);
        bag = new(bot);
        potions = new(bot, bag);
        lists = new(bot, store, Save);
        var sight = new BuffWorld(bot, lists, bag);
        casts = new(bot, lines, lists, sight);
        weapons = new(bot, lines, lists, sight);
        buffs = new(bot, lines, lists, sight, casts, weapons);
        walks = new(bot);
        var wayBack = new BotWayBack(bot, walks);
        targets = new(bot, lines, bag, walks);
        hunting = new(bot, lines, lists, sight, casts, weapons, targets, walks, wayBack);
        loot = new(bot, lines, targets, walks);
        petLoad = new(bot);
        returnToTown = new(bot, lines, bag);
        revival = new(bot, bag);
        scrolls = new(bot, bag);
        party = new(bot, lines, lists, () => AutoPartyOn);
        parts = [lines, bag, potions, lists, sight, casts, weapons, buffs, walks, wayBack, targets, hunting, loot, petLoad, returnToTown, revival, scrolls, party];
        steps =
        [
            new(TickSettings, "keeping the settings"), new(TickPotions, "drinking"), new(TickWindow, "the window"), new(StopWhereForbidden, "the rules of the place"),
            new(party.Tick, "the party"), new(scrolls.Tick, "the scrolls"), new(PruneSkills, "looking for lost skills"),
            new(() => Mode = revival.Tick(Mode), "after a death"), new(RunBot, "a step"),
        ];
    }

    /// <summary>Null outside the world.</summary>
    public static ZyrMacroFeature? Current { get; private set; }

    /// <summary>The party, while its feature is there.</summary>
    public static IMacroPartyLink? PartyLink { get; set; }

    public bool SkillsOn => bot.SkillsOn;
    public bool HuntOn => bot.HuntOn;
    public bool BotRunning => bot.IsRunning;
    public bool BotOn => BotRunning;
    public BotMode Mode { get; private set; } = BotMode.Buffing;

    /// <summary>Death has taken him from the hunt, and he isn't back yet.</summary>
    bool IsAway => Mode is BotMode.Standby or BotMode.Teleporting;

    /// <summary>The server's switches.</summary>
    public ServerClientConfig? Switches => World.ServerConfig;
    public bool ButtonsShown => enabled
        && (Switches is not { EnableMacroAutoSkills: false, EnableMacroAutoHunt: false } switches || OwnPotion(switches) || switches.EnableMacroAutoParty);

    /// <summary>The bot drinks, and not the auto potion of the quick slots.</summary>
    public bool UsesIzyrPotion => enabled && OwnPotion(Switches);
    public bool SkillsAllowed => Switches?.EnableMacroAutoSkills != false;
    public bool HuntAllowed => Switches?.EnableMacroAutoHunt != false;
    public bool ScrollOn => scrolls.IsOn;
    public bool AutoPartyAllowed => enabled && Switches?.EnableMacroAutoParty == true;
    public bool AutoPartyOn => AutoPartyAllowed && store.Ready;

    /// <summary>Seconds without a touch until the sleep screen comes; 0 for never.</summary>
    public int SleepSeconds => bot.Hunt.SleepSeconds;

    public MacroPotionSettings Potion => potions.Settings;
    public MacroScrollSettings Scrolls => scrolls.Scrolls;
    public MacroItemBuffs ItemBuffs => scrolls.ItemBuffs;

    /// <summary>As the player is changing them.</summary>
    public MacroAutoPartySettings AutoParty => party.Settings;
    public MacroAutoPartySettings AutoPartyLive => party.Live;

    /// <summary>A line of the bot among the system messages.</summary>
    public void Line(string text, uint argb) => lines.Say(text, argb);

    public override void Tick(float deltaTime)
    {
        World.Combat?.SetMacro(ButtonsShown, BotOn);
        // Between two places he has neither buffs nor monsters around him, and the server doesn't want to hear from him.
        if (!enabled || World.IsTeleporting)
            return;
        bot.Pass(deltaTime);
        foreach (var (step, name) in steps)
            Run(step, name);
    }

    protected override void Attached()
    {
        enabled = Switches is { AnyMacro: true };
        Log.Info($"[ZyrMobile] macro: {Switches?.ToString() ?? "no 0x1234 from the gateway (no addon)"}");
        Current = this;
        if (enabled)
        {
            party.Reset();
            HearTheWorld();
        }
        TakeResume();
        if (ButtonsShown && World.Combat is { } panel)
            Listen(() => (panel.MacroToggled, panel.MacroSettingsTapped) = (() => ToggleBot(), () => ToggleSettings()), () => (panel.MacroToggled, panel.MacroSettingsTapped) = (null, null));
    }

    protected override void Detached()
    {
        store.FlushAll(send);
        LeaveResume();
        DropWindow();
        (bot.SkillsOn, bot.HuntOn, enabled) = (false, false, false);
        Current = null;
    }

    void HearTheWorld()
    {
        ListenForSettings();
        Observe(SkillLearnProtocol.LearnSkillResponse, lists.OnLearned);
        Observe(CombatProtocol.ActionAnswer, casts.OnActionAnswer);
        Observe(CodeNotification.Opcode, casts.OnCodeNotification);
        Observe(CombatProtocol.Vitals, potions.OnVitals);
        Observe(InventoryProtocol.UseResponse, bag.OnUseAnswered);
        Observe(InventoryProtocol.UseResponse, revival.OnUseAnswered);
        Observe(MacroItemBuffs.Opcode, packet => scrolls.ItemBuffs.Read(packet));
        Observe(SimpleQuestionProtocol.Opcode, revival.OnQuestion);
        Observe(CosProtocol.CommandResponse, petLoad.OnPetCommand);
        Observe(PartyProtocol.MatchDeleteResponse, party.OnEntryDeleted);
        Observe(PartyProtocol.Update, party.OnUpdate);
        Observe(PartyProtocol.MatchJoin, party.OnJoinRequest);
        Listen(() => World.Spawned += party.OnSpawned, () => World.Spawned -= party.OnSpawned);
        Listen(() => World.MoveSent += scrolls.OnWalk, () => World.MoveSent -= scrolls.OnWalk);
        Listen(() => World.AttackedMe += targets.OnAttackedMe, () => World.AttackedMe -= targets.OnAttackedMe);
        Listen(() => World.PartyInvitationAnswer = party.Accepts, () => World.PartyInvitationAnswer = null);
    }

    static bool OwnPotion(ServerClientConfig? switches) => switches is { EnableMacroAutoPotion: true, UseIzyrAutoPotion: true };

    /// <summary>One that fails is logged, and the others go on.</summary>
    static void Run(Action step, string name)
    {
        try
        {
            step();
        }
        catch (Exception failure)
        {
            Log.Error($"[ZyrMobile] macro: {name} failed", failure);
        }
    }

    void TickPotions()
    {
        if (UsesIzyrPotion)
            potions.Tick();
    }

    void PruneSkills()
    {
        // What the player is working on stays as it is.
        if (store.Ready && window is not { Stands: true })
            lists.Prune();
    }

    void RunBot()
    {
        if (!BotRunning || bot.Now - steppedAt < BotTick || World is not { Me: not null, Player: { Gone: false } me })
            return;
        steppedAt = bot.Now;
        if (!IsAway)
            walks.SettleWhereTaken();
        // Its next walk would call off that the player leaves.
        if (ZyrSystemFeature.IsLeaving)
        {
            Rest();
            return;
        }
        var isFree = bot.Alive && !World.IsHeld(Holds.Bot) && !returnToTown.IsReading && !walks.LeftToPlayer();
        // What lies there is picked up before the next fight.
        if (!isFree || loot.Step(mayPick: !IsAway && !weapons.HoldsOther) || !MayFight(me))
            Rest();
        else
            Mode = Next(me);
        DoBetweenFights();
    }

    // Whom nobody may touch may strike nobody, and would be told so with every step. Some windows hold him back, too.
    bool MayFight(ZyrEntity me) => !PkRules.UntouchableRefuses(ZyrBerserkFeature.BodyState(me)) && !World.IsHeld(Holds.Actions);

    BotMode Next(ZyrEntity me)
    {
        casts.CheckRefusals();
        if (Mode != BotMode.Buffing)
            buffs.Rest();
        return Mode switch
        {
            BotMode.Attacking => HuntOn ? hunting.Step(me) : BotMode.Buffing,
            BotMode.Switching => weapons.Step(),
            BotMode.Buffing => SkillsOn ? buffs.Step() : BotMode.Attacking,
            _ => Mode,
        };
    }

    void DoBetweenFights()
    {
        // Whoever talks, trades or stores things isn't carried off.
        if (World.IsHeld(Holds.Bot | Holds.Actions))
            return;
        if (!revival.ReadsScroll(Mode))
            StopBot();
        if (!weapons.HoldsOther)
            petLoad.Tick();
        if (HuntOn && bot.Alive && !IsAway && returnToTown.Tick(weapons.HoldsOther))
            StopBot();
    }

    void Rest()
    {
        foreach (var part in parts)
            part.Rest();
    }

    readonly record struct Step(Action Do, string Name);
}
