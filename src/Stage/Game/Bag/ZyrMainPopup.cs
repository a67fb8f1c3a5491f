using System.Diagnostics.CodeAnalysis;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The bag's window, which also shows the pages that features add. The world keeps one for its whole life.</summary>
public sealed partial class ZyrMainPopup
{
    const int Width = 388, Height = 408; // desktop pixels
    const string FramePictures = @"interface\frame\mframe_wnd_";

    readonly WindowContext context;
    readonly Inventory inventory;
    readonly Action<string> notice;
    readonly Action<string, Action<bool>> ask;
    readonly TradeUi ui;
    readonly PcWindow frame;
    readonly UiRect ground;
    readonly DivideBox divide;
    readonly ZyrBagTargetPick targetPick;
    readonly WornSpirit spirit;
    readonly BagTidy tidy;
    MainPopupSideTabs? sideTabs;
    double nextMenuLook;

    /// <summary>A bag without a world around it, for tests: no hook is set.</summary>
    [SetsRequiredMembers]
    public ZyrMainPopup(WindowContext context, Inventory inventory, Action<string> notice, Action<string, Action<bool>> ask)
        : this(context, inventory, new(), notice, ask)
    {
    }

    /// <param name="coolTimes">Those of the player's skills, for the ones that a worn spirit lends.</param>
    public ZyrMainPopup(WindowContext context, Inventory inventory, SkillCoolTimes coolTimes, Action<string> notice, Action<string, Action<bool>> ask)
    {
        (this.context, this.inventory, this.notice, this.ask) = (context, inventory, notice, ask);
        ui = new(context.Root, context.Data, context.Layouts, context.Text, context.Scale);
        frame = PcLayoutBuilder.MainFrame(context.Root, "Main popup", FramePictures, Width, Height, BagTitle, context.Scale);
        frame.Use("Close", Close);

        ground = PcLayoutBuilder.Place(Root, "GDR_MAINPOPUP_BG_TILE", 189, 68, 9, 292, context.Scale);
        PcLayoutBuilder.Tile(ground, @"interface\ifcommon\bg_tile\com_bg_tile_a.ddj", context.Scale);
        bag = Part("ifinventory.txt", 13, 63);
        bag.Use("GDR_INVENTORY_BTN_MONEY", PressMoney);
        equipment = Part("ifequipment.txt", 198, 41);
        menu = new(Root, context.Scale, ClearSelection);
        divide = new(context);
        targetPick = new(context, inventory, (text, answer) => AskItemBox(ItemUseRules.UseQuestionBox, text, answer),
            code => FakeUseAnswer?.Invoke(code), Tell);
        spirit = new(this, context, inventory);

        tabs = MakeTabs();
        MakePlaces();
        (wornPlaces, avatarPlaces) = (MakeWornPlaces(wornGrounds.Length, FirstWornId), MakeWornPlaces(avatarGrounds.Length, FirstAvatarId));
        spirit.Window = MakeSpiritSkills(coolTimes);
        (pointsTitle, points) = (PointsLine(PointsTitleId, "GDR_ITEM_POINT", 250, "Item Points"), PointsLine(PointsId, "GDR_ITEM_POINT2", 264, "0"));
        ShowPoints();
        preview = MakePreview();
        (wornPictures, avatarPictures) = (DrawGrounds("Frame", wornGrounds), DrawGrounds("Avatar frame", avatarGrounds));
        equipment.ButtonById(ToAvatarsId)?.Clicked += () => ShowAvatars(true);
        equipment.ButtonById(ToWornId)?.Clicked += () => ShowAvatars(false);
        tidy = new(this, equipment, context, inventory);
        ShowAvatars(false);

        // While the pointer looks for a target, other windows' slots do nothing, and nothing can be carried.
        PcSlot.CursorTap = slot => IsTargeting() && !IsOwn(slot);
        IconDragHandle.CarryRefused = IsTargeting;
        inventory.Effect += Play;
        inventory.SpiritTimedOut += TellSpiritRanOut;
        Root.Owner.Add<Host>(host => host.Popup = this);
        PcResizeWatch.On(context.Root).Resized += OnScreenResized;
        Root.Owner.ActiveSelf = false;

        PcWindow Part(string file, float x, float y)
        {
            var part = context.Build(Root, file);
            part.MoveTo(x, y);
            return part;
        }
    }

    /// <summary>Each frame, also while the popup is hidden.</summary>
    public event Action? Ticked;

    /// <summary>Every answer about items.</summary>
    public event Action<ItemAction>? MoveAnswered;

    public UiRect Root => frame.Root;
    public bool IsOpen => Root.Owner is { Gone: false, ActiveSelf: true };

    /// <summary>What tooltips read beside the item itself; null empties it.</summary>
    [AllowNull]
    public ItemTooltipData TooltipData
    {
        get;
        set
        {
            field = value ?? ItemTooltipData.Empty;
            Refresh();
        }
    } = TradeUi.TooltipData;

    /// <summary>Skills that a worn spirit grants.</summary>
    public IReadOnlyList<uint> WornItemSkills => spirit.UsableSkills;

    string BagTitle => context.Say("UIIT_STT_INVENTORY", "Inventory");

    public void Open() => OpenPage(MainPopupPages.Inventory);
    public void Toggle() => TogglePage(MainPopupPages.Inventory);

    public void Close()
    {
        ClearSelection();
        EndHold();
        targetPick.End();
        Root.Owner.ActiveSelf = false;
        SyncCompanion();
    }

    /// <summary>Opens the bag beside a window.</summary>
    /// <param name="fresh">Both take the middle of the screen as a pair.</param>
    public void OpenBeside(UiRect? partner, bool fresh)
    {
        var wasOpen = IsOpen;
        pairedWith = partner is { Owner: { Gone: false, IsActive: true } } ? partner : null;
        Root.Owner.ActiveSelf = true;
        Show(null);
        if (pairedWith != null && fresh)
            PcWindowPlace.Pair(pairedWith, Root, context.Scale);
        else if (wasOpen)
            PcWindowPlace.Front(Root);
        else
            PlaceOnOpen();
        SyncCompanion();
        Refresh();
    }

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        spirit.Tick();
        tidy.Tick();
        Handlers.Run(Ticked, "in its step of the bag");
        if (!menu.IsOpen || Clock.UnscaledTime < nextMenuLook)
            return;
        nextMenuLook = Clock.UnscaledTime + 1;
        if (selected is { } slot && ItemOf(slot) is { } item && CountsDown(item))
            Refresh();
    }

    /// <summary>Skills that an item lent are gone, and with them what holds them on the quick bars.</summary>
    public void ForgetSkills(IReadOnlyList<uint> skills)
    {
        const int firstPlace = 51, endOfPlaces = 109;

        if (PutOnBar is not { } put || MyHotkeys?.Invoke() is not { } hotkeys)
            return;
        var held = hotkeys.Select(static each => new QuickSlot(each.Slot, each.Type, each.Data));
        foreach (var change in AvatarSkillSlots.Cleanup(held, skills, id => context.Data?.Skills?.Get(id), firstPlace, endOfPlaces))
            // Another level of such a skill is the player's own.
            if (change.Data == 0)
                Handlers.Run(() => put(change.Slot, change.Kind, change.Data), "to clear a quick place");
    }

    /// <summary>Whether a skill comes from an item, worn or not.</summary>
    public bool IsItemSkill(uint skillId) => TooltipData.AvatarSkills.IsItemSkill(skillId);

    /// <summary>Takes every answer about items, once the bag has changed.</summary>
    public void OnMoveAnswer(ItemAction action)
    {
        Handlers.Run(MoveAnswered, action, "after an answer about items");
        tidy.OnAnswer(action);
    }

    /// <summary>The round buttons at the side.</summary>
    public void SetOldMainPopup(bool on)
    {
        if (on)
            sideTabs ??= new(Root, context, TapSideTab, () => Handlers.Run(MallTapped, "to open the mall"));
        sideTabs?.WithoutAcademy = HasNoAcademy;
        sideTabs?.Shown = on;
        // They stand out of the window: what opens beside it leaves them room.
        PcWindowPlace.MeasureWith(Root, sideTabs?.Ground);
    }

    /// <summary>The server's switches for sort buttons and item points.</summary>
    public void ApplyBrenxSwitches(ClientSettings? settings)
    {
        tidy.Allow(BrenxSwitches.ExtensionButton(settings, BrenxSwitches.InventorySort), BrenxSwitches.ExtensionButton(settings, BrenxSwitches.InventoryOrder));
        hasPoints = BrenxSwitches.ItemPointsShown(settings);
        ShowPoints();
    }

    /// <summary>Its tooltip has a time that runs.</summary>
    bool CountsDown(ZyrItem item) => DevilSpirit.IsSpirit(item) || item is { RentType: not 0, Ref.Type.IsCosItem: true } || CosRent.Counts(item) || ItemTooltip.WriteStartsTimer15(item.Ref, TooltipData);

    void Play(byte number, ItemSlotEffect effect)
    {
        // A pet comes back to life in the bag only.
        if (number < FirstBag && effect == ItemSlotEffect.Revive)
            return;
        var slot = number < FirstBag ? wornPlaces[number] : Array.Find(places, slot => slot.Slot == number);
        if (slot?.Item != null)
            slot.Play(effect);
    }

    void OnScreenResized()
    {
        PcDragArea.KeepInside(Root);
        Refresh();
    }

    void TapSideTab(char page)
    {
        if (page == MainPopupPages.Quest && QuestTab != null)
            Handlers.Run(QuestTab, "to open the quests");
        else if (page == MainPopupPages.Academy && HasNoAcademy || OpenPage(page))
            return;
        else
        {
            var fallback = page == MainPopupPages.Quest ? "The quest window" : page.ToString();
            notice($"{context.Say(MainPopupPages.TryGet(page, out var row) ? row.TitleKey : null, fallback)} is not in the app yet");
        }
    }

    void PlaceOnOpen()
    {
        if (pairedWith is { Owner: { Gone: false, IsActive: true } })
        {
            PcWindowPlace.Beside(pairedWith, Root, context.Scale);
            return;
        }
        pairedWith = null;
        if (PetWindow?.Invoke() is { } pet)
            PcWindowPlace.Pair(pet, Root, context.Scale);
        else
            PcWindowPlace.Centre(Root);
    }

    static bool IsTargeting() => ZyrCursor.Current is { ModeOn: true };

    void Forget()
    {
        (PcSlot.CursorTap, IconDragHandle.CarryRefused) = (null, null);
        inventory.Effect -= Play;
        inventory.SpiritTimedOut -= TellSpiritRanOut;
        spirit.Window?.Destroy();
    }

    /// <summary>Stands for the popup among the open windows, whose order of closing is the world's.</summary>
    sealed class Host : OpenWindow
    {
        public ZyrMainPopup Popup { get; set; } = null!;

        protected internal override bool Asks => false;

        protected internal override void End() => Popup.Close();
        protected internal override void Redraw() => Popup.Redraw();

        protected override void Destroyed()
        {
            base.Destroyed();
            Popup.Forget();
        }
    }
}
