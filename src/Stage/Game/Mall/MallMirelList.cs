using ZyrMobile.Stage.Game.Alchemy;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Mall;

/// <summary>How the player's mirel went, and what came as a gift. One of the two lists is open at a time.</summary>
sealed class MallMirelList(WindowContext context)
{
    /// <summary>How long the server may take; then the player can ask again.</summary>
    const double AnswerSeconds = 10;

    Page? bought, received;

    // The server sends the gifts by itself, maybe long before the player wants to see them.
    IReadOnlyList<MallProtocol.MirelListRow> gifts = [];

    /// <summary>Since when the server's answer is awaited; it is asked for one list at a time.</summary>
    double? askedAt;

    public bool IsOpen => bought is { IsOpen: true } || received is { IsOpen: true };

    public void Open(bool isBought)
    {
        // The open one may lie behind the mall.
        if (IsOpen)
            (bought is { IsOpen: true } ? bought : received!).Open();
        else if (isBought)
            (bought ??= new(context, "mirelsearch.2dt", "UIIT_STT_MIRELMALL_BUY_LIST", "UIIT_STT_MIREL_INQUIRY_MONTH_MIREL", Ask)).Open();
        else
            (received ??= new(context, "mirelrecievelist.2dt", "UIIT_STT_MIRELMALL_RECEIVE_LIST", "UIIT_STT_MIREL_INQUIRY_MONTH_GIFT", null)).Open(gifts);
    }

    public void Show(byte kind, IReadOnlyList<MallProtocol.MirelListRow> rows)
    {
        if (kind == MallProtocol.ListBuy)
            askedAt = null;
        else
            gifts = rows;
        (kind == MallProtocol.ListBuy ? bought : received)?.Show(rows);
    }

    /// <summary>The server gave no list.</summary>
    public void Refused()
    {
        askedAt = null;
        bought?.EndWait();
    }

    public void CloseForMall()
    {
        if (askedAt != null)
            context.Send(MallProtocol.MirelList(MallProtocol.ListBuy, MallProtocol.PeriodCancel));
        bought?.Dispose();
        received?.Dispose();
        (bought, received, askedAt) = (null, null, null);
    }

    bool Ask(byte period)
    {
        if (Clock.Real - askedAt < AnswerSeconds || !context.Send(MallProtocol.MirelList(MallProtocol.ListBuy, period)))
            return false;
        askedAt = Clock.Real;
        return true;
    }

    /// <param name="ask">Asks the server for a period; null for a list that it sends by itself.</param>
    sealed class Page(WindowContext context, string file, string titleKey, string helpKey, Func<byte, bool>? ask) : GameWindow(context)
    {
        // Numbers of controls in the layouts.
        const int Period = 10, Search = 12, Scroll = 67, Wait = 194, Help = 400, Sum = 401, Number = 25, Amount = 26, Date = 27;
        const int HelpLines = 4;

        static readonly int[] rowIds = [28, 108, 112, 116, 120, 124, 128, 132, 136, 140, 144];

        /// <summary>The server counts them from 1.</summary>
        static readonly string[] periods = ["UIIT_CTL_MIREL_INQUIRY_ONEDAY", "UIIT_CTL_MIREL_INQUIRY_WEEK", "UIIT_CTL_MIREL_INQUIRY_MONTH", "UIIT_CTL_MIREL_INQUIRY_THREE_MONTH"];

        readonly (PcText? Number, PcText? Amount, PcText? Date)[] cells = new (PcText?, PcText?, PcText?)[rowIds.Length];
        IReadOnlyList<MallProtocol.MirelListRow> rows = [];
        PcText? sum, wait;
        PcCombo? period;
        RowScroll scroll = null!;

        public void Show(IReadOnlyList<MallProtocol.MirelListRow> rows)
        {
            this.rows = rows;
            PageKit.Set(sum, MallRules.Number((ulong)rows.Sum(static row => row.Mirel)) + Context.Say("UIIT_STT_ROLL_OF_CLOTH", "Mirel"));
            EndWait();
            Changed();
        }

        public void Open(IReadOnlyList<MallProtocol.MirelListRow> known)
        {
            Open();
            if (known.Count > 0)
                Show(known);
        }

        public void EndWait() => wait?.Text = "";

        protected override PcWindow Build()
        {
            var window = CommunityUi.Build(Context, file, titleKey, titleKey);
            window.Name = window.Root.Owner.Name = "Mirel list";
            return window;
        }

        protected override void Built(PcWindow window)
        {
            for (var i = 0; i < rowIds.Length; i++)
                if (window[$"#{rowIds[i]}"] is { } row)
                    cells[i] = (Cell(row, Number), Cell(row, Amount), Cell(row, Date));
            sum = Label(window[$"#{Sum}"], Alignment.MiddleLeft);
            wait = Label(window[$"#{Wait}"], Alignment.MiddleCenter);
            PageKit.Set(sum, "");
            EndWait();
            if (window[$"#{Help}"] is { } help)
            {
                List<QuestTextLine> lines = [];
                QuestMarkup.Lines(Context.Say(helpKey, ""), uint.MaxValue, lines, HelpLines);
                PcLayoutBuilder.AddText(help, string.Join('\n', lines.Select(static line => line.Text)), 0, 0, 395, 15, Alignment.MiddleLeft, Vector4.One, Context.Scale);
            }
            scroll = new(window.Scroll($"#{Scroll}"), cells.Length, Changed);
            // What one received is told without asking.
            if (ask == null)
            {
                foreach (var id in (int[])[Period, Search])
                    CommunityUi.Show(window.Find($"#{id}"), false);
                return;
            }
            period = window.Combo($"#{Period}");
            period?.SetItems(periods.Select(key => Context.Say(key, key)));
            period?.SetSelectedWithoutNotify(0);
            if (window.Find<Button>($"#{Search}") is { } search)
                search.Clicked += () =>
                {
                    if (ask((byte)(Math.Max(0, period?.Selected ?? 0) + 1)))
                        wait?.Text = Context.Say("UIIT_MSG_MIREL_INQUIRY_WAIT", "");
                };
        }

        protected override void Redraw(PcWindow window)
        {
            scroll.Fit(rows.Count);
            for (var i = 0; i < cells.Length; i++)
            {
                var at = scroll.Top + i;
                MallProtocol.MirelListRow? row = at < rows.Count ? rows[at] : null;
                PageKit.Set(cells[i].Number, row == null ? "" : $"{at + 1:000}");
                PageKit.Set(cells[i].Amount, row is { } spent ? MallRules.Number(spent.Mirel) : "");
                PageKit.Set(cells[i].Date, row is { } dated ? MallProtocol.ListDate(dated.Date) : "");
            }
        }

        PcText? Cell(UiRect row, int id) => Label(CommunityUi.Child(row, id), Alignment.MiddleCenter);

        PcText? Label(UiRect? rect, Alignment alignment) => rect == null ? null
            : CommunityUi.Label(rect, alignment) ?? AlchemyUi.Label(rect, "", Context.Scale, alignment, Vector4.One);
    }
}
