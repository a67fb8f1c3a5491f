using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The selected pet or vehicle, on three pages: how it fares, what it carries, and what it gathers.</summary>
public sealed partial class ZyrCosWindow(WindowContext context, CosRoster pets) : GameWindow(context)
{
    public const int Width = 355, Height = 390, PageInfo = 0, PageInventory = 1, PageSetup = 2;

    const string LayoutOfPages = "ifcos.txt", TabPicture = @"interface\ifcommon\com_long_tab_";
    const int TabX = 18, TabY = 44, TabStep = 78, TabWidth = 72, TabHeight = 24, SecondsShift = 32;

    static readonly string[] sections = ["COSInfoWnd", "COSInventoryWnd", "COSSetupWnd"];
    static readonly (string Key, string English)[] captions =
        [("UIIT_STT_COSNEWUI_TABMENU_BASICINFO", "Basic Info"), ("UIIT_STT_COS_INVENTORY", "Inventory"), ("UIIT_STT_COSNEWUI_TABMENU_TECHNOLOGY", "Setting")];
    static readonly Vector4 grey = new(0.45f, 0.45f, 0.45f, 1);

    readonly PcTab[] tabs = new PcTab[sections.Length];
    readonly PcWindow[] pages = new PcWindow[sections.Length];
    CosInfo? drawn;

    /// <summary>Whose bag is open at the chosen page, also while the window is closed.</summary>
    uint pageOf;

    /// <summary>The pet that it shows; null while it is closed.</summary>
    public CosInfo? Shown => IsOpen ? pets.Selected : null;
    public int Page { get; private set; }

    /// <summary>Null before it was first opened.</summary>
    public UiRect? Root => Window?.Root;

    /// <summary>Asked before the settings show: true when another window opened in their place. It gets this one.</summary>
    public static Func<UiRect, bool>? SetupTabOpens { get; set; }

    // What a gathering pet rents and learns counts down.
    protected override long Revision => pets.Changes + (pets.Selected is { Kind: CosKind.PickPet } ? (long)Clock.Real << SecondsShift : 0);

    /// <summary>Opens it to the right of a window that belongs to it now.</summary>
    public void OpenBeside(UiRect? partner)
    {
        Open();
        PcWindowPlace.Pair(partner, Window?.Root, Context.Scale);
    }

    protected override PcWindow Build() => PcLayoutBuilder.MainFrame(Context.Root, "COS window", @"interface\frame\mframe_wnd_", Width, Height, "", Context.Scale);

    protected override void Built(PcWindow window)
    {
        PcLayoutBuilder.OverFrame(window, Context.Build(window.Root, LayoutOfPages).Root);
        for (var i = 0; i < sections.Length; i++)
        {
            var at = i;
            pages[i] = Context.Build(window.Root, LayoutOfPages, sections[i]);
            PcLayoutBuilder.OverFrame(window, pages[i].Root);
            tabs[i] = PcTab.Create(window.Root, $"Tab {i}", TabX + TabStep * i, TabY, TabWidth, TabHeight, TabPicture + "off.ddj", TabPicture + "on.ddj",
                Context.Say(captions[i].Key, captions[i].English), Context.Scale);
            tabs[i].Button.Clicked += () => OnTab(at);
        }
        BuildInfo(pages[PageInfo]);
        BuildInventory(pages[PageInventory]);
        BuildSetup(pages[PageSetup]);
        tooltip = new(window.Root, Context.Scale) { Unpick = () => Pick(null) };
        foreach (var slot in slots)
            ui.ExplainAtRest(slot, tooltip, Context.Scale, () => slot.Item is { } item ? PriceLines?.Invoke(item).Select(static line => new TooltipLine(line, uint.MaxValue)) : null);
    }

    protected override void Opened()
    {
        ShowPage(pets.Selected is { HasInventory: true } ? PageInventory : PageInfo);
        // What it gathers goes on into the player's bag.
        if (SortLive && SortBag is { IsOpen: true } bag)
            PcWindowPlace.Pair(Window!.Root, bag.Root, Context.Scale);
    }

    protected override void Closed()
    {
        drawn = null;
        LeavePage();
    }

    protected override void Redraw(PcWindow window)
    {
        // It closes with its own pet, whichever is selected then.
        if (pets.Selected is not { } pet || drawn != null && pets.Get(drawn.UniqueId) == null)
        {
            Close();
            return;
        }
        if (drawn != pet)
        {
            drawn = pet;
            LeavePage();
            if (pageOf != pet.UniqueId)
                spin?.SetValueWithoutNotify(0);
            pageOf = pet.UniqueId;
        }
        if (!Has(pet, Page))
            ShowPage(PageInfo);
        TradeUi.SetTitle(window.Root, ZyrUi.Plain(NameOf(pet)));
        for (var i = 0; i < tabs.Length; i++)
        {
            pages[i].Root.Owner.ActiveSelf = tabs[i].On = i == Page;
            tabs[i].Button.Interactable = Has(pet, i);
            if (!Has(pet, i))
                tabs[i].Label.Color = grey;
        }
        switch (Page)
        {
            case PageInfo:
                ShowInfo(pet);
                break;
            case PageInventory:
                ShowInventory(pet);
                break;
            case PageSetup when !IsEdited:
                ShowSettings(pet);
                break;
        }
    }

    static bool Has(CosInfo pet, int page) => page switch
    {
        PageInventory => pet.HasInventory,
        PageSetup => pet.Kind == CosKind.PickPet,
        _ => true,
    };

    string NameOf(CosInfo pet) =>
        JobSuitRules.CosWindowName(JobSuitRules.CosDataName(pet.IsPet, pet.Name, pet.Ref is { } row ? Context.Data?.DisplayName(row) ?? row.CodeName : null), Context.Text);

    void OnTab(int page)
    {
        if (page != PageSetup || !Handlers.Ask(SetupTabOpens, Window!.Root, false, "to show what a pet gathers"))
            ShowPage(page);
    }

    void ShowPage(int page)
    {
        if (Page != page)
            LeavePage();
        Page = page;
        Changed();
    }

    void LeavePage()
    {
        picked = null;
        tooltip.Hide();
        sorting?.Stop();
        ok?.Interactable = false;
    }
}
