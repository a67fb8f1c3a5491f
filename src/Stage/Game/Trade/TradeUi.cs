using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Trade;

/// <summary>What a set of windows with items shares: frames, texts, boxes and tooltips. Each set makes its own.</summary>
public sealed partial class TradeUi
{
    const float UsualScale = ZyrUi.WorldScale;

    readonly Func<string, string?>? text;
    ZyrMessageBox? ownBox;

    static TradeUi() => ClientFiles.Reloaded += static () => TooltipData = null!;

    public TradeUi(UiRect? parent, GameData? data, InterfaceRegistry? layouts, Func<string, string?>? text, float scale)
    {
        (Parent, Data, Layouts, Scale) = (parent, data, layouts ?? SharedLayouts, scale > 0 ? scale : UsualScale);
        this.text = text;
        (TextLookup, PriceLookup) = (key => Find(key), PriceText);
    }

    /// <summary>What item tooltips read, loaded once until the game files change.</summary>
    public static ItemTooltipData TooltipData { get => field ??= LoadTooltips(); private set; }
    public static InterfaceRegistry SharedLayouts => ZyrHud.SharedRegistry;

    public UiRect? Parent { get; }
    public GameData? Data { get; }
    public InterfaceRegistry Layouts { get; }
    public float Scale { get; }

    public Func<string, string?> TextLookup { get; }

    /// <summary>The same for prices, whose words may also stand among the names.</summary>
    public Func<string, string?> PriceLookup { get; }

    /// <summary>The world's question box.</summary>
    public IMessageBox? Questions { get; set; }

    /// <summary>That one, else an own one.</summary>
    public IMessageBox Box => Questions ?? (ownBox ??= new(Parent, Layouts, TextLookup, Scale));
    public MoneyBox Money => field ??= new(Host(), Layouts, TextLookup, Scale);
    public StoreConfirmBox Confirm => field ??= new(Host(), Layouts, TextLookup, Scale);

    /// <summary>The player's level, by which items are judged.</summary>
    public Func<int>? MyLevel { get; set; }

    /// <summary>What the player wears, to compare with.</summary>
    public Func<int, ZyrItem?>? Equipped { get; set; }

    public string Text(string? key, string? fallback) => Find(key) ?? fallback ?? "";

    /// <summary>The words of prices may also stand among the names.</summary>
    public string? PriceText(string? key) => key?.StartsWith("SN_", StringComparison.Ordinal) == true ? Data?.Names?.Get(key) : Find(key);

    /// <summary>Asks for a number from 1 to the most.</summary>
    /// <param name="notice">Told why when something else was typed.</param>
    public void AskNumber(string prompt, ulong max, string? initial, Action<ulong>? done, Action<string>? notice, NumPadKind kind)
    {
        if (max == 0 || done == null)
            return;
        var digits = max.ToString(CultureInfo.InvariantCulture).Length;
        // Room for the marks between thousands.
        var limit = Math.Min(TradeInput.MaxDigits, digits + digits / 3);
        prompt += string.Create(CultureInfo.InvariantCulture, $"\n(1 \u2013 {max:N0})");
        if (Box is ZyrMessageBox box)
            box.AskNumber(null, prompt, initial ?? "", null, Answer, limit, kind, 1, (long)Math.Min(max, NumPadInput.MaxValue));
        else
            Box.AskText(prompt, initial ?? "", null, Answer, limit, numeric: true);

        void Answer(string? typed)
        {
            if (typed == null)
                return;
            if (TradeInput.TryParse(typed, max, out var value))
                done(value);
            else
                notice?.Invoke(Text("UIIT_MSG_STRGERR_SPECIFY_POSITIVE_NUMBER_ONLY", "Invalid numbers"));
        }
    }

    /// <param name="title">The usual one without it.</param>
    public void Ask(string? title, string text, string? yes, string? no, Action<bool> answer)
    {
        if (Box is ZyrMessageBox box)
            box.Ask(title, text, yes, no, answer);
        else
            Box.Ask(text, yes, no, answer);
    }

    /// <summary>The same, but a number is asked only once at a time.</summary>
    public void AskNumbered(int box, string? title, string text, string? yes, string? no, Action<bool> answer)
    {
        if (Box is ZyrMessageBox numbered)
            numbered.AskNumbered(box, title, text, yes, no, answer);
        else
            Box.Ask(text, yes, no, answer);
    }

    static ItemTooltipData LoadTooltips()
    {
        try
        {
            return ItemTooltipData.Load(ClientFiles.Files);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] trade tooltip data: {failure.Message}");
            return ItemTooltipData.Empty;
        }
    }

    string? Find(string? key) =>
        key != null && Handlers.Ask(text, key, null, $"to give the text {key}") is { Length: > 0 } found && found != key ? found : null;

    UiRect Host() => Parent ?? throw new InvalidOperationException("Boxes need a parent");
}
