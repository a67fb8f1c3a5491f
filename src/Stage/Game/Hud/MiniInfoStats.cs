/*
 * Fills the fold-out list of the player's attributes, attack, defence and ratios. The constructor
 * moves the list's controls out of the panel's window under a root of its own, which stays hidden
 * until Toggle, and captions them. Set then writes the values into labels found by name; a label
 * that the window lacks is skipped.
 */
using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The figures that fold out below the player's own panel.</summary>
sealed class MiniInfoStats
{
    const int Background = 21;

    /// <summary>
    /// Ids 21 to 33, 35 to 38 and 52 to 55; 34 is left out.
    /// </summary>
    static readonly int[] panelIds = [.. Enumerable.Range(Background, 13), .. Enumerable.Range(35, 4), .. Enumerable.Range(52, 4)];

    /// <summary>
    /// Control completes two names: STR gives GDR_PMI_TXT_STR for the caption and
    /// GDR_PMI_TXT_STRDAT for the value.
    /// </summary>
    static readonly (string Control, string Key, string Word)[] captions =
    [
        ("STR", "PARAM_STR", "Str"), ("INT", "PARAM_INT", "Int"),
        ("PHYATT", "UIIT_STT_PHYSICAL_ATTACK", "Phy. atk"), ("PHYDEF", "UIIT_STT_PHYSICAL_DEFENCE", "Phy. def."),
        ("MAGATT", "UIIT_STT_MAGICAL_ATTACK", "Mag. atk"), ("MAGDEF", "UIIT_STT_MAGICAL_DEFENCE", "Mag. def."),
        ("PHYBAL", "UIIT_STT_PHYSICAL_BALANCE", "Phy. balance"), ("MAGBAL", "UIIT_STT_MAGICAL_BALANCE", "Mag. balance"),
        ("HIT", "UIIT_STT_HIT_RATIO", "Hit rate"), ("PARRY", "UIIT_STT_PARRY_RATIO", "Parry ratio"),
    ];

    readonly PcWindow window;
    CharacterStats? last;
    int lastLevel = -1;

    public MiniInfoStats(PcWindow window, HudKit kit)
    {
        this.window = window;
        Root = ZyrUi.Rect(window.Root, "Figures");
        Root.Owner.ActiveSelf = false;
        var (at, size) = window.ById.TryGetValue(Background, out var background) ? (background.AnchoredPosition, background.SizeDelta) : default;
        Root.Hang(new(0, 1), at, size);
        foreach (var id in panelIds)
            if (window.ById.TryGetValue(id, out var control))
            {
                control.Owner.Attach(Root.Owner);
                // Root now stands where the background stood, so its offset is taken off to keep
                // each control in place: with the background at (4, −40), a control at (10, −50)
                // moves to (6, −10).
                control.AnchoredPosition -= at;
                control.Owner.ActiveSelf = true;
            }
        background?.Owner.Get<Graphic>()?.TakesTouches = true;
        foreach (var (control, key, word) in captions)
        {
            var caption = Label("GDR_PMI_TXT_" + control);
            kit.Keyed(caption, key, word);
            HudKit.Shade(caption);
            HudKit.Shade(Label($"GDR_PMI_TXT_{control}DAT"));
        }
    }

    /// <summary>All of them, on their ground.</summary>
    public UiRect Root { get; }

    public void Set(CharacterStats? stats, int level)
    {
        // The level counts too, since both balances are worked out from it.
        if (stats == null || level == lastLevel && stats == last)
            return;
        (last, lastLevel) = (stats, level);
        Write("STR", $"{stats.Strength}");
        Write("INT", $"{stats.Intellect}");
        Write("PHYATT", $"{stats.PhyAtkMin} ~ {stats.PhyAtkMax}");
        Write("PHYDEF", $"{stats.PhyDef}");
        Write("MAGATT", $"{stats.MagAtkMin} ~ {stats.MagAtkMax}");
        Write("MAGDEF", $"{stats.MagDef}");
        Write("HIT", $"{stats.HitRate}");
        Write("PARRY", $"{stats.ParryRate}");
        Write("PHYBAL", $"{HudRules.PhysicalBalance(stats.Strength, level)} %");
        Write("MAGBAL", $"{HudRules.MagicalBalance(stats.Intellect, level)} %");

        // Taking a FormattableString delays the formatting until here, where the culture is fixed;
        // a plain string parameter would arrive already formatted in the user's culture.
        void Write(string control, FormattableString text)
        {
            if (Label($"GDR_PMI_TXT_{control}DAT") is { } label)
                label.Text = text.ToString(CultureInfo.InvariantCulture);
        }
    }

    public void Toggle() => Root.Owner.ActiveSelf = !Root.Owner.ActiveSelf;

    /// <summary>
    /// Inactive labels must be found as well, because the root is hidden during construction and
    /// whenever the list is folded.
    /// </summary>
    PcText? Label(string control) => window.Find(control)?.Owner.GetBelow<PcText>(inactiveToo: true);
}
