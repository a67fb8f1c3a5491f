using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Alchemy;

/// <summary>A page of the alchemy window with places for items, a text that helps, and a gauge.</summary>
sealed class AlchemySlotPage
{
    const int Help = 18, Gauge = 21, LineHeight = 20;
    const uint White = uint.MaxValue;

    readonly UiRect page;
    readonly PcSlot?[] slots;
    readonly Picture?[] closed;
    readonly PcTextList? help;
    readonly CosGauge? gauge;
    readonly List<QuestTextLine> scratch = [];
    string shownHelp = "";

    /// <param name="ids">Of the places in the layout.</param>
    /// <param name="slotMade">Connects a new place.</param>
    public AlchemySlotPage(UiRect page, IReadOnlyList<int> ids, float scale, Action<int> tapped, Action<PcSlot, int> slotMade)
    {
        this.page = page;
        (slots, closed) = (new PcSlot?[ids.Count], new Picture?[ids.Count]);
        for (var i = 0; i < ids.Count; i++)
        {
            if (AlchemyUi.Child(page, ids[i]) is not { } rect)
                continue;
            var at = i;
            closed[i] = ZyrUi.Fill(ZyrUi.Rect(rect, "Closed")).Owner.Add<Picture>(static picture =>
                (picture.Texture, picture.TakesTouches) = (ZyrUiTextures.Get(BrenxLookOptions.AlchemySlotPicture), false));
            if (closed[i]!.Texture == null)
                closed[i]!.Color = default;
            slots[i] = new(rect, (byte)i, null, scale, _ => tapped(at)) { BadgeLock = AlchemyData.BadgeLock };
            slotMade(slots[i]!, i);
        }
        help = PcTextList.Create(AlchemyUi.Child(page, Help), 0, Alignment.UpperLeft, scale, LineHeight);
        help?.IndentAfterBreak = false;
        gauge = CosGauge.Of(AlchemyUi.Child(page, Gauge));
        gauge?.Set(0);
    }

    public bool IsShown { set => page.Owner.ActiveSelf = value; }

    public UiRect? RectOf(int slot) => slot >= 0 && slot < slots.Length ? slots[slot]?.Rect : null;

    public void ResetBadgeLocks() => PcSlot.ResetBadgeLocks(slots);

    /// <param name="isClosed">The place takes nothing now.</param>
    public void Show(int slot, ZyrItem? item, bool isClosed)
    {
        if (slot >= slots.Length || slots[slot] is not { } shown)
            return;
        shown.Set(item, item?.Ref?.SlotShowsCount == true, showBadge: true);
        closed[slot]!.IsEnabled = isClosed;
    }

    public void ShowGauge(float fraction) => gauge?.Set(fraction);

    public void ShowHelp(string text)
    {
        if (help == null || shownHelp == text)
            return;
        shownHelp = text;
        help.Alignment = text.Contains("<center>", StringComparison.OrdinalIgnoreCase) ? Alignment.UpperCenter : Alignment.UpperLeft;
        AlchemyUi.ShowSml(help, text, White, scratch);
    }
}
