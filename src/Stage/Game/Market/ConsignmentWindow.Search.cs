using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Market;

// What others sell, by class, type and degree.
sealed partial class ConsignmentWindow
{
    GoodsChoice choice = null!;
    RestingButton? searchButton;
    PcText? nothing;

    /// <summary>What is searched for; null while the player has still to choose.</summary>
    public (uint Group, byte Degree)? Wanted => choice.Wanted;

    void BuildSearch(PcWindow window)
    {
        choice = new(Context, market.Categories, window.Combo("#80"), window.Combo("#81"), window.Combo("#82"));
        if (window.Button("#50") is { } button)
            searchButton = new(button, Context.Scale, market.Searching, market.Search);
        CommunityUi.Get<Button>(Control(window, tabs[SearchTab].Page, 17))?.Clicked += market.Whisper;
        CommunityUi.Get<Button>(Control(window, tabs[SearchTab].Page, 18))?.Clicked += market.AskBuy;
        CommunityUi.Show(window.Find("#5/#70"), false);
        if (rows[SearchTab][0] is { } first)
            nothing = PcLayoutBuilder.Caption(first.Rect, "Nobody sells anything like that now.", PcLayoutBuilder.FontSize(Context.Scale), Alignment.MiddleCenter, Vector4.One);
    }

    void DrawSearch(PcWindow window)
    {
        var search = Book.Search;
        pages[SearchTab].Set(search.Page, search.PageCount);
        Fill(found, search.Picked, static _ => "");
        nothing?.Owner.ActiveSelf = search.FoundNothing;
        var seller = search.Picked?.Seller ?? "";
        CommunityUi.Write(window["#5/#24"], seller);
        CommunityUi.Show(window.Find("#5/#23"), seller.Length > 0);
        CommunityUi.Enable(CommunityUi.Get<Button>(Control(window, tabs[SearchTab].Page, 17)), seller.Length > 0);
        CommunityUi.Enable(CommunityUi.Get<Button>(Control(window, tabs[SearchTab].Page, 18)), search.Picked != null);
        searchButton?.Refresh();
        CommunityUi.Write(Control(window, tabs[SearchTab].Page, 22), Gold(market.Gold));
    }
}
