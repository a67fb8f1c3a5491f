/*
 * Ties the pages for character, skills and actions to the world for as long as the feature is
 * attached. Attached first learns the tables and the player's data into the shared context, then
 * subscribes to packets, builds the pages and hands its own functions to World. From then on
 * packets change the context's sheet and redraw the pages that are shown, while Tick drives what
 * depends on time. Detached takes down the windows and clears the context and Current.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The pages about the player's character, skills and actions.</summary>
public sealed partial class ZyrPagesFeature : WorldFeature
{
    /// <summary>
    /// Stays the same object over attaching and detaching; the pages all read from it, so it has to
    /// be filled before they are made.
    /// </summary>
    readonly PagesContext context = new();
    CharacterPage? character;
    SkillPage? skills;
    ActionPage? actions;
    PageTooltip? tooltip;
    SkillPracticeBox? box;
    AutoUpBoxes? autoUp;

    /// <summary>A quick place was saved; gets its number.</summary>
    public event Action<int>? HotkeyChanged
    {
        add => context.HotkeyChanged += value;
        remove => context.HotkeyChanged -= value;
    }

    /// <summary>Null outside of the world.</summary>
    public static ZyrPagesFeature? Current { get; private set; }

    /// <summary>What levels cost.</summary>
    public LevelRows Levels => context.Levels;

    public override void Tick(float deltaTime)
    {
        tooltip?.Tick();
        TickActions();
        skills?.Tick();
        TickPvp();
        // Looks at everybody in sight on each tick, after TickPvp, so it sees the fight state of
        // this tick.
        SweepMarks();
        autoUp?.Tick();
    }

    public void SetStats(CharacterStats stats)
    {
        context.Sheet.ApplyStats(stats);
        RefreshShown();
    }

    protected override void Attached()
    {
        Current = this;
        // Comes before the packets and pages, which rely on the context's world, tables and sheet.
        Learn();
        // Has to exist before MakePages, which gives it the pages without checking for null.
        autoUp = new(context) { StallWindowOpen = () => World.StallWindow is { IsOpen: true } };
        HandleLearning();
        Observe(CombatProtocol.Stats, packet => SetStats(CombatProtocol.ReadStats(packet)));
        Observe(CombatProtocol.Vitals, packet =>
        {
            // The vitals are applied with the player's own id, so without a character they are
            // dropped.
            if (World.Me is not { } me)
                return;
            context.Sheet.ApplyVitals(CombatProtocol.ReadVitals(packet), me.UniqueId);
            Refresh(character);
        });
        Observe(ExpProtocol.Update, _ => RefreshShown());
        Observe(StateProtocol.Points, _ => RefreshShown());
        foreach (var opcode in (ushort[])[AcademyProtocol.Info, AcademyProtocol.Update, AcademyKeeperProtocol.EstablishResponse])
            Observe(opcode, _ => Refresh(character));
        Listen(() => World.Teleported += Arrived, () => World.Teleported -= Arrived);
        HandleFortresses();
        HandleActions();
        HandleMarks();
        HandleStall();
        MakePages();
        HandlePvp();
        // A handler that was set before attaching is kept; the world's, or the default, only fills
        // a gap.
        MarkInputsOf ??= World.MarkInputsOf;
        ShowBeginner ??= static (entity, on) => entity.SetBeginnerIcon(on ? NameplateRules.BeginnerIcon : null);
        ExternalAction ??= World.ExternalAction;
        HotkeyChanged += World.RaiseHotkeyChanged;
        ActionIconsChanged += World.RaiseActionIconsChanged;
        Listen(() => (World.ActionIcon, World.ActionSweep) = (ActionIcon, ActionSweep), () => (World.ActionIcon, World.ActionSweep) = (null, null));
        Listen(() => World.ActionPage = PerformAction, () => World.ActionPage = null);
        Listen(() => World.ModeChanging = () => ModeChanging, () => World.ModeChanging = null);
        // False claims nothing about a war: ToggleFreePvp checks FortressWarHere itself.
        Keep(World.OnAction(ActionProtocol.FreePvp, () => ToggleFreePvp(fortressWarHere: false)));
    }

    protected override void Detached()
    {
        tooltip?.Destroy();
        box?.Dispose();
        DropPvp();
        Fortresses.ClearCharacter();
        World.Models.FortressWorlds = new();
        context.ClearHandlers();
        (context.World, ActionIconsChanged, ShowBeginner, autoUp, tooltip, box) = (null, null, null, null, null, null);
        // Static callers such as RebirthBoxFirstButton do nothing from here on.
        Current = null;
    }

    /// <summary>What the pages ask for, as far as it is known when the player arrives.</summary>
    void Learn()
    {
        (context.World, context.Scale) = (World, World.HudScale);
        // Needs context.World set above; runs once here because the player may have arrived before
        // the listener was added.
        Arrived();
        context.Tree = World.SkillTree = World.Data?.SkillTree;
        // Without a character or game data the player doesn't count as European.
        context.European = World.Me is { } me && World.Data?.GetObject(me.RefObjId)?.Country == 1;
        context.Levels = Load("leveldata", context.Levels, LevelRows.Load);
        context.Actions = Load("actionwnddata", context.Actions, ActionTable.Load);
        World.Models.FortressWorlds = Load("gameworlddata", FortressWorlds, FortressWorlds.Load);
    }

    /// <summary>
    /// Copies health and mana into the sheet before the redraw. Without a character the sheet keeps
    /// its values.
    /// </summary>
    void Arrived()
    {
        if (World.Me is { } me)
            (context.Sheet.Hp, context.Sheet.Mp) = (me.Hp, me.Mp);
        RefreshShown();
    }

    /// <summary>
    /// Returns the given value when there are no client files or the table can't be read, so one
    /// bad table costs a warning and not the whole attach.
    /// </summary>
    static T Load<T>(string table, T without, Func<IO.GameFileSystem, T> load)
    {
        try
        {
            return ClientFiles.Files is { } files ? load(files) : without;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] pages: {table}: {failure.Message}");
            return without;
        }
    }

    void MakePages()
    {
        // Without a popup or windows there are no pages; the rest of the feature copes with null
        // ones.
        if (World.MainPopup is not { } popup || World.Windows() is not { } windows)
            return;
        tooltip = new(windows.Root, windows.Scale);
        box = new(context, windows);
        character = new(context, windows);
        skills = new(context, windows, tooltip, box);
        actions = MakeActions(windows);
        autoUp!.SetPages(character, skills);
        Add(popup, character, character.Destroy);
        Add(popup, skills, skills.Destroy);
        Add(popup, actions, actions.Destroy);
    }

    /// <summary>
    /// The second action undoes the first: the popup forgets the page before it is destroyed, so it
    /// can't show a dead one.
    /// </summary>
    void Add(ZyrMainPopup popup, IMainPopupPage page, Action destroy) => Listen(() => popup.RegisterPage(page), () =>
    {
        popup.UnregisterPage(page.PageId);
        destroy();
    });

    /// <summary>Shows what has changed about the character.</summary>
    public void RefreshShown()
    {
        Refresh(character);
        Refresh(skills);
    }

    /// <summary>
    /// A hidden page is not redrawn, and null is a page that was never made.
    /// </summary>
    static void Refresh(CharacterPage? page)
    {
        if (page is { IsShown: true })
            Handlers.Run(page.Refresh, "to refresh the character's page");
    }

    static void Refresh(SkillPage? page)
    {
        if (page is { IsShown: true })
            Handlers.Run(page.Refresh, "to refresh the skills' page");
    }
}
