using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Asks how many of a stack to take.</summary>
public sealed class DivideBox(WindowContext context) : TypingBox(context.Root, context.Layouts, context.Text, context.Scale)
{
    const int FieldLimit = 19;

    PcEdit? field;
    int most;
    Action<int>? answer;

    /// <returns>False for what can't be divided.</returns>
    public bool Open(ZyrItem item, string? name, Action<int> ok)
    {
        Close();
        most = DivideBoxRules.Most(item);
        if (most < 1 || !Show("Divide box", DivideBoxRules.Width, DivideBoxRules.Height, Say(DivideBoxRules.TitleKey, "Input window"), () => Build(item, name),
            new(DivideBoxRules.OffsetX, -DivideBoxRules.OffsetY)))
            return false;
        answer = ok;
        field?.Text = DivideBoxRules.FirstCount;
        field?.Focus();
        return true;
    }

    public override void Confirm()
    {
        if (!IsOpen)
            return;
        var (count, taken) = (DivideBoxRules.Count(field?.Text, most), answer);
        Close();
        if (count > 0)
            taken?.Invoke(count);
    }

    private protected override void Forget() => (answer, field) = (null, null);

    void Build(ZyrItem item, string? name)
    {
        const string Prefix = "GDR_MBDC_";
        var window = Section(DivideBoxRules.Layout, DivideBoxRules.Section);
        ShowIcon(window.Find(Prefix + "STATIC_ICON"), IconOf(item));
        window.SetText(Prefix + "STATIC_NAMEBOARD", ZyrUi.Plain(name));
        window.SetText(Prefix + "STATIC_CURRENT_AMOUNT", DivideBoxRules.Held(item));
        OnClick(window, Prefix + "BTN_OK", Confirm);
        OnClick(window, Prefix + "BTN_CANCEL", Close);
        field = window.Edit(Prefix + "STATIC_DIVIDE_AMOUNT_EDIT");
        var largest = (ulong)most;
        Take(field, FieldLimit, NumPadKind.Quantity, 0, largest, maxKey: true, typed => MoneyBoxRules.Normalize(typed, largest, 0, cutLeast: false));
    }
}
