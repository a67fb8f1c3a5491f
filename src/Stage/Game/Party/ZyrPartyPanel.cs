using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;
using static ZyrMobile.Data.OptionSet;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The small board of the other party members below the player's own panel. Folded, it shows two of them; unfolded, it is a
/// window with all. While its lock is open, members can be put in another order.
/// </summary>
public sealed partial class ZyrPartyPanel
{
    public const int MaxSlots = Party.MaxOthers;
    public const string PressSound = InterfaceSounds.MemberPressed, DropSound = InterfaceSounds.MemberMoved;

    const string LayoutFile = "ifquickpartywnd.txt", LockControl = "GDR_QPB_LOOK", BoardControl = "GDR_QUICKPARTYBOARD";
    const int Width = 135, Height = 511;

    static readonly float[] usualPlace = [4, 137];

    readonly PartyContext context;
    readonly Action<PartyMember> tapped;
    readonly HudKit kit;
    readonly UiRect hud;
    readonly Vector2 at;
    readonly PcWindow board;
    readonly List<PartyPanelMember> slots = [];
    readonly List<PartyMember> shown = new(MaxSlots);
    readonly UiRect lockRect;
    readonly UiRect[] warMarks;

    // Players in sight by name, so that nobody looks through everybody for a member.
    readonly Dictionary<string, ZyrEntity> players = new(StringComparer.Ordinal);
    // By the ids under which they came: much comes and goes that is no player.
    readonly Dictionary<uint, string> names = [];
    bool unlocked;
    PartyPanelMember? dragged;

    public ZyrPartyPanel(PartyContext context, Action<PartyMember> tapped)
    {
        (this.context, this.tapped) = (context, tapped);
        var windows = context.Windows;
        (hud, kit) = (windows.Root, new(windows.Scale, windows.Layouts));
        warMarks = [.. context.World.MyPanel?.WarMarks ?? []];
        kit.UseTexts(context.Resolve);
        var place = kit.Ginterface(BoardControl)?.Rect is { Length: >= 2 } found ? [found[0], found[1]] : usualPlace;
        at = new(place[0], place[1]);
        Root = kit.Window(hud, "QuickParty", new(0, 1), new(0, 1), at.X, at.Y, Width, Height, blocksTouches: false);
        var faces = Root.Owner.Add<QuickPartyFaces>(faces => faces.Data = windows.Data);

        board = PcLayoutBuilder.Build(Root, windows.Layouts, LayoutFile, "Create", windows.Text, windows.Scale, ground: false);
        board.MoveTo(0, 0);
        for (var id = 1; id <= MaxSlots; id++)
        {
            if (board.ById.TryGetValue(id, out var control))
                AddSlot(new(control, context, kit, faces));
        }
        lockRect = board.Find(LockControl) ?? ZyrUi.Rect(board.Root, LockControl);
        HudKit.MakeButton(lockRect, QuickPartyRules.LockPicture(unlocked), () => SetLock(!unlocked));
        ControlTip.On(lockRect, () => QuickPartyRules.LockTip(unlocked, context.Text), kit.Scale, blockClick: true);
        lockRect.Owner.ActiveSelf = false;
        MakeFolds();
        ScreenSpace.Of(hud).Claim(ScreenPlace.Party, Root, FoldedSize);
        PcResizeWatch.On(hud).Resized += Layout;
        ZyrOptions.Changed += Fill;
        context.World.Spawned += OnSpawned;
        context.World.Despawned += OnDespawned;
        context.World.Teleported += Rescan;
        Rescan();
        Fill();
    }

    /// <summary>Members changed places.</summary>
    public event Action? Reordered;

    public UiRect Root { get; }

    static bool ShowsBuffs => ZyrOptions.Get(GameIndex.QuickPartyBuff);

    /// <summary>The member at a place; null for none.</summary>
    public PartyMember? MemberAt(int index) => (uint)index < (uint)slots.Count ? slots[index].Member : null;

    /// <summary>Shows the party as it is now.</summary>
    public void Refresh() => Fill();

    /// <summary>Keeps members in their places until the player opens the lock again.</summary>
    public void Lock() => SetLock(false);

    public void Tick()
    {
        if (!Root.Owner.ActiveSelf)
            return;
        var (now, buffs) = (Clock.Real, ShowsBuffs);
        bool hp = ZyrOptions.Get(GameIndex.HpWarning), mp = ZyrOptions.Get(GameIndex.MpWarning);
        foreach (var slot in slots)
            slot.Tick(now, buffs, hp, mp);
        UpdateSelection();
        FollowNeighbours(now);
    }

    public void Destroy()
    {
        PcResizeWatch.On(hud).Resized -= Layout;
        ZyrOptions.Changed -= Fill;
        context.World.Spawned -= OnSpawned;
        context.World.Despawned -= OnDespawned;
        context.World.Teleported -= Rescan;
        if (ControlTip.Control is { } explained && explained.Owner.IsBelow(board.Root.Owner))
            ControlTip.Hide();
        frame?.Root.Owner.Destroy();
        outside?.Owner.Destroy();
        Root.Owner.Destroy();
        Reordered = null;
    }

    void Fill()
    {
        shown.Clear();
        foreach (var member in context.Party.Members)
        {
            if (shown.Count < slots.Count && !context.IsMe(member))
                shown.Add(member);
        }
        Root.Owner.KeepActive(context.InParty);
        for (var i = 0; i < slots.Count; i++)
        {
            slots[i].Show(i < shown.Count ? shown[i] : null, ShowsBuffs);
            slots[i].Entity = slots[i].Member is { } member ? players.GetValueOrDefault(member.Name) : null;
        }
        var hasLock = QuickPartyRules.LockShown(context.Party.Members.Count);
        lockRect.Owner.ActiveSelf = hasLock;
        if (unlocked && !hasLock)
            SetLock(false);
        // Nobody ends a drag of somebody who has gone.
        if (dragged is { Member: null })
            dragged = null;
        Layout();
        UpdateSelection();
    }

    void Rescan()
    {
        players.Clear();
        names.Clear();
        foreach (var entity in context.World.Entities)
            OnSpawned(entity);
    }

    void OnSpawned(ZyrEntity entity)
    {
        if (entity is not { Kind: SpawnKind.Player, IsMe: false, Name: { Length: > 0 } name })
            return;
        players[name] = entity;
        names[entity.UniqueId] = name;
        foreach (var slot in slots)
        {
            if (slot.Member?.Name == name)
                slot.Entity = entity;
        }
    }

    void OnDespawned(uint uid)
    {
        if (names.Remove(uid, out var name) && players.GetValueOrDefault(name)?.UniqueId == uid)
            players.Remove(name);
        foreach (var slot in slots)
        {
            if (slot.Entity?.UniqueId == uid)
                slot.Entity = null;
        }
    }

    void UpdateSelection()
    {
        var target = context.World.Target;
        foreach (var slot in slots)
            slot.Select(target);
    }

    void SetLock(bool open)
    {
        unlocked = open;
        HudKit.MakeButton(lockRect, QuickPartyRules.LockPicture(open), null);
        ControlTip.Refresh(lockRect, QuickPartyRules.LockTip(open, context.Text));
        if (open || dragged == null)
            return;
        dragged = null;
        Layout();
    }

    void Drag(PartyPanelMember slot, Vector2 point)
    {
        if (!unlocked || slot.Member == null || (dragged ??= slot) != slot || slot.Root.ParentRect is not { } parent)
            return;
        slot.Root.Owner.Index = int.MaxValue;
        var middle = parent.ToLocal(point) - new Vector2(parent.Area.Left, parent.Area.Top);
        slot.Root.AnchoredPosition = HudKit.Snap(middle + new Vector2(-slot.Root.Size.X, slot.Root.Size.Y) * slot.Root.LocalScale.X / 2);
    }

    void Drop(PartyPanelMember slot, Vector2 point)
    {
        if (dragged != slot)
            return;
        dragged = null;
        var other = slots.Find(other => other != slot && other is { Member: not null, Root.Owner.ActiveSelf: true } && other.Root.Contains(point));
        if (slot.Member is { } member && other?.Member is { } partner && QuickPartyRules.Swap(context.Party, member.Id, partner.Id))
        {
            ZyrAudio.PlayUi(DropSound);
            Fill();
            Handlers.Run(Reordered, "after party members changed places");
        }
        else
            Layout();
    }
}
