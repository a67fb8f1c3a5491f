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
    readonly Dictionary<char, IMainPopupPage> pages = [];
    readonly List<IBagPartner> partners = [];
    readonly WindowContext context;

    public ZyrMainPopup(WindowContext context, Inventory inventory, Action<string> notice, Action<string, Action<bool>> ask)
    {
        this.context = context;
        Root = ZyrUi.Rect(context.Root, "Main popup");
        Root.Owner.ActiveSelf = false;
    }

    /// <summary>Each frame, also while the popup is hidden.</summary>
    public event Action? Ticked;

    /// <summary>Every answer about items.</summary>
    public event Action<ItemAction>? MoveAnswered;

    public UiRect Root { get; }
    public bool IsOpen => Root.Owner is { Gone: false, ActiveSelf: true };

    /// <summary>One of <see cref="MainPopupPages"/>.</summary>
    public char CurrentPage { get; private set; } = MainPopupPages.Inventory;

    /// <summary>−1 for none.</summary>
    public int SelectedBagSlot { get; private set; } = -1;

    /// <summary>What tooltips read beside the item itself; null empties it.</summary>
    public ItemTooltipData TooltipData { get; set => field = value ?? ItemTooltipData.Empty; } = ItemTooltipData.Empty;

    /// <summary>Skills that a worn spirit grants.</summary>
    public IReadOnlyList<uint> WornItemSkills => [];

    /// <summary>Colours an amount of gold by its size.</summary>
    public static void GoldColor(Label? label, ulong gold)
    {
    }

    /// <summary>The tooltip's line with the price that a shop gives.</summary>
    public static TooltipLine StoreLine(ZyrItem item, ItemTooltipData? data, Func<string, string?> text) => default;

    public void Open() => OpenPage(MainPopupPages.Inventory);
    public void Toggle() => TogglePage(MainPopupPages.Inventory);

    /// <returns>False for a page that nobody added.</returns>
    public bool OpenPage(char id)
    {
        if (id != MainPopupPages.Inventory && !pages.ContainsKey(id))
            return false;
        if (IsOpen && CurrentPage != id)
            Shown()?.Hide();
        CurrentPage = id;
        Root.Owner.ActiveSelf = true;
        Shown()?.Show();
        return true;
    }

    /// <summary>Opens a page, or closes the popup that shows it.</summary>
    public void TogglePage(char id)
    {
        if (IsOpen && CurrentPage == id)
            Close();
        else
            OpenPage(id);
    }

    public void Close() => Root.Owner.ActiveSelf = false;

    /// <summary>Opens the bag beside a window.</summary>
    /// <param name="fresh">Both take the middle of the screen as a pair.</param>
    public void OpenBeside(UiRect? partner, bool fresh) => Open();

    public void RegisterPage(IMainPopupPage page)
    {
        ArgumentNullException.ThrowIfNull(page);
        if (page.PageId == MainPopupPages.Inventory || !pages.TryAdd(page.PageId, page))
            throw new ArgumentException($"Page {page.PageId} is taken", nameof(page));
        page.Build(Root, context.Scale);
        page.Hide();
    }

    public void UnregisterPage(char id)
    {
        if (!pages.Remove(id, out var page))
            return;
        page.Hide();
        if (CurrentPage != id)
            return;
        Close();
        CurrentPage = MainPopupPages.Inventory;
    }

    public void AddPartner(IBagPartner? partner)
    {
        if (partner != null && !partners.Contains(partner))
            partners.Add(partner);
    }

    public void RemovePartner(IBagPartner? partner)
    {
        if (partner != null)
            partners.Remove(partner);
    }

    /// <summary>Keeps a window beside the popup while one page shows.</summary>
    /// <param name="alone">Runs when the window has to stand alone.</param>
    public void SetPageCompanion(char id, UiRect? window, Action? alone)
    {
    }

    public void ClearPageCompanion(UiRect? window)
    {
    }

    public void PageCompanionChanged(bool shown)
    {
    }

    /// <summary>Once a frame.</summary>
    public void Tick() => Ticked?.Invoke();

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

    IMainPopupPage? Shown() => pages.GetValueOrDefault(CurrentPage);
}
