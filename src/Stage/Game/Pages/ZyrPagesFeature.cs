using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The pages about the player's character, skills and actions.</summary>
public sealed partial class ZyrPagesFeature : WorldFeature
{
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

    /// <summary>Pictures or cool-downs of actions changed.</summary>
    public event Action? ActionIconsChanged;

    /// <summary>Null outside of the world.</summary>
    public static ZyrPagesFeature? Current { get; private set; }

    public Func<bool>? StallWindowOpen { get; set; }

    /// <summary>Actions that the pages leave to the world; false for those that it doesn't know.</summary>
    public Func<uint, bool>? ExternalAction { get; set; }
    public Func<bool>? ActionRefused { get; set; }

    /// <summary>The war for the fortress here is running.</summary>
    public bool FortressWarHere => false;

    public override void Tick(float deltaTime)
    {
        tooltip?.Tick();
        actions?.Tick();
        skills?.Tick();
        autoUp?.Tick(deltaTime);
    }

    public void SetStats(CharacterStats stats)
    {
        context.Sheet.ApplyStats(stats);
        RefreshShown();
    }

    /// <summary>Does what an action of the page does; the world gets what the pages leave to it.</summary>
    public void PerformAction(uint id)
    {
        if (actions != null)
            actions.Perform(id);
        else
            ExternalAction?.Invoke(id);
    }

    /// <summary>Null for an action that has no picture.</summary>
    public Texture? ActionIcon(uint id) => null;

    /// <summary>Part of its cool-down that is left.</summary>
    public float ActionSweep(uint id) => 0;

    protected override void Attached()
    {
        Current = this;
        Learn();
        autoUp = new(context) { StallWindowOpen = () => StallWindowOpen?.Invoke() == true };
        HandleLearning();
        Observe(CombatProtocol.Stats, packet => SetStats(CombatProtocol.ReadStats(packet)));
        Observe(CombatProtocol.Vitals, packet =>
        {
            if (World.Me is not { } me)
                return;
            context.Sheet.ApplyVitals(CombatProtocol.ReadVitals(packet), me.UniqueId);
            Refresh(character);
        });
        Observe(ExpProtocol.Update, _ => RefreshShown());
        Observe(StateProtocol.Points, _ => RefreshShown());
        Listen(() => World.Teleported += RefreshShown, () => World.Teleported -= RefreshShown);
        MakePages();
    }

    protected override void Detached()
    {
        autoUp?.Reset();
        tooltip?.Destroy();
        box?.Dispose();
        context.ClearHandlers();
        (context.World, ActionIconsChanged, autoUp, tooltip, box) = (null, null, null, null, null);
        if (Current == this)
            Current = null;
    }

    /// <summary>Everything that the pages ask for, as far as it is known when the player arrives.</summary>
    void Learn()
    {
        (context.World, context.Me, context.Scale) = (World, World.Me, World.HudScale > 0 ? World.HudScale : 1);
        context.Tree = World.SkillTree = World.Data?.SkillTree;
        if (World.Me is not { } me)
            return;
        (context.Sheet.Hp, context.Sheet.Mp) = (me.Hp, me.Mp);
        context.European = World.Data?.GetObject(me.RefObjId)?.Country == 1;
    }

    void MakePages()
    {
        if (World.MainPopup is not { } popup || World.Windows() is not { } windows)
            return;
        tooltip = new(windows.Root, windows.Scale);
        box = new(context, windows);
        character = new(context, windows);
        skills = new(context, windows, tooltip, box);
        actions = new(context, windows) { ExternalAction = id => ExternalAction?.Invoke(id) == true };
        autoUp!.SetPages(character, skills);
        Add(popup, character, character.Destroy);
        Add(popup, skills, skills.Destroy);
        Add(popup, actions, actions.Destroy);
    }

    void Add(ZyrMainPopup popup, IMainPopupPage page, Action destroy) => Listen(() => popup.RegisterPage(page), () =>
    {
        popup.UnregisterPage(page.PageId);
        destroy();
    });

    void RefreshShown()
    {
        Refresh(character);
        Refresh(skills);
    }

    static void Refresh(CharacterPage? page)
    {
        if (page is { IsShown: true })
            KitEvents.Run(page.Refresh, "to refresh the character's page");
    }

    static void Refresh(SkillPage? page)
    {
        if (page is { IsShown: true })
            KitEvents.Run(page.Refresh, "to refresh the skills' page");
    }
}
