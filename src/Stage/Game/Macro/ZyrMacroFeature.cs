using ZyrMobile.Stage.Game.SystemMenu;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>
/// The bot: it strengthens the player, hunts, drinks, picks up and comes back for him. What it does is decided by the rules
/// in Core; here they get to see the world, one after the other.
/// </summary>
/// <param name="pets">The feature of pets, once it is there.</param>
/// <param name="blockedHere">Whether bots are forbidden where the player stands.</param>
public sealed partial class ZyrMacroFeature(Func<ZyrCosFeature?>? pets = null, Func<bool>? blockedHere = null) : WorldFeature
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

    // Counts game time in frames of at most a second. A sum of floats would slow down and stop within some hours.
    double clock;
    float botAt;
    bool enabled, autoPathWaited;
    Step[] steps = [];

    /// <summary>Null outside the world.</summary>
    public static ZyrMacroFeature? Current { get; private set; }

    public bool SkillsOn { get; private set; }
    public bool HuntOn { get; private set; }
    public bool BotRunning => SkillsOn || HuntOn;
    public bool BotOn => BotRunning;
    public BotMode Mode { get; private set; } = BotMode.Buffing;

    /// <summary>The server's switches.</summary>
    public ServerClientConfig? Switches => World.ServerConfig;
    public bool ButtonsShown => enabled
        && (Switches is not { EnableMacroAutoSkills: false, EnableMacroAutoHunt: false } switches || OwnPotion(switches) || switches.EnableMacroAutoParty);

    /// <summary>The bot drinks, and not the auto potion of the quick slots.</summary>
    public bool UsesIzyrPotion => enabled && OwnPotion(Switches);
    public bool SkillsAllowed => Switches?.EnableMacroAutoSkills != false;
    public bool HuntAllowed => Switches?.EnableMacroAutoHunt != false;
    public bool ScrollOn => Switches?.EnableMacroAutoScroll != false;
    public bool AutoPartyAllowed => enabled && Switches?.EnableMacroAutoParty == true;
    public bool AutoPartyOn => AutoPartyAllowed && store.Ready;

    /// <summary>Seconds without a touch until the sleep screen comes; 0 for never.</summary>
    public int SleepSeconds => huntActive.SleepSeconds;

    float Now => (float)clock;
    /// <summary>The player lives; the server may know better than what shows yet.</summary>
    bool Alive => World.Player is { Gone: false, Dead: false, LifeDead: false };
    int MyLevel => World.Me?.Level ?? 0;

    public override void Tick(float deltaTime)
    {
        World.Combat?.SetMacro(ButtonsShown, BotOn);
        // Between two places he has neither buffs nor monsters around him, and the server doesn't want to hear from him.
        if (!enabled || World.IsTeleporting)
            return;
        clock += Math.Clamp(deltaTime, 0, 1);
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
            steps =
            [
                new(TickSettings, "keeping the settings"), new(CheckPotions, "drinking"), new(TickWindow, "the window"), new(StopWhereForbidden, "the rules of the place"),
                new(TickAutoParty, "the party"), new(TickScrolls, "the scrolls"), new(PruneSkills, "looking for lost skills"), new(TickDeath, "after a death"), new(RunBot, "a step"),
            ];
            AttachSettings();
            AttachSkills();
            AttachItems();
            AttachHunt();
            AttachParty();
        }
        TakeResume();
        if (ButtonsShown && World.Combat is { } panel)
            Listen(() => (panel.MacroToggled, panel.MacroSettingsTapped) = (() => ToggleBot(), () => ToggleSettings()), () => (panel.MacroToggled, panel.MacroSettingsTapped) = (null, null));
    }

    protected override void Detached()
    {
        store.FlushAll(send);
        LeaveResume();
        DetachParty();
        DropWindow();
        (SkillsOn, HuntOn, enabled) = (false, false, false);
        if (Current == this)
            Current = null;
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

    void RunBot()
    {
        if (!BotRunning || Now - botAt < BotTick || World is not { Me: not null, Player: { Gone: false } me })
            return;
        botAt = Now;
        // Its next walk would call off that the player leaves.
        if (ZyrSystemFeature.IsLeaving)
        {
            Rest();
            return;
        }
        if (CanFight(me))
            BotStep(me);
        else
            Rest();
        HuntTimers();
    }

    bool CanFight(ZyrEntity me)
    {
        if (!Alive)
            return false;
        if (World.AutoPathBusy)
        {
            autoPathWaited = true;
            return false;
        }
        if (autoPathWaited)
        {
            // Wherever the player went, he wants to hunt there.
            autoPathWaited = false;
            SetCentre();
        }
        // Whom nobody may touch may strike nobody, and would be told so with every step. Some windows hold him back, too.
        return !PickUpItems() && !PkRules.UntouchableRefuses(ZyrBerserkFeature.BodyState(me)) && !World.IsHeld(Holds.Actions);
    }

    /// <summary>Something else comes first, which may have interrupted a cast or a chase. No skill and no monster is to blame for that.</summary>
    void Rest()
    {
        (sentSkill, castSkill) = (0, null);
        (handledCastRefusals, handledPathRefusals, handledMyCasts, handledRefusals) = (NotSeen, NotSeen, NotSeen, NotSeen);
        unlanded.Clear();
        buffWatch.Reset();
        targetWatch.Restart();
    }

    void BotStep(ZyrEntity me)
    {
        CheckRefusedSkill();
        if (Mode != BotMode.Buffing)
            buffWatch.Reset();
        switch (Mode)
        {
            case BotMode.Attacking when HuntOn:
                HuntStep(me);
                break;
            case BotMode.Attacking:
                Mode = BotMode.Buffing;
                break;
            case BotMode.Switching:
                SwitchWeapons();
                break;
            case BotMode.Buffing when !SkillsOn:
                Mode = BotMode.Attacking;
                break;
            case BotMode.Buffing:
                if (!World.ActionBusy)
                    Buff();
                if (Mode == BotMode.Buffing)
                    WatchBuff();
                break;
        }
    }

    void HuntTimers()
    {
        if (reverseAt >= 0 && reverseAt <= Now)
        {
            reverseAt = NotDue;
            UseReverse();
        }
        if (petMoving && Now - petAt >= MacroHunt.PetMoveEvery)
            MovePetItem();
        if (HuntOn && Alive && Mode is not (BotMode.Standby or BotMode.Teleporting) && Now - actionsAt >= MacroHunt.ActionsEvery)
        {
            actionsAt = Now;
            HandleActions();
        }
    }

    readonly record struct Step(Action Do, string Name);
}
