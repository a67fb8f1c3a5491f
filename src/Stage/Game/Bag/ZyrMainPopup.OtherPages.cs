using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The pages that features add, and the window that may stand beside one of them.
public sealed partial class ZyrMainPopup
{
    readonly Dictionary<char, IMainPopupPage> pages = [];
    readonly HashSet<IMainPopupPage> built = [];
    IMainPopupPage? shownPage;
    UiRect? pairedWith;

    UiRect? companion;
    char companionPage;
    Action? companionAlone;
    bool isCompanionPaired;

    /// <summary>One of <see cref="MainPopupPages"/>.</summary>
    public char CurrentPage => shownPage?.PageId ?? MainPopupPages.Inventory;

    bool ShowsBag => IsOpen && shownPage == null;

    /// <returns>False for a page that nobody added, and for the academy's where the server has none.</returns>
    public bool OpenPage(char id)
    {
        IMainPopupPage? page = null;
        if (id != MainPopupPages.Inventory && !pages.TryGetValue(id, out page) || id == MainPopupPages.Academy && HasNoAcademy)
            return false;
        var wasOpen = IsOpen;
        Root.Owner.ActiveSelf = true;
        Show(page);
        if (wasOpen)
            PcWindowPlace.Front(Root);
        else
            PlaceOnOpen();
        SyncCompanion();
        Refresh();
        return true;
    }

    public bool HasPage(char id) => pages.ContainsKey(id);

    /// <summary>Opens a page, or closes the popup that shows it.</summary>
    public void TogglePage(char id)
    {
        if (Root.Owner.IsActive && CurrentPage == id)
            Close();
        else
            OpenPage(id);
    }

    public void RegisterPage(IMainPopupPage page)
    {
        ArgumentNullException.ThrowIfNull(page);
        if (page.PageId == MainPopupPages.Inventory || pages.ContainsKey(page.PageId))
            throw new InvalidOperationException($"the main popup already has a page '{page.PageId}'");
        pages.Add(page.PageId, page);
    }

    public void UnregisterPage(char id)
    {
        if (!pages.Remove(id, out var page))
            return;
        if (page == shownPage)
        {
            shownPage = null;
            ShowBagParts();
        }
        if (built.Remove(page))
            Handlers.Run(page.Hide, "to leave the main popup");
        SyncCompanion();
    }

    /// <summary>Keeps a window beside the popup while one page shows.</summary>
    /// <param name="alone">Runs when the window has to stand alone.</param>
    public void SetPageCompanion(char id, UiRect? window, Action? alone)
    {
        if (companion != null && companion != window)
            ClearPageCompanion(companion);
        (companionPage, companion, companionAlone, isCompanionPaired) = (id, window, window == null ? null : alone, false);
        SyncCompanion();
    }

    public void ClearPageCompanion(UiRect? window)
    {
        if (window == null || window != companion)
            return;
        var wasPaired = isCompanionPaired && IsOpen && PcWindowPlace.ArePaired(Root, window) && PcWindowPlace.StillPlaced(Root);
        ForgetCompanion();
        PcWindowPlace.Forget(window);
        if (wasPaired)
            PcWindowPlace.Centre(Root);
    }

    public void PageCompanionChanged(bool shown)
    {
        if (shown)
            isCompanionPaired = false;
        SyncCompanion();
    }

    void ForgetCompanion() => (companion, companionAlone, isCompanionPaired) = (null, null, false);

    /// <summary>Places popup and companion as a pair while its page shows, and parts them afterwards.</summary>
    void SyncCompanion()
    {
        if (companion is not { Owner.Gone: false } beside)
        {
            ForgetCompanion();
            return;
        }
        if (!IsOpen || CurrentPage != companionPage || !beside.Owner.IsActive || beside.Parent != Root.Parent)
            PartFrom(beside);
        else if (!isCompanionPaired)
        {
            isCompanionPaired = true;
            PcWindowPlace.Pair(Root, beside, context.Scale);
        }
    }

    void PartFrom(UiRect beside)
    {
        if (!isCompanionPaired)
            return;
        isCompanionPaired = false;
        var popupStays = IsOpen && PcWindowPlace.ArePaired(Root, beside) && PcWindowPlace.StillPlaced(Root);
        var companionStays = beside.Owner.IsActive && PcWindowPlace.StillPlaced(beside);
        PcWindowPlace.Forget(beside);
        if (popupStays)
            PcWindowPlace.Centre(Root);
        if (companionStays)
            Handlers.Run(companionAlone, "to stand without the main popup");
    }

    /// <param name="page">Null for the bag.</param>
    void Show(IMainPopupPage? page)
    {
        if (shownPage != null && shownPage != page)
            Handlers.Run(shownPage.Hide, "to make room for another page");
        shownPage = page;
        ShowBagParts();
        if (page == null)
            return;
        ClearSelection();
        EndHold();
        try
        {
            if (!built.Contains(page))
            {
                page.Build(Root, context.Scale);
                built.Add(page);
            }
            page.Show();
        }
        catch (Exception failure)
        {
            Log.Error($"[ZyrMobile] the page '{page.PageId}' could not be shown", failure);
            if (!built.Contains(page))
                pages.Remove(page.PageId);
            Show(null);
        }
    }

    void ShowBagParts()
    {
        frame.Text("Title")?.Text = shownPage is { } page ? context.Say(page.TitleKey, page.TitleFallback ?? "") : BagTitle;
        foreach (var part in (ReadOnlySpan<UiRect>)[bag.Root, equipment.Root, ground])
            part.Owner.ActiveSelf = shownPage == null;
    }
}
