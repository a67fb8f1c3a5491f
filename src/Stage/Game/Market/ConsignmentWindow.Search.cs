using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Market;

// What others sell, by class, type and degree.
sealed partial class ConsignmentWindow
{
    const int OpenRows = 12;

    List<ConsignmentCategory> classes = [], types = [];
    PcCombo? classList, typeList, degreeList;

    /// <summary>What is searched for; null while the player has still to choose.</summary>
    public (uint Group, byte Degree)? Wanted =>
        typeList is { Selected: > 0 } && types.ElementAtOrDefault(typeList.Selected - 1) is { } type && (type.Degrees == 0 || degreeList is { Selected: > 0 })
            ? (type.Group, type.Degrees == 0 ? (byte)0 : (byte)degreeList!.Selected)
            : null;

    string Choose => Context.Say("UIIT_CTL_WARENETWORK_SCAN_SELECT", "Choose");

    void BuildSearch(PcWindow window)
    {
        (classList, typeList, degreeList) = (window.Combo("#80"), window.Combo("#81"), window.Combo("#82"));
        foreach (var list in new[] { classList, typeList, degreeList })
            list?.VisibleRows = OpenRows;
        classes = market.Categories.Classes();
        classList?.SetItems([Choose, .. classes.Select(Name)]);
        classList?.Changed += _ => ChooseClass();
        typeList?.Changed += _ => ChooseType();
        window.Button("#50")?.Clicked += market.Search;
        CommunityUi.Get<Button>(Control(window, tabs[SearchTab].Page, 17))?.Clicked += market.Whisper;
        CommunityUi.Get<Button>(Control(window, tabs[SearchTab].Page, 18))?.Clicked += market.AskBuy;
        CommunityUi.Show(window.Find("#5/#70"), false);
    }

    void ResetSearch()
    {
        classList?.SetSelectedWithoutNotify(0);
        ChooseClass();
    }

    void ChooseClass()
    {
        types = classList is { Selected: > 0 } ? market.Categories.Types(classes.ElementAtOrDefault(classList.Selected - 1)) : [];
        Offer(typeList, types.Select(Name));
        ChooseType();
    }

    void ChooseType()
    {
        var degrees = typeList is { Selected: > 0 } ? types.ElementAtOrDefault(typeList.Selected - 1)?.Degrees ?? 0 : 0;
        Offer(degreeList, Enumerable.Range(1, degrees).Select(degree => $"{degree} {Context.Say("UIIT_STT_CLASS", "Degree")}"));
    }

    void Offer(PcCombo? list, IEnumerable<string> items)
    {
        string[] offered = [.. items];
        list?.SetItems(offered.Length > 0 ? [Choose, .. offered] : [Context.Say("UIIT_CTL_WARENETWORK_SCAN_END", "None")]);
        list?.SetSelectedWithoutNotify(0);
    }

    string Name(ConsignmentCategory category) => Context.Say(category.NameKey, category.NameKey);

    void DrawSearch(PcWindow window)
    {
        var search = Book.Search;
        pages[SearchTab].Set(search.Page, search.PageCount);
        Fill(found, search.Picked, static _ => "");
        var seller = search.Picked?.Seller ?? "";
        window.SetText("#5/#24", seller);
        CommunityUi.Show(window.Find("#5/#23"), seller.Length > 0);
        CommunityUi.Enable(CommunityUi.Get<Button>(Control(window, tabs[SearchTab].Page, 17)), seller.Length > 0);
        CommunityUi.Enable(CommunityUi.Get<Button>(Control(window, tabs[SearchTab].Page, 18)), search.Picked != null);
        window.Button("#50")?.Interactable = market.MaySearch;
        Control(window, tabs[SearchTab].Page, 22)?.Owner.GetBelow<PcText>(inactiveToo: true)?.Text = Gold(market.Gold);
    }
}
