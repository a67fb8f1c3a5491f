/*
 * Puts the screen to sleep when the bot runs and nobody touches anything for long enough, or at
 * once through Enter. While awake, Tick feeds the idle timer, which leads to the warning and then
 * to Enter. Enter starts the tally, lets Save note and change how the program runs, and shows the
 * SleepScreen; from then on Tick refreshes it about once a second. Wake goes the other way through
 * Restore and is also the way out after an error. The field before tells whether there is anything
 * to restore.
 */
using System.Globalization;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage.Game.Macro;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Saves power while the bot hunts and nobody looks: the world is no longer drawn nor heard, and a dark screen tells what the
/// bot gains. Everything comes back when the player does.
/// </summary>
public sealed class ZyrSleepFeature(Func<ZyrMacroFeature?> bot) : WorldFeature
{
    /// <summary>Frames a second while the screen sleeps, of which every third is drawn.</summary>
    const int SleepFrameRate = 30, DrawEvery = 3;
    const double RefreshEvery = 1;

    readonly SleepIdleTimer timer = new();
    readonly SleepSession tally = new();
    readonly SleepView view = new();
    /// <summary>
    /// Just the cameras that Save switched off, so that Restore wakes no others.
    /// </summary>
    readonly List<Camera> offCameras = [];
    SleepScreen? screen;
    /// <summary>
    /// The first tells whether the banner was asked for, the second whether pictures come at the
    /// waking rate because a hand is on the screen.
    /// </summary>
    bool warning, drawsAll;

    /// <summary>How the program ran when the screen fell asleep; null while it is awake.</summary>
    (int FrameRate, int DrawEvery, bool IsSilent)? before;
    /// <summary>
    /// Without potions at the start, having none later is no reason for an alert.
    /// </summary>
    int hpPotionsAtStart, mpPotionsAtStart;
    double asleepSince, refreshAt;

    public bool Asleep { get; private set; }

    public override void Tick(float deltaTime)
    {
        try
        {
            if (Asleep)
                StepAsleep();
            else
                StepAwake(deltaTime);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] sleep mode", failure);
            // An error in either state ends in waking, so the player isn't left before a black
            // screen.
            Wake();
        }
    }

    /// <summary>Sleeps now, whether the bot runs or not.</summary>
    public void Enter()
    {
        // Needs a character to count for and an interface to cover; without them nothing changes.
        if (Asleep || World.Me is not { } me || Screen() is not { } screen)
            return;
        // Set before anything that can throw, so that Wake in the catch below finds the state it
        // has to undo.
        Asleep = World.ScreenAsleep = true;
        (asleepSince, refreshAt) = (Clock.Real, Clock.Real + RefreshEvery);
        try
        {
            timer.Reset();
            HideWarning();
            // What is half typed waits.
            UiInput.Select(null);
            // The tally has to know the starting values before Refresh makes its first comparison.
            tally.Start(ExpPosition(me), me.SkillPoints, World.Inventory?.Gold ?? 0);
            (hpPotionsAtStart, mpPotionsAtStart) = CountPotions();
            Save(screen);
            screen.ShowSleep(true);
            Refresh(me);
            Log.Info("[ZyrMobile] sleep mode: on");
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] sleep mode", failure);
            Wake();
        }
    }

    /// <summary>
    /// May also be called while awake: Restore then finds nothing saved, and no line is logged.
    /// </summary>
    public void Wake()
    {
        timer.Reset();
        HideWarning();
        Restore();
        screen?.ShowSleep(false);
        if (Asleep)
            Log.Info("[ZyrMobile] sleep mode: off after " + SleepRules.Elapsed(Clock.Real - asleepSince));
        Asleep = World.ScreenAsleep = false;
    }

    protected override void Attached()
    {
        if (World.Combat is { } panel)
            Listen(() => panel.SleepTapped = Enter, () => panel.SleepTapped = null);
        Listen(() => World.ExpGained += OnExpGained, () => World.ExpGained -= OnExpGained);
        Listen(() => World.ItemPickedUp += OnPickedUp, () => World.ItemPickedUp -= OnPickedUp);
    }

    protected override void Detached()
    {
        // Comes before Destroy, since Restore still switches the screen's camera.
        Wake();
        screen?.Destroy();
        screen = null;
    }

    static bool Touched() => Input.Events.Length > 0 || Holding();
    static bool Holding() => !Input.Touches.IsEmpty || Input.ButtonHeld(Input.LeftButton) || Input.ButtonHeld(Input.RightButton);

    void StepAwake(float deltaTime)
    {
        var seconds = bot()?.SleepSeconds ?? 0;
        // Each of these alone keeps the screen awake: no running bot, a touch or other input, no
        // character, a playing scene, or an open NPC window.
        var stays = bot() is not { BotRunning: true } || Touched() || World.Me == null || World.ScriptMode || World.NpcWindow is { IsOpen: true };
        switch (timer.Update(deltaTime, stays, seconds))
        {
            case SleepTimerState.Warning:
                // Set on every tick of the warning; HideWarning goes by it.
                warning = true;
                Screen()?.ShowWarning(timer.SecondsLeft(seconds), seconds);
                break;
            case SleepTimerState.Sleep:
                Enter();
                break;
            default:
                HideWarning();
                break;
        }
    }

    /// <summary>
    /// Changes the drawing rate only when a hand comes or goes. At 30 frames a second every third
    /// one makes 10 pictures; under a hand the waking rate returns. If that was already sparser,
    /// say every fifth, it stays.
    /// </summary>
    void StepAsleep()
    {
        // The slide follows the hand.
        if (drawsAll != Holding() && before is { } awake)
            EngineHost.Current.DrawEvery = (drawsAll = !drawsAll) ? awake.DrawEvery : Math.Max(awake.DrawEvery, DrawEvery);
        // Without a character the time isn't moved on, so the refresh comes as soon as there is
        // one again.
        if (Clock.Real < refreshAt || World.Me is not { } me)
            return;
        refreshAt = Clock.Real + RefreshEvery;
        Refresh(me);
    }

    void HideWarning()
    {
        if (warning)
            screen?.HideWarning();
        warning = false;
    }

    SleepScreen? Screen()
    {
        if (screen != null || World.HudRoot is not { } canvas)
            return screen;
        // Climbs to the topmost rectangle, so that the sheet covers more than the part that holds
        // the HUD.
        while (canvas.ParentRect is { } above)
            canvas = above;
        return screen = new(canvas, Wake);
    }

    /// <summary>
    /// Notes the old settings before it changes the first one, so even if a later step throws,
    /// Restore can bring them back.
    /// </summary>
    void Save(SleepScreen screen)
    {
        var host = EngineHost.Current;
        (before, drawsAll) = ((host.TargetFrameRate, host.DrawEvery, Sounds.IsSilent), false);
        Scene.Current.Collect(offCameras);
        // Those that were off stay off, and pictures in windows are nobody's business.
        offCameras.RemoveAll(camera => !camera.Runs || camera.Target != null || camera == screen.Camera);
        foreach (var camera in offCameras)
            camera.IsEnabled = false;
        screen.Camera.IsEnabled = true;
        // Without a display, whoever runs the program sets its pace.
        if (!host.Window.IsHeadless)
            host.TargetFrameRate = SleepFrameRate;
        // The larger number draws less often, so a program that already drew more rarely isn't
        // sped up.
        host.DrawEvery = Math.Max(host.DrawEvery, DrawEvery);
        // What would begin to sound in the night doesn't wait for the morning.
        Sounds.IsSilent = true;
    }

    void Restore()
    {
        if (before is not { } awake)
            return;
        // Cleared first, so a second call does nothing.
        before = null;
        screen?.Camera.IsEnabled = false;
        // Cameras destroyed in the meantime are passed over.
        foreach (var camera in offCameras)
            if (camera.Lives())
                camera.IsEnabled = true;
        offCameras.Clear();
        (EngineHost.Current.TargetFrameRate, EngineHost.Current.DrawEvery, Sounds.IsSilent) = awake;
    }

    void Refresh(MyCharacter me)
    {
        var slept = Clock.Real - asleepSince;
        // The present totals go in before any gain is read below.
        tally.Observe(ExpPosition(me), me.SkillPoints, World.Inventory?.Gold ?? 0);
        view.Clock = DateTime.Now.ToString("HH:mm", CultureInfo.InvariantCulture);
        view.Sub = (Device.Battery is { Level: var charge } ? $"Battery {MathF.Round(charge * 100)}%   |   " : "") + "Sleep " + SleepRules.Elapsed(slept);
        (view.Name, view.Level) = (me.Name ?? "", $"Lv {me.Level}");
        view.Running = bot() is { BotRunning: true };
        view.Status = !view.Running ? "Macro stopped" : bot()!.HuntOn ? "Auto-Hunt running" : "Auto-Skills running";
        World.MyVitals(out var hp, out var hpMax, out var mp, out var mpMax);
        (view.Hp, view.HpMax, view.Mp, view.MpMax) = (hp, hpMax, mp, mpMax);
        // Without level data the bar stays empty.
        view.ExpBar = (float)(World.Data?.Levels.Fraction(me.Level, Exp(me)) ?? 0);
        // A fraction of 0.4567 is shown as 45.67 %, followed in brackets by what was gained during
        // this sleep.
        view.ExpText = string.Create(CultureInfo.InvariantCulture, $"{view.ExpBar * 100:0.00} %  ({SleepRules.Percent(tally.ExpGained)})");

        var (hpPotions, mpPotions) = CountPotions();
        // The order is that of SleepScreen.StatNames. More values than names would make CopyTo
        // throw.
        ReadOnlySpan<string> values = [SleepRules.Percent(tally.ExpGained), SleepRules.Signed(tally.SpGained), SleepRules.Signed(tally.GoldGained),
            SleepRules.Grouped(tally.Kills), SleepRules.Grouped(tally.Pickups), $"{SleepRules.Grouped(hpPotions)} / {SleepRules.Grouped(mpPotions)}"];
        values.CopyTo(view.Values);
        view.Recent = tally.Recent;
        view.Alerts.Clear();
        Alert(World.Player is { Dead: true }, "Your character died");
        Alert(hpPotions == 0 && hpPotionsAtStart > 0, "No HP potions left");
        Alert(mpPotions == 0 && mpPotionsAtStart > 0, "No MP potions left");
        // Matches only a bag that exists and has no free slot; a missing inventory raises no
        // alert.
        Alert(World.Inventory is { FirstFreeBagSlot: null }, "Inventory full");
        SleepRules.Shift(slept, out var x, out var y);
        (view.ShiftX, view.ShiftY) = (x, y);
        screen?.Show(view);

        void Alert(bool on, string text)
        {
            if (on)
                view.Alerts.Add(text);
        }
    }

    /// <summary>
    /// Capped before the cast, so a huge value can't turn negative.
    /// </summary>
    static long Exp(MyCharacter me) => (long)Math.Min(me.Exp, long.MaxValue);

    double ExpPosition(MyCharacter me) => SleepRules.ExpPosition(me.Level, Exp(me), World.Data?.Levels.ExpToNext(me.Level) ?? 0);

    (int Hp, int Mp) CountPotions()
    {
        // Counts potions and not slots: stacks of 50 and 30 make 80. Slots without an item don't
        // match and add nothing.
        var (hp, mp) = (0, 0);
        if (World.Inventory is { } bag)
            foreach (var slot in bag.BagSlots)
                if (bag.Get(slot) is { Ref.Type: var type, Stack: var count })
                {
                    hp += MacroHunt.IsHpPotion(type) ? count : 0;
                    mp += MacroHunt.IsMpPotion(type) ? count : 0;
                }
        return (hp, mp);
    }

    void OnExpGained(uint source, long exp)
    {
        // What is gained while awake isn't part of the tally.
        if (Asleep)
            tally.ExpFrom(source, exp);
    }

    void OnPickedUp(ZyrItem item, int count)
    {
        // An item without its data row has no name to show and is left out.
        if (Asleep && item.Ref is { } row)
            tally.Picked(World.Data?.DisplayName(row), count, row.Item?.Sealed == true);
    }
}
