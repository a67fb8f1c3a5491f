using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// How it fares.
public sealed partial class ZyrCosWindow
{
    const string Info = "GDR_COS_INFO_";
    const double MostPercent = 99.99;

    static readonly string[] rentalControls = ["TIME_WND", "TIME_STA", "TIME"], values = ["LEVEL", "HIT", "PHYATT", "PHYDEF", "PARRY", "MAGATT", "MAGDEF"];
    static readonly Vector4 weak = HudKit.Argb(CosInfo.HungryColor);

    CosGauge? hp, hunger, experience;
    ZyrCosTimedRows? timed;
    Button? nameButton;

    /// <summary>The player wants to name his pet.</summary>
    public Action<CosInfo>? AskName { get; init; }

    // How long a gathering pet is rented for, and what it has for a time: null for what it hasn't.
    public Func<CosInfo, string?>? RentTime { get; set; }
    public Func<CosInfo, string?>? SkillTime { get; set; }
    public Func<CosInfo, string?>? InventoryTime { get; set; }

    void BuildInfo(PcWindow page)
    {
        (hp, hunger, experience) = (CosGauge.Of(page.Find(Info + "HP_GAUGE")), CosGauge.Of(page.Find(Info + "HGP_GAUGE")), CosGauge.Of(page.Find(Info + "EXP_GAUGE")));
        timed = new(Context, page.Find(Info + "TIME_WND")?.ParentRect ?? page.Root);
        nameButton = page.Use(Info + "NAME_BTN", () =>
        {
            if (Shown is { } pet)
                AskName?.Invoke(pet);
        });
    }

    void ShowInfo(CosInfo pet)
    {
        var (gathers, fights) = (pet.Kind == CosKind.PickPet, pet.Kind == CosKind.AttackPet);
        Say("NAME", ZyrUi.Plain(NameOf(pet)));
        nameButton?.Interactable = JobSuitRules.CanCreateName(pet.IsPet, pet.Name);
        ShowRow("HP", !gathers);
        ShowRow("HGP", fights);
        ShowRow("EXP", fights);
        var rent = gathers ? RentTime?.Invoke(pet) : null;
        foreach (var control in rentalControls)
            Show(control, gathers);
        Show("NONE", !fights);
        foreach (var value in values)
        {
            Show(value + "_STA", fights);
            Show(value + "_DATA", fights);
        }
        Say("TIME", rent);
        timed?.Show(gathers ? SkillTime?.Invoke(pet) : null, gathers ? InventoryTime?.Invoke(pet) : null);
        if (!gathers)
            ShowHealth(pet);
        if (fights)
            ShowFighter(pet);
    }

    void ShowHealth(CosInfo pet)
    {
        var most = pet.Ref?.MaxHp ?? 0;
        var share = most > 0 ? (double)pet.Hp / most : 1;
        hp?.Set((float)share);
        Say("HP_PERCENT", most > 0 ? $"{pet.Hp}/{most} ({(int)(100 * share)}%)" : "100%");
    }

    void ShowFighter(CosInfo pet)
    {
        hunger?.Set((float)pet.Hgp / CosInfo.FullHgp);
        Say("HGP_PERCENT", $"{Math.Min(100, 1 + 100 * pet.Hgp / CosInfo.FullHgp)}% ({pet.Hgp})");
        var learned = pet.ExpToNext > 0 ? (double)pet.Exp / pet.ExpToNext : 0;
        experience?.Set((float)learned);
        Say("EXP_PERCENT", string.Create(CultureInfo.InvariantCulture, $"{pet.Exp}/{pet.ExpToNext} ({Math.Min(MostPercent, 100 * learned):0.00}%)"));
        Say("LEVEL_DATA", $"{pet.Level}");

        var stats = pet.Stats;
        SayValue("PHYATT_DATA", Range(stats.PhyAtkMin, stats.PhyAtkMax));
        SayValue("PHYDEF_DATA", $"{stats.PhyDef}");
        SayValue("HIT_DATA", $"{stats.HitRatio}");
        SayValue("MAGATT_DATA", Range(stats.MagAtkMin, stats.MagAtkMax));
        SayValue("MAGDEF_DATA", $"{stats.MagDef}");
        SayValue("PARRY_DATA", $"{stats.ParryRatio}");

        static string Range(uint least, uint most) => most == 0 ? "0" : $"{least} ~ {most}";

        // Hungry ones are weak.
        void SayValue(string control, string text)
        {
            Say(control, text);
            pages[PageInfo].Text(Info + control)?.Color = pet.Hungry ? weak : Vector4.One;
        }
    }

    void ShowRow(string row, bool visible)
    {
        Show($"STAT_{row}_WND", visible);
        Show(row + "_GAUGE", visible);
        Show(row + "_STA", visible);
        Show(row + "_PERCENT", visible);
    }

    void Show(string control, bool visible) => pages[PageInfo].Find(Info + control)?.Owner.ActiveSelf = visible;

    void Say(string control, string? text) => pages[PageInfo].SetText(Info + control, text);
}
