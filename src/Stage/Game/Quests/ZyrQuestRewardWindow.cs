using System.Globalization;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What a finished quest gives, with the items from which the player picks.</summary>
public sealed class ZyrQuestRewardWindow(WindowContext context) : GameWindow(context)
{
    public const string ControlFile = "quest_re.2dt";

    const int TextLineHeight = 16, GoldSlots = 4, GoldPerRow = 2, EdgeFrames = 9;
    const float EdgeFrameSeconds = 0.05f;
    // Without a part, what stands below it moves up and what stands above it grows. Desktop pixels.
    const int NoRewardGrowth = 147, NoGoldLift = 61;
    const string EdgePicture = @"interface\pet\pt_edge_effect.ddj";
    const uint White = 0xFFFFFFFF;

    // Controls of the file.
    const int TalkId = 96, BackdropId = 16, TilesId = 17, AcceptId = 38, GoldBoxId = 121, ItemBoxId = 120, ScrollId = 40,
        FirstGoldId = 99, LabelId = 44, ValueId = 50, FirstItemId = 301;

    readonly TradeUi ui = new(context.Root, context.Data, context.Layouts, context.Text, context.Scale);
    readonly List<(UiRect Rect, PcText? Label, PcText? Value)> values = [];
    readonly List<PcSlot> slots = [];
    readonly List<Picture> edges = [];
    readonly List<(UiRect Rect, Vector2 Size)> growing = [];
    readonly List<QuestTextLine> lines = [];
    List<(string Key, string Fallback, uint Value)> valueLines = [];
    QuestRewardConfirm? confirm;
    TradeTooltip tooltip = null!;
    PcTextList talk = null!;
    UiRect? goldBox, itemBox;
    PcScrollBar? goldBar, itemBar;
    Vector2 itemBoxPlace;
    int goldTop, itemTop;
    bool closesQuietly;

    /// <summary>Quest and picked items.</summary>
    public Action<uint, IReadOnlyList<uint>>? Choose { get; set; }
    public Action? ClosedByPlayer { get; set; }

    /// <summary>Told why something can't be picked or accepted.</summary>
    public Action<string>? Refused { get; set; }

    public bool ConfirmShown => confirm is { IsOpen: true };

    /// <summary>0 while it is closed.</summary>
    public uint QuestId { get; private set; }
    public QuestRewardChoice Choice { get; private set; } = new();

    /// <param name="text">Gives the texts of the quests.</param>
    /// <param name="place">A window whose place it takes.</param>
    public void Show(QuestRewardOffer offer, QuestInfo? quest, QuestRewardChoice choice, Func<string, string?> text, UiRect? place)
    {
        Open();
        if (!IsOpen)
            return;
        confirm?.Close();
        tooltip.Hide();
        (QuestId, Choice, goldTop, itemTop) = (offer.QuestId, choice, 0, 0);
        lines.Clear();
        QuestMarkup.Lines(NpcTalk.Lookup(text, offer.TextKey) ?? Context.Say(offer.TextKey, ""), White, lines, QuestMarkup.MaxLines);
        talk.Clear();
        foreach (var line in lines)
            talk.AddLine(line.Text, HudKit.Argb(line.Color), line.Bold);
        talk.ScrollTo(0);

        var reward = quest?.Reward;
        var gives = reward is { HasReward: true };
        foreach (var (rect, size) in growing)
            rect.SizeDelta = size + new Vector2(0, gives ? 0 : MathF.Round(NoRewardGrowth * Context.Scale));
        valueLines = QuestProtocol.RewardValueLines(reward);
        CommunityUi.Show(goldBox, gives && reward!.HasGoldBlock);
        CommunityUi.Show(itemBox, gives && reward!.HasItemChoice);
        itemBox?.AnchoredPosition = itemBoxPlace + new Vector2(0, gives && reward!.HasGoldBlock ? 0 : MathF.Round(NoGoldLift * Context.Scale));
        SetRange(goldBar, valueLines.Count, GoldPerRow, GoldSlots);
        SetRange(itemBar, choice.Items.Count, QuestRewardChoice.SlotsPerRow, QuestRewardChoice.SlotsShown);
        Changed();
        if (place is { Owner: { Gone: false, IsActive: true } })
        {
            (Window!.Root.AnchorMin, Window.Root.AnchorMax, Window.Root.Pivot, Window.Root.AnchoredPosition) = (place.AnchorMin, place.AnchorMax, place.Pivot, place.AnchoredPosition);
            PcDragArea.KeepInside(Window.Root);
        }
        else
            PcWindowPlace.Centre(Window!.Root);
    }

    /// <summary>Closes it without a word to anybody.</summary>
    public void CloseQuietly()
    {
        closesQuietly = true;
        Close();
        closesQuietly = false;
    }

    /// <summary>Lets the edges of the picked items run.</summary>
    public void Tick()
    {
        if (!IsOpen)
            return;
        var frame = (int)(Clock.UnscaledTime / EdgeFrameSeconds);
        for (var i = 0; i < edges.Count; i++)
            if (edges[i].IsEnabled)
                edges[i].Part = new Area((frame + i) % EdgeFrames / (float)EdgeFrames, 0, 1f / EdgeFrames, 1);
    }

    /// <summary>The question about the picked items closes first, by its own buttons.</summary>
    public override void CloseByPlayer()
    {
        if (!ConfirmShown)
            Close();
    }

    public override void Dispose()
    {
        closesQuietly = true;
        confirm?.Dispose();
        base.Dispose();
    }

    protected override PcWindow Build() => CommunityUi.Build(Context, ControlFile, null, "Reward");

    protected override void Built(PcWindow window)
    {
        values.Clear();
        slots.Clear();
        edges.Clear();
        growing.Clear();
        var root = window.Root;
        // The player compares the rewards.
        tooltip = new(root, Context.Scale) { Beside = root };
        var words = window[$"#{TalkId}"] ?? throw new FormatException($"{ControlFile} has no place for the talk");
        words.Owner.ActiveSelf = false;
        var text = ZyrUi.Rect(words.ParentRect!, "NPC text");
        (text.AnchorMin, text.AnchorMax, text.Pivot, text.SizeDelta, text.AnchoredPosition) = (words.AnchorMin, words.AnchorMax, words.Pivot, words.SizeDelta, words.AnchoredPosition);
        talk = PcTextList.Create(text, 0, Alignment.UpperLeft, Context.Scale, TextLineHeight)!;
        talk.MaxLines = QuestMarkup.MaxLines;
        foreach (var rect in new[] { text, window.Find($"#{BackdropId}"), window.Find($"#{TilesId}") })
            if (rect != null)
                growing.Add((rect, rect.SizeDelta));
        window.Use($"#{AcceptId}", Accept);

        goldBox = window[$"#{GoldBoxId}"];
        for (var i = 0; i < GoldSlots; i++)
            if (CommunityUi.Child(goldBox, FirstGoldId + i) is { } row)
                values.Add((row, CommunityUi.Label(CommunityUi.Child(row, LabelId), Alignment.MiddleLeft), CommunityUi.Label(CommunityUi.Child(row, ValueId), Alignment.MiddleLeft)));
        itemBox = window[$"#{ItemBoxId}"];
        itemBoxPlace = itemBox?.AnchoredPosition ?? default;
        for (var i = 0; i < QuestRewardChoice.SlotsShown; i++)
            if (CommunityUi.Child(itemBox, FirstItemId + i) is { } place)
                AddSlot(place, i);
        goldBar = Bar(goldBox, row => goldTop = row);
        itemBar = Bar(itemBox, row => itemTop = row);
    }

    protected override void Redraw(PcWindow window)
    {
        for (var i = 0; i < values.Count; i++)
        {
            var line = goldTop * GoldPerRow + i;
            CommunityUi.Show(values[i].Rect, line < valueLines.Count);
            if (line >= valueLines.Count)
                continue;
            values[i].Label?.Text = Context.Say(valueLines[line].Key, valueLines[line].Fallback);
            values[i].Value?.Text = valueLines[line].Value.ToString(CultureInfo.InvariantCulture);
        }
        PcSlot.ResetBadgeLocks(slots);
        for (var i = 0; i < slots.Count; i++)
        {
            var row = RowOf(i);
            var item = row < Choice.Items.Count ? ItemOf(Choice.Items[row]) : null;
            slots[i].Set(item, TradeUi.ShowsCount(item));
            slots[i].Mark = TradeUi.MarkOf(item);
            edges[i].IsEnabled = Choice.IsPicked(row) && edges[i].Texture != null;
        }
    }

    protected override void Closed()
    {
        confirm?.Close();
        tooltip.Hide();
        QuestId = 0;
        if (!closesQuietly)
            Handlers.Run(ClosedByPlayer, "when a reward was closed");
    }

    /// <summary>The question about the picked items closes first.</summary>
    protected override bool TakeEscape()
    {
        if (ConfirmShown)
            confirm!.Close();
        else
            Close();
        return true;
    }

    /// <summary>As it will be given.</summary>
    internal static ZyrItem ItemOf(QuestRewardChoiceItem item)
    {
        var given = new ZyrItem { Ref = item.Item, RefItemId = item.RefItemId, Stack = item.Count };
        given.Durability = ShopGood.BoughtDurability(given);
        return given;
    }

    int RowOf(int slot) => itemTop * QuestRewardChoice.SlotsPerRow + slot;

    void AddSlot(UiRect place, int number)
    {
        slots.Add(new(place, (byte)number, null, Context.Scale, _ => Tapped(number)) { BadgeLock = AlchemyData.BadgeLock });
        var edge = ZyrUi.Fill(ZyrUi.Rect(place, "Picked")).Owner.Add<Picture>(static picture => (picture.Texture, picture.TakesTouches) = (ZyrUiTextures.Get(EdgePicture), false));
        edge.IsEnabled = false;
        edges.Add(edge);
    }

    PcScrollBar? Bar(UiRect? box, Action<int> scrolled)
    {
        var bar = CommunityUi.Get<PcScrollBar>(CommunityUi.Child(box, ScrollId));
        bar?.ValueChanged += row =>
        {
            scrolled(row);
            Changed();
        };
        return bar;
    }

    static void SetRange(PcScrollBar? bar, int count, int perRow, int shown)
    {
        bar?.SetRange(0, Math.Max(0, (count + perRow - 1) / perRow - shown / perRow), 1, keepValue: false);
        bar?.SetValueWithoutNotify(0);
    }

    void Tapped(int number)
    {
        var row = RowOf(number);
        if (row >= Choice.Items.Count)
        {
            tooltip.Hide();
            return;
        }
        if (!ConfirmShown)
        {
            if (!Choice.Tap(row, out var refusal) && refusal != null)
                Refused?.Invoke(Context.Say(refusal, "You cannot select more."));
            Changed();
        }
        tooltip.Show(slots[number].Rect, ui.TooltipText(ItemOf(Choice.Items[row])));
    }

    void Accept()
    {
        if (ConfirmShown)
            return;
        tooltip.Hide();
        switch (Choice.Check())
        {
            case QuestRewardCheck.Ready when Choice.PickCount == 0:
                Choose?.Invoke(QuestId, []);
                // After such a reward the NPC waits for the player's goodbye.
                Close();
                break;
            case QuestRewardCheck.Ready:
                confirm ??= new(Context, ui, Take);
                if (!confirm.Ask(Choice, Window!.Root))
                    Take();
                break;
            case var check:
                Refused?.Invoke(Context.Say(QuestRewardChoice.CheckKey(check), check == QuestRewardCheck.NothingPicked ? "You must select your reward." : "You must select all items."));
                break;
        }
    }

    void Take()
    {
        if (!IsOpen || Choice.Check() != QuestRewardCheck.Ready)
            return;
        var (quest, items) = (QuestId, Choice.PickedIds.ToArray());
        CloseQuietly();
        Choose?.Invoke(quest, items);
    }
}
