using System.Globalization;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Sets what the shops around a fortress take for the guild that holds it, and fetches the gold.</summary>
sealed class FortressTaxWindow(WindowContext context, ZyrFortressFeature feature) : FortressWindowBase(context, feature, "Fortress taxes", 358, 481)
{
    const string Prefix = "GDR_TAX_MANAGEMENT_", Change = Prefix + "TAXCHANGE_SLOT_";

    /// <summary>The kinds of shops, by their bits.</summary>
    static readonly string[] stores = ["SMITH", "ARMOR", "ETC", "POTION", "PORTAL", "SPECIAL", "WARP"];

    readonly PcCheck?[] taxed = new PcCheck?[stores.Length];
    FortressTaxRange range = FortressTaxRange.Current;
    PcScrollBar? slider;
    Button? modify, collect;
    uint npc, fortress;
    short rate;
    ulong pool;

    /// <summary>The player has moved the slider since the window was last told the rate.</summary>
    bool isChosen;

    protected override string LayoutFile => "iftaxmanagement.txt";
    protected override IReadOnlyList<string> Sections => ["Create", "TexListSlot", "TexChangeSlot", "TaxLevySlot"];
    protected override string Title => Context.Say("SN_FORTRESS_MANAGER_TAX", "Taxes");

    FortressRow? Row => Feature.Data.Fortress(fortress);
    string FortressName => Row is { } row ? Context.Text(row.NameKey) ?? "" : "";
    short Chosen => (short)((slider?.Value ?? 0) + range.Min);

    public void Show(uint manager, FortressAnswer told)
    {
        (npc, fortress, rate, pool, range) = (manager, told.Fortress, told.Tax, told.Gold, FortressTaxRange.Current);
        Open();
        slider?.SetRange(0, range.Span, 1, keepValue: false);
        ShowRate();
    }

    public void TaxChanged(short newRate)
    {
        rate = newRate;
        ShowRate();
        Feature.Say(FortressNpc.TaxChangeCompleteKey, "Tax rate of [%s] has been changed to [%d]%%.", FortressName, rate);
    }

    public void Levied(ulong gold)
    {
        pool -= Math.Min(pool, gold);
        ShowRate();
    }

    protected override void Built(PcWindow window)
    {
        slider = window.Slider(Change + "SLIDERCTRL");
        if (slider != null)
        {
            slider.UseSmallArrows();
            slider.Layout(0, 0, 270, 0, 20, 2, 234);
            slider.ValueChanged += _ =>
            {
                isChosen = true;
                Changed();
            };
        }
        for (var i = 0; i < stores.Length; i++)
        {
            taxed[i] = window.Check($"{Prefix}TAXLIST_SLOT_{stores[i]}_CHECKBOX");
            taxed[i]?.Interactable = false;
        }
        modify = window.Use(Change + "MODIFY_BTN", AskChange);
        collect = window.Use(Prefix + "TAXLEVY_SLOT_COLLECT_BTN", AskLevy);
        Explain(window, Prefix + "FRAME_TARGET_STA", "UIIT_MSG_TP_FORT_TAX_TARGET");
        Explain(window, Prefix + "FRAME_CONTROL_STA", "UIIT_MSG_TP_FORT_TAX_CHANGE");
        Explain(window, Prefix + "FRAME_GET_STA", "UIIT_MSG_TP_FORT_TAX_LEVY");
    }

    protected override void Redraw(PcWindow window)
    {
        PageKit.Set(window.Text(Prefix + "TAXLIST_SLOT_REGION_DATA_STA"), FortressName);
        for (var i = 0; i < stores.Length; i++)
            taxed[i]?.SetWithoutNotify((Row?.TaxedStores >> i & 1) == 1);

        // The marks between belong to the game's own range.
        Mark("MIN_STA", range.Min);
        Mark("SMIN_STA", range.Brenx ? null : range.Min / 2);
        Mark("CENTER_STA", 0);
        Mark("SMAX_STA", range.Brenx ? null : range.Max / 2);
        Mark("MAX_STA", range.Max);
        PageKit.Set(window.Text(Change + "PERCENT_STA"), "%");
        PageKit.Set(window.Text(Change + "REGION_DATA_STA"), (isChosen ? Chosen : rate).ToString(CultureInfo.InvariantCulture));
        PageKit.Set(window.Text(Prefix + "TAXLEVY_SLOT_TEX_DATA_STA"), pool.ToString(CultureInfo.InvariantCulture));
        var isCommander = Feature.MyPost == FortressNpc.PostCommander;
        CommunityUi.Enable(modify, isCommander);
        CommunityUi.Enable(collect, isCommander);

        void Mark(string control, int? percent) => PageKit.Set(window.Text(Change + control), percent is { } shown ? string.Create(CultureInfo.InvariantCulture, $"{shown}%") : "");
    }

    protected override void Closed() => Feature.Boxes?.Close();

    /// <summary>The present rate may lie outside what the slider allows.</summary>
    void ShowRate()
    {
        slider?.SetValueWithoutNotify(rate - range.Min);
        isChosen = false;
        Changed();
    }

    void AskChange()
    {
        var request = new FortressRequest { Kind = FortressNpc.KindTaxChange, Npc = npc, Fortress = fortress, NewTax = Chosen };
        Feature.Boxes?.TaxModify(FortressName, rate, Chosen, () =>
        {
            if (request.NewTax == rate)
                Feature.Say(FortressNpc.SameTaxKey, "You are not allowed to change the tax rate to an identical rate.");
            else
                Feature.Send(request);
        });
    }

    void AskLevy()
    {
        var request = new FortressRequest { Kind = FortressNpc.KindTaxLevy, Npc = npc, Fortress = fortress };
        Feature.Boxes?.TaxLevy(pool, gold => Feature.Send(request with { Levy = gold }));
    }
}
