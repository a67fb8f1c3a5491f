using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Market;

// What others sell, by class, type and degree.
sealed partial class ConsignmentWindow
{
    GoodsChoice choice = null!;

    /// <summary>What is searched for; null while the player has still to choose.</summary>
    public (uint Group, byte Degree)? Wanted => choice.Wanted;

    void BuildSearch(PcWindow window)
    {
        choice = new(Context, market.Categories, window.Combo("#80"), window.Combo("#81"), window.Combo("#82"));
        window.Use("#50", market.Search);
        CommunityUi.Get<Button>(Control(window, tabs[SearchTab].Page, 17))?.Clicked += market.Whisper;
        CommunityUi.Get<Button>(Control(window, tabs[SearchTab].Page, 18))?.Clicked += market.AskBuy;
        CommunityUi.Show(window.Find("#5/#70"), false);
    }

    void DrawSearch(PcWindow window)
    {
        var search = Book.Search;
        pages[SearchTab].Set(search.Page, search.PageCount);
        Fill(found, search.Picked, static _ => "");
        var seller = search.Picked?.Seller ?? "";
        CommunityUi.Write(window["#5/#24"], seller);
        CommunityUi.Show(window.Find("#5/#23"), seller.Length > 0);
        CommunityUi.Enable(CommunityUi.Get<Button>(Control(window, tabs[SearchTab].Page, 17)), seller.Length > 0);
        window.Button("#50")?.Interactable = market.MaySearch;
        CommunityUi.Write(Control(window, tabs[SearchTab].Page, 22), ui.Gold(market.Gold));
    }
}
