using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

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
    readonly PcWindow frame;

    public ZyrMainPopup(WindowContext context, Inventory inventory, Action<string> notice, Action<string, Action<bool>> ask)
    {
        (this.context, this.inventory, this.notice, this.ask) = (context, inventory, notice, ask);
        frame = PcLayoutBuilder.MainFrame(context.Root, "Main popup", FramePictures, Width, Height, BagTitle, context.Scale);
        frame.Button("Close")?.Clicked += Close;
        Root.Owner.Add<Host>(host => host.Popup = this);
        PcResizeWatch.On(context.Root).Resized += () => PcDragArea.KeepInside(Root);
        Root.Owner.ActiveSelf = false;
    }

    /// <summary>Each frame, also while the popup is hidden.</summary>
    public event Action? Ticked;

    /// <summary>Every answer about items.</summary>
    public event Action<ItemAction>? MoveAnswered;

    public UiRect Root => frame.Root;
    public bool IsOpen => Root.Owner is { Gone: false, ActiveSelf: true };

    /// <summary>−1 for none.</summary>
    public int SelectedBagSlot { get; private set; } = -1;

    /// <summary>What tooltips read beside the item itself; null empties it.</summary>
    public ItemTooltipData TooltipData { get; set => field = value ?? ItemTooltipData.Empty; } = ItemTooltipData.Empty;

    /// <summary>Skills that a worn spirit grants.</summary>
    public IReadOnlyList<uint> WornItemSkills => [];

    string BagTitle => context.Say("UIIT_STT_INVENTORY", "Inventory");

    /// <summary>Colours an amount of gold by its size.</summary>
    public static void GoldColor(Label? label, ulong gold)
    {
    }

    /// <summary>The tooltip's line with the price that a shop gives.</summary>
    public static TooltipLine StoreLine(ZyrItem item, ItemTooltipData? data, Func<string, string?> text) => default;

    public void Open() => OpenPage(MainPopupPages.Inventory);
    public void Toggle() => TogglePage(MainPopupPages.Inventory);

    public void Close()
    {
        ClearSelection();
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
    public void Tick() => KitEvents.Run(Ticked, "in its step of the bag");

    /// <summary>Draws the bag anew if it shows.</summary>
    public void Refresh()
    {
    }

    public void ClearSelection() => SelectedBagSlot = -1;

    /// <summary>The bag place below a point; −1 for none.</summary>
    public int BagSlotAt(Vector2 screen) => -1;
    public bool OverBag(Vector2 screen) => false;

    /// <summary>What item rules and tooltips ask about the player.</summary>
    public ItemWearer CurrentWearer() => new();

    /// <summary>Uses or wears an item from a bar.</summary>
    public void UseFromBar(byte slot)
    {
    }

    /// <summary>The same without a question.</summary>
    public void UseDirect(byte slot)
    {
    }

    /// <summary>Shows the player beside his equipment; again after each change of looks.</summary>
    public void SetCharacter(ZyrEntity? me, Func<ZyrEntity, ZyrModel?> build)
    {
    }

    /// <summary>The number below the equipment.</summary>
    public void SetItemPoints(int points)
    {
    }

    public bool IsItemSkill(uint skillId) => WornItemSkills.Contains(skillId);

    /// <summary>Takes every answer about items.</summary>
    public void OnMoveAnswer(ItemAction action) => MoveAnswered?.Invoke(action);

    /// <summary>The round buttons at the side.</summary>
    public void SetOldMainPopup(bool on)
    {
    }

    /// <summary>The server's switches for sort buttons and item points.</summary>
    public void ApplyBrenxSwitches(ClientSettings? settings)
    {
    }

    void PlaceOnOpen()
    {
        if (pairedWith is { Owner: { Gone: false, IsActive: true } })
        {
            PcWindowPlace.Beside(pairedWith, Root, context.Scale);
            return;
        }
        pairedWith = null;
        PcWindowPlace.Centre(Root);
    }

    /// <summary>Stands for the popup among the open windows, whose order of closing is the world's.</summary>
    sealed class Host : OpenWindow
    {
        public ZyrMainPopup Popup { get; set; } = null!;

        protected internal override bool Asks => false;
        protected internal override void End() => Popup.Close();
    }
}
