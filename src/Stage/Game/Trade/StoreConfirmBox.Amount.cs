using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Trade;

// How many: typed, or chosen with the arrows.
public sealed partial class StoreConfirmBox
{
    /// <summary>What stands there at first when something is bought; a sale begins with all that can go.</summary>
    const int FirstToBuy = 1;

    const int CountDigits = NumPadInput.MaxDigits;

    static readonly string[] countParts =
        ["GDR_MBS_CONFIRM_EDIT_COUNT", "GDR_MBS_CONFIRM_STA_COUNT", "GDR_MBS_CONFIRM_BUY_BLACKSQUARE_6", "GDR_MBS_CONFIRM_EDIT_BG6"];

    readonly List<Button> arrows = [];
    PcEdit? countField;
    int first, max;

    /// <summary>The count that shows; the largest one for what is no number.</summary>
    public int Count => countField == null ? first : countField.Text is not { Length: > 0 } typed ? 0
        : long.TryParse(typed, NumberStyles.None, CultureInfo.InvariantCulture, out var count) ? (int)Math.Min(count, int.MaxValue) : max;

    // Whoever stores a single thing has no count to choose.
    bool HidesCount(ZyrItem? item) => kind == Kind.StoragePut && !TradeUi.IsStack(item);

    void Start(int count, Action<int> ok)
    {
        (answer, first) = (ok, count);
        SetCount(count, opening: true);
        if (countField is { Interactable: true })
            countField.Focus();
    }

    void SetCount(int count, bool opening = false)
    {
        countField?.Text = count.ToString(CultureInfo.InvariantCulture);
        ShowPrice(count, opening);
    }

    void ConnectCount(PcWindow window, string prefix)
    {
        countField = window.Edit(prefix + "EDIT_COUNT");
        Take(countField, CountDigits, NumPadKind.Quantity, 0, (ulong)max, maxKey: true, Typed);
        // Other requests move all there is.
        var hasArrows = kind is Kind.Buy or Kind.Sell;
        countField?.Interactable = hasArrows;
        foreach (var (arrow, step) in new[] { ("SPINBTN_UP", 1), ("SPINBTN_DOWN", -1) })
        {
            window.Find(prefix + arrow)?.Owner.ActiveSelf = hasArrows;
            if (!hasArrows || window.Find<Button>(prefix + arrow) is not { } button)
                continue;
            button.Clicked += () => SetCount(Math.Clamp(Count + step, 0, max));
            arrows.Add(button);
        }
    }

    string Typed(string typed)
    {
        if (typed.Length == 0 && kind == Kind.Buy)
            return typed;
        var count = Math.Min(Count, max);
        ShowPrice(count);
        return Count > max ? count.ToString(CultureInfo.InvariantCulture) : typed;
    }
}
