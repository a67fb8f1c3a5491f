using System.Globalization;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Has the smith of a fortress make weapons, or its trainer raise vehicles.</summary>
sealed class FortressMakeItemWindow(WindowContext context, ZyrFortressFeature feature) : FortressWindowBase(context, feature, "Fortress production", 428, 570)
{
    const int Rows = 7, RowX = 35, RowY = 117, RowPitch = 32, RowWidth = 340;
    const string Prefix = "GDR_FORTRESS_MAKEITEM_", Slot = Prefix + "SLOT_";

    readonly Row[] rows = new Row[Rows];
    readonly TradeUi items = new(context.Root, context.Data, context.Layouts, context.Text, context.Scale);
    IReadOnlyList<uint> offered = [];
    FortressProduction making;
    RowScroll scroll = null!;
    TradeTooltip tooltip = null!;
    PageKit.Gauge gauge = null!;
    PcTab tab = null!;
    Picture? icon;
    Button? complete, cancel;
    bool trains;
    uint npc, fortress;

    sealed record Row(UiRect Content, Picture? Icon, PcText? Name, Button? Make);

    protected override string LayoutFile => "iffortressmakeitemwnd.txt";
    protected override long Revision => (long)making.SecondsLeft(Clock.Real);

    bool Allowed => Feature.MyPost == FortressNpc.PostCommander || Feature.MyPost == Manager;
    byte Manager => trains ? FortressNpc.PostTrainerManager : FortressNpc.PostProductManager;

    /// <summary>What he makes, or what has become of it.</summary>
    public void Show(uint who, FortressAnswer told)
    {
        switch (told.Kind)
        {
            case FortressNpc.KindSmithInfo or FortressNpc.KindTrainerInfo:
                (trains, npc, fortress) = (told.Kind == FortressNpc.KindTrainerInfo, who, told.Fortress != 0 ? told.Fortress : Feature.FortressHere);
                offered = trains ? Feature.Data.TrainerItems(fortress) : Feature.Data.SmithItems(fortress);
                making = Production(told);
                Open();
                if (IsOpen)
                    scroll.ToStart();
                break;
            case FortressNpc.KindSmithMake or FortressNpc.KindTrainerMake:
                making = Production(told);
                break;
            case FortressNpc.KindSmithCancel or FortressNpc.KindTrainerCancel:
                making = default;
                break;
            default:
                making = making.Take(told.Count);
                break;
        }
        Changed();
    }

    protected override void Built(PcWindow window)
    {
        foreach (var mark in (int[])[0, 25, 50, 75, 100])
            PageKit.Set(window.Text($"{Prefix}GUAGE_STA_{mark}"), $"{mark}%");
        gauge = new(window[Prefix + "GUAGE"]);
        (complete, cancel) = (window.Button(Slot + "BTN_COMPLETE"), window.Button(Slot + "BTN_CANCEL"));
        complete?.Clicked += Fetch;
        cancel?.Clicked += AskCancel;
        tooltip = new(window.Root, Context.Scale);
        if (window[Slot + "ITEM"] is { } place)
        {
            icon = PageKit.Picture(place, "Icon");
            ExplainItem(place, () => making.Item);
        }
        for (var i = 0; i < Rows; i++)
            rows[i] = MakeRow(window, i);
        scroll = RowScroll.InPlaceOf(Prefix + "SLOTLIST_SCROLLMGR", window, Context, RowX, RowY, 357, 226, Rows, Changed);
        tab = PcTab.Create(window.Root, "Tab", 25, 55, 72, 24, @"interface\ifcommon\com_tab_off.ddj", @"interface\ifcommon\com_tab_on.ddj", "", Context.Scale);
        tab.On = true;
    }

    protected override void Redraw(PcWindow window)
    {
        PageKit.Set(window.Text("Title"), trains ? Context.Say("UIIT_STT_FORT_ETC_TRAINING", "Training") : Context.Say("SN_FORTRESS_SMITH_PRODUCT", "Production"));
        PageKit.Set(tab.Label, trains ? Context.Say("SN_TAB_VEHICLE", "Vehicles") : Context.Say("UIIT_STT_FORT_ETC_SIEGEWEAPON", "Weapons"));
        var (isBusy, isDone) = (making.IsThere, making.IsDone(Clock.Real));
        scroll.Fit(offered.Count);
        for (var i = 0; i < Rows; i++)
        {
            var at = scroll.Top + i;
            rows[i].Content.Owner.ActiveSelf = at < offered.Count;
            if (at >= offered.Count)
                continue;
            PageKit.Set(rows[i].Name, NameOf(offered[at]));
            PageKit.Show(rows[i].Icon, IconOf(offered[at]));
            CommunityUi.Enable(rows[i].Make, Allowed && !isBusy);
        }

        PageKit.Show(icon, IconOf(making.Item));
        PageKit.Set(window.Text(Prefix + "STA_NUM"), isBusy ? making.Count.ToString(CultureInfo.InvariantCulture) : "");
        PageKit.Set(window.Text(Slot + "ITEM_NAME"), NameOf(making.Item));
        PageKit.Set(window.Text(Prefix + "STA_2"), isBusy && !isDone ? FortressText.TimeLeft(making.SecondsLeft(Clock.Real), Context.Text) : "");
        gauge.Set(making.Progress(Clock.Real));
        Offer(complete, isDone);
        Offer(cancel, isBusy && !isDone);

        void Offer(Button? button, bool shown)
        {
            CommunityUi.Show(button?.Transform as UiRect, shown);
            CommunityUi.Enable(button, Allowed);
        }
    }

    protected override void Closed() => Feature.Boxes?.Close();

    FortressProduction Production(FortressAnswer told) => !told.Producing ? default
        : FortressProduction.Of(told.Item, told.Count, Feature.Data.Forge(fortress, told.Item), Feature.GuildHasPost(Manager), told.Done ? 0 : told.SecondsLeft, Clock.Real);

    RefObject? ItemOf(uint id) => id == 0 ? null : Context.Data?.GetObject(id);
    string NameOf(uint id) => Context.Data?.DisplayName(ItemOf(id)) ?? "";
    string? IconOf(uint id) => IconFile.Of(ItemOf(id)?.IconPath);

    Row MakeRow(PcWindow window, int i)
    {
        var bar = PcLayoutBuilder.Place(window.Root, $"Item {i + 1}", RowX, RowY + i * RowPitch, RowWidth, RowPitch, Context.Scale);
        PageKit.Show(PageKit.Picture(bar, "Bar"), @"interface\guild\gil_bar02_deselect.ddj");
        var view = Context.BuildPart(bar, "iffortressmakeitemwndslot.txt");
        // These two are for what is being made.
        view.Find(Slot + "BTN_COMPLETE")?.Owner.ActiveSelf = false;
        view.Find(Slot + "BTN_CANCEL")?.Owner.ActiveSelf = false;
        var make = view.Use(Slot + "BTN_MAKE", () => AskMake(offered[scroll.Top + i]));
        var place = view[Slot + "ITEM"];
        if (place != null)
            ExplainItem(place, () => scroll.Top + i < offered.Count ? offered[scroll.Top + i] : 0);
        return new(view.Root, place == null ? null : PageKit.Picture(place, "Icon"), view.Text(Slot + "ITEM_NAME"), make);
    }

    /// <summary>Explains an item while its place is held or a mouse rests on it.</summary>
    void ExplainItem(UiRect place, Func<uint> item)
    {
        ControlHold.On(ZyrUi.Touchable(place).Owner, () =>
        {
            if (ItemOf(item()) is not { } row)
                return false;
            tooltip.Show(place, items.TooltipText(new() { Ref = row, RefItemId = row.Id }));
            return true;
        }, tooltip.Hide)!.By = ControlHold.Trigger.HoldOrRest;
    }

    FortressRequest Request(byte smithKind, uint item) => new()
    {
        // The trainer's kinds follow the smith's in the same order.
        Kind = (byte)(smithKind + (trains ? FortressNpc.KindTrainerInfo - FortressNpc.KindSmithInfo : 0)), Npc = npc, Fortress = fortress, Item = item,
    };

    void AskMake(uint item)
    {
        var request = Request(FortressNpc.KindSmithMake, item);
        Feature.Boxes?.MakeItem(NameOf(item), count => Feature.Send(request with { Count = count }));
    }

    void AskCancel()
    {
        var request = Request(FortressNpc.KindSmithCancel, making.Item);
        Feature.Boxes?.MakeItemCancel(NameOf(making.Item), making.Count, () => Feature.Send(request));
    }

    void Fetch() => Feature.Send(Request(FortressNpc.KindSmithTake, making.Item) with { Count = making.Count, MaxStack = ItemOf(making.Item)?.Item?.MaxStack ?? 0 });
}
