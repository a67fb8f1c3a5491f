using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Items of the bag that ask something first, open a window, or are pointed at a place.</summary>
public sealed partial class ZyrBagItemsFeature : WorldFeature
{
    // From the last open box to the next one, in desktop pixels.
    const int Cascade = 20;

    readonly ItemEffectIcons effects = new();

    readonly Dictionary<int, PcItemBox> boxes = [];
    readonly List<PcItemBox> shown = [];
    ZyrMainPopup? popup;

    /// <summary>What the player has decided to use while the server owes him the answer to another item.</summary>
    (Packet Use, byte Slot, ZyrItem? Item, double Until) waiting;

    /// <param name="fortress">What the war for the fortress here is like.</param>
    /// <param name="rides">Whether the player rides.</param>
    public ZyrBagItemsFeature(Func<FortressFacts> fortress, Func<bool> rides) =>
        (this.fortress, this.rides) = (fortress, rides);

    /// <summary>A quick place was saved; gets its number.</summary>
    public event Action<int>? HotkeyChanged;

    /// <summary>Uses a talisman; set by the feature of the collection book.</summary>
    public static Action<byte, ZyrItem>? TalismanUse { get; set; }

    /// <summary>Whether a barricade stands in a zone.</summary>
    public static Func<uint, bool>? StandingBarricade { get; set; }

    /// <summary>Shows how far a use is: name, milliseconds, what follows at its end or when the player cancels.</summary>
    public static Func<string, int, Action, Action, bool>? OpenCastBar { get; set; }
    public static Action? CloseCastBar { get; set; }

    /// <summary>Gives somebody another body with its items.</summary>
    public Func<uint, uint, IReadOnlyCollection<uint>, bool>? ChangeModel { get; set; }

    // The circle on the ground where something will stand.
    public Action<Vector3, int>? ShowDecal { get; set; }
    public Action? HideDecal { get; set; }
    public Func<Vector3?>? DecalPoint { get; set; }

    /// <summary>Title and text.</summary>
    public Action<string?, string>? TitledNote { get; set; }

    public void SetStats(CharacterStats stats)
    {
        this.stats = stats;
        skillEdit?.SetStats(stats);
    }

    public void QuickPlaceSaved(int slot) => HotkeyChanged?.Invoke(slot);

    /// <summary>Closes the window that an item opened; it lies over the bag. False when there is none.</summary>
    public bool EscClose() => skin?.CloseIfOpen() == true || skillEdit?.CloseIfOpen() == true;

    /// <summary>Does what the use of an item begins with.</summary>
    public void Open(byte slot, ZyrItem item, BagUse use)
    {
        if (item.Ref == null)
            return;
        switch (use)
        {
            case BagUse.ReverseReturn:
                AskReverseReturn(slot, item);
                break;
            case BagUse.Crest:
                AskCrest(slot, item);
                break;
            case BagUse.CrestDelete:
                AskCrestDelete(slot, item);
                break;
            case BagUse.SkinChange:
                ChooseBody(slot, item);
                break;
            case BagUse.SkillEdit:
                SkillEdit()?.Open(item.Ref, SkillWithdrawal.Type);
                break;
            case BagUse.Expansion:
                AskExpansion(slot, item);
                break;
            case BagUse.Fortress:
                ChooseSpot(slot, item);
                break;
            case BagUse.FortressGuard or BagUse.FortressTablet or BagUse.FortressFlag:
                BeginPlacing(slot, item);
                break;
            case BagUse.FortressOnTarget:
                UseOnTarget(slot, item);
                break;
            case BagUse.Talisman:
                TalismanUse?.Invoke(slot, item);
                break;
        }
    }

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.BagItems, EscClose));
        popup = World.MainPopup;
        popup?.UseWindow = Open;
        popup?.ScrollRefused = RefuseScroll;
        popup?.BagRightClick = BeforeUse;
        On(ExpansionProtocol.SizeChanged, OnSizeChanged);
        ChangeModel = World.ChangeModel;
        ShowDecal = (point, frame) =>
        {
            World.Ring?.ShowAt(point);
            World.Ring?.SetFrame(frame);
        };
        HideDecal = () => World.Ring?.Hide();
        DecalPoint = () => World.Ring is { Visible: true } ring ? ring.Point : null;
        if (World.MessageBox is { } box)
            TitledNote = (title, text) => box.Notify(title, text, null);
        HotkeyChanged += World.RaiseHotkeyChanged;
        Listen(() => World.PlacementTap = PlacementTap, () => World.PlacementTap = null);
        Listen(() => World.StructureTap = ray => StructureTap(ray), () => World.StructureTap = null);
        On(SkinChange.Changed, OnBodyChanged);
        Observe(InventoryProtocol.UseResponse, OnUsed);
        Observe(InventoryProtocol.UseResponse, packet =>
        {
            // He has said "Yes" to it twice. A scroll lies there as before until it has been read.
            if (InventoryProtocol.ReadUse(packet) is { Success: true } use && use.Slot == waiting.Slot)
                waiting = default;
        });
        AttachFortress();
        AttachSkillEdit();
        Observe(CombatProtocol.Stats, packet => SetStats(CombatProtocol.ReadStats(packet)));
        Observe(BerserkTime.ItemEffect, packet => effects.ReadAdded(packet, id => World.Data?.GetObject(id)));
        Observe(BerserkTime.ItemEffectEnd, packet => effects.ReadRemoved(packet));
    }

    public override void Tick(float deltaTime)
    {
        // What was moved or brought anew by a teleport meanwhile isn't what he meant.
        if (Clock.Real < waiting.Until && !World.IsTeleporting && World.Inventory?.Get(waiting.Slot) is { } item && item == waiting.Item && World.TrySend(waiting.Use))
            waiting = default;
        TickFortress();
        skillEdit?.Tick();
    }

    protected override void Detached()
    {
        DetachFortress();
        DetachSkillEdit();
        popup?.UseWindow = null;
        popup?.ScrollRefused = null;
        popup?.BagRightClick = null;
        popup = null;
        effects.Clear();
        foreach (var box in boxes.Values)
        {
            // What was asked ends with the world, without an answer.
            box.Vanish();
            box.Dispose();
        }
        boxes.Clear();
        skin?.Dispose();
        skin = null;
        shown.Clear();
        crestsSent.Clear();
        (ChangeModel, TitledNote, HotkeyChanged) = (null, null, null);
        (ShowDecal, HideDecal, DecalPoint) = (null, null, null);
    }

    /// <summary>Tells why a scroll would be wasted now.</summary>
    bool RefuseScroll(RefObject item)
    {
        if (ItemUseLines.ScrollRefused(item, MiniInfoController.OrbsShown, effects.Has, key => World.Text(key, "")) is not { } line)
            return false;
        World.SystemLine(line, type: (byte)0);
        return true;
    }

    /// <summary>The item, as long as it is the one that was asked about.</summary>
    ZyrItem? StillHolds(byte slot, uint refItemId) => World.Inventory?.Get(slot) is { Ref: not null } item && item.RefItemId == refItemId ? item : null;

    /// <summary>Uses an item after a question or a wait, which would be in vain if a potion were just being drunk.</summary>
    void UseSoon(byte slot, Packet use)
    {
        if (!World.TrySend(use) && World.Inventory?.Get(slot) is { } item)
            waiting = (use, slot, item, Clock.Real + ItemUseRules.AnswerWait);
    }

    /// <summary>The box for a question; null while that is asked already.</summary>
    PcItemBox? FreeBox(int number)
    {
        if (!boxes.TryGetValue(number, out var box))
        {
            if (World.Windows() is not { } context)
                return null;
            boxes[number] = box = new(context);
        }
        return box.IsOpen ? null : box;
    }

    /// <summary>Asks. Where another box is open, this one stands a little beside it.</summary>
    void Ask(PcItemBox box, int number, int width, int height, int x, int y, IReadOnlyList<BoxLine> lines, IReadOnlyList<BoxButton> buttons,
        Action<int> answer, Func<BoxButton, bool>? enabled = null, Func<int, bool>? hold = null, (string Key, string Fallback)? title = null)
    {
        shown.RemoveAll(static other => !other.IsOpen);
        if (shown is [.., var last] && last.PlaceFromCentre(out var lastX, out var lastY))
            (x, y) = (lastX + Cascade, lastY + Cascade);
        var (key, fallback) = title ?? ("UIIT_STT_CONFIRM_BOX", "Confirmation window");
        if (box.Show(number, box.Text(key, fallback), width, height, x, y, lines, buttons, enabled, answer, hold))
            shown.Add(box);
    }

    static BoxLine Line(string text, int x, int y, int width, int height) => new(text, x, y, width, height, (int)Alignment.UpperCenter, Vector4.One);

    void AskExpansion(byte slot, ZyrItem item)
    {
        const int number = ExpansionBox.Box;
        if (FreeBox(number) is not { } box)
            return;
        var key = ExpansionBox.TextKey(item.Ref!.CodeName);
        var text = key == null ? null : box.Text(key, key == ExpansionBox.InventoryKey ? ExpansionBox.InventoryFallback : ExpansionBox.StorageFallback);
        BoxLine[] lines = text == null ? [] : [Line(text, 0, ExpansionBox.TextY, ExpansionBox.Width, ExpansionBox.TextHeight)];
        Ask(box, number, ExpansionBox.Width, ExpansionBox.Height, ExpansionBox.FromCentreX, ExpansionBox.FromCentreY, lines, ExpansionBox.Buttons, answer =>
        {
            if (ExpansionBox.Sends(answer) && StillHolds(slot, item.RefItemId) is { } now)
                UseSoon(slot, InventoryProtocol.Use(slot, now.Ref!.Type));
        });
    }

    void OnSizeChanged(Packet packet)
    {
        var change = ExpansionProtocol.Read(packet);
        if (change.Kind == ExpansionProtocol.KindInventory && World.Inventory is { } bag && ExpansionProtocol.ApplyInventory(bag, change.Size))
            bag.NotifyChanged();
        else if (change.Kind == ExpansionProtocol.KindStorage && ExpansionProtocol.ApplyStorage(World.Models.Storage, change.Size))
            World.Models.Storage.NotifyChanged();
    }
}
