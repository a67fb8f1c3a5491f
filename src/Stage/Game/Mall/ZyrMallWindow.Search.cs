/*
 * Lets the player search goods by name: submitting the text and pressing the button both lead to
 * Find, which shows the matches that are on sale.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Finding goods by their names.
public sealed partial class ZyrMallWindow
{
    const string Search = "GDR_RENEWAL_ITEM_MALL_SEARCH";
    const int SearchLimit = 512;

    static readonly Vector4 hintColor = new(1, 222 / 255f, 217 / 255f, 162 / 255f);

    void BindSearch(PcWindow window)
    {
        if (window.Edit(Search) is not { } edit)
            return;
        edit.Limit = SearchLimit;
        var hint = PcLayoutBuilder.Caption((UiRect)edit.Transform, mall.Text("UIIT_STT_MIRELMALL_SEARCH_DEFAULT", "Write Item name"),
            PcLayoutBuilder.FontSize(Context.Scale), Alignment.MiddleCenter, hintColor);
        edit.Changed += _ => hint.Owner.ActiveSelf = false;
        edit.Submitted += _ => Find();
        window.Use(Search + "_BTN", Find);

        void Find()
        {
            // A null result leaves the present page as it is; a list replaces it, even if OnSale
            // leaves nothing of it.
            if (!mall.IsDealing && data.Search(hint.Owner.ActiveSelf ? hint.Text : edit.Text, mall.NameOf, ZyrMallFeature.Now) is { } found)
                ShowGoods(OnSale(found));
        }
    }
}
