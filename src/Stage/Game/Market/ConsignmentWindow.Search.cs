using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Market;

// What others sell, by class, type and degree.
sealed partial class ConsignmentWindow
{
    GoodsChoice choice = null!;
    string? searchText;

    /// <summary>Lies over the search button while that rests, and takes the clicks.</summary>
    Button? early;

    /// <summary>What is searched for; null while the player has still to choose.</summary>
    public (uint Group, byte Degree)? Wanted => choice.Wanted;

    void BuildSearch(PcWindow window)
    {
        choice = new(Context, market.Categories, window.Combo("#80"), window.Combo("#81"), window.Combo("#82"));
        if (window.Button("#50") is { } search)
        {
            search.Clicked += market.Search;
            early = PageKit.Tap((UiRect)search.Transform, market.Search);
        }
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
        CommunityUi.Enable(CommunityUi.Get<Button>(Control(window, tabs[SearchTab].Page, 18)), search.Picked != null);
        if (window.Button("#50") is { } button)
        {
            var rests = market.SearchRests;
            button.Interactable = rests == 0;
            early!.Owner.ActiveSelf = rests > 0;
            // Whoever has chosen anew meanwhile sees why nothing comes yet.
            var caption = CommunityUi.ButtonLabel(button, Context.Scale);
            searchText ??= caption.Text;
            caption.Text = rests == 0 ? searchText : market.SearchFollows ? OwnTexts.Filled($"Search in {rests} s") : OwnTexts.Filled($"Again in {rests} s");
        }
        CommunityUi.Write(Control(window, tabs[SearchTab].Page, 22), Gold(market.Gold));
    }
}
