using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows what the player has learned, so that he can give levels of it back.</summary>
public sealed class SkillWithdrawalWindow : FramedBox
{
    readonly PagesContext pages;
    readonly WithdrawGoldRows gold;
    SkillPage? page;
    PageTooltip? tooltip;
    SkillRemovalBoxWindow? box;
    bool isNpc, boxIsNpcs;

    public SkillWithdrawalWindow(WindowContext context, WorldServices world) : base(context, "Skill edit", 388, 435)
    {
        pages = new() { World = world, Scale = context.Scale, Levels = LevelRows.Parse(Read(LevelRows.Path)) };
        gold = WithdrawGoldRows.Parse(RefObjectTable.TextLines(Read(WithdrawGoldRows.Path)));
        pages.HotkeyChanged += slot => HotkeyChanged?.Invoke(slot);
    }

    /// <summary>A quick place was saved; gets its number.</summary>
    public event Action<int>? HotkeyChanged;

    /// <summary>Asks the server to end a talk; true when the window closes with its answer.</summary>
    public Func<bool>? CloseAsksNpc { get; set; }

    /// <summary>What pays for a level.</summary>
    public RefObject? Potion { get; private set; }

    protected override string Frame => @"interface\frame\mframe_wnd_";
    protected override string Title => Context.Say("UIIT_STT_CIRCULATION_SYSTEM", "Cyclical Growth System");
    protected override bool HasClose => true;
    protected override IReadOnlyList<string> Sections => [];
    protected override long Revision => ((long)(pages.World?.Inventory?.Changes ?? 0) << 32) + (pages.Me?.SkillPoints ?? 0);

    /// <param name="mode">Of <see cref="SkillWithdrawal"/>: by a potion or by an NPC.</param>
    public bool Open(RefObject? potion, byte mode)
    {
        if (IsOpen || potion == null)
            return false;
        (Potion, isNpc) = (potion, mode == SkillWithdrawal.NpcType);
        pages.Tree = pages.World?.SkillTree ?? Context.Data?.SkillTree;
        pages.European = pages.Me is { } me && Context.Data?.GetObject(me.RefObjId)?.Country == 1;
        Open();
        return IsOpen;
    }

    /// <summary>What the player has for skills that ask for strength or intellect.</summary>
    public void SetStats(CharacterStats? stats) => pages.Sheet.ApplyStats(stats);

    /// <summary>Once a frame.</summary>
    public void Tick() => tooltip?.Tick();

    /// <summary>The talk is over, and with it what the NPC does.</summary>
    public void OnNpcTalkEnded()
    {
        if (isNpc)
            Close();
    }

    /// <summary>The quick places follow a skill whose levels were given back.</summary>
    public void ApplyQuickSlots(uint answerId)
    {
        if (pages.Me is { } me && (pages.Tree ?? Context.Data?.SkillTree) is { } tree)
            foreach (var change in SkillWithdrawal.QuickSlotsAfter(me.Hotkeys, tree, answerId))
                pages.PutOnBar(change.Slot, change.Kind, change.Data);
    }

    public override void CloseByPlayer()
    {
        if (!isNpc || !Handlers.Ask(CloseAsksNpc, false, "to end a talk"))
            Close();
    }

    public override void Dispose()
    {
        box?.Dispose();
        page?.Destroy();
        tooltip?.Destroy();
        (box, page, tooltip) = (null, null, null);
        pages.ClearHandlers();
        HotkeyChanged = null;
        base.Dispose();
    }

    protected override void Built(PcWindow window)
    {
        page = new(pages, Context, tooltip ??= new(Context.Root, Context.Scale), null, new(
            (skill, limit) => Box().OpenSkill(Potion!, skill, limit), (mastery, level, limit) => Box().OpenMastery(Potion!, mastery, level, limit)));
        page.Build(window.Root, Context.Scale);
    }

    protected override void Redraw(PcWindow window)
    {
        page?.Refresh();
        if (Potion is not { } potion)
            return;
        var most = isNpc ? $" / {potion.Item?.MaxStack ?? 0}" : "";
        page?.SetPotion(potion, $"{SkillWithdrawal.PotionCount(pages.World?.Inventory, potion.Id)}{most} {pages.Text("UIIT_STT_UNIT", "Unit")}");
    }

    protected override void Closed()
    {
        tooltip?.Close();
        box?.Close();
    }

    /// <summary>The one with rows for gold is taller.</summary>
    SkillRemovalBoxWindow Box()
    {
        if (box != null && boxIsNpcs != isNpc)
        {
            box.Dispose();
            box = null;
        }
        boxIsNpcs = isNpc;
        return box ??= new(Context, pages, gold, isNpc);
    }

    static byte[]? Read(string path)
    {
        try
        {
            return ClientFiles.Files.Read("Media", path);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] skill edit: {path}: {failure.Message}");
            return null;
        }
    }
}
