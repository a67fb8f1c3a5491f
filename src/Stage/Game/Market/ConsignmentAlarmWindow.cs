using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Market;

/// <summary>What became of the player's goods, in three groups of which one is open at a time.</summary>
sealed class ConsignmentAlarmWindow(WindowContext context, ZyrConsignmentFeature market) : GameWindow(context)
{
    const string File = "open_market_2.2dt", Title = "UIIT_STT_OPEN_MARKET_ANNOUNCING_UI", FoldPictures = @"interface\guild\gil_friend_grop_";
    const int Rows = 10, FirstRow = 30, SeenItems = 7, Name = 21, Time = 41, Fold = 58, TimeOver = 2;

    static readonly string[] headerKeys = [Title + "_TRADE_ENTER", Title + "_TRADE_FINISH", Title + "_DELETE_WAIT"];
    static readonly string[] headers = ["For sale", "Sold", "Waiting to be deleted"];
    static readonly Vector4 red = new(1, 74 / 255f, 74 / 255f, 1);

    readonly int?[] groupOf = new int?[Rows];
    PcScrollBar? scroll;
    int? open;

    protected override PcWindow Build()
    {
        var window = PcLayoutBuilder.BuildNif(Context.Root, CommunityUi.LoadNif(File) ?? throw new FileNotFoundException($"{File} is missing"),
            key => key == Title ? "" : Context.Text(key), Context.Scale);
        CommunityUi.DecorateFrame(window, Context.Say(Title, "Market news"), Context.Scale);
        return window;
    }

    protected override void Built(PcWindow window)
    {
        scroll = window.Scroll("#80");
        scroll?.ValueChanged += _ => Changed();
        for (var i = 0; i < Rows; i++)
        {
            var row = i;
            if (CommunityUi.Get<Button>(CommunityUi.Child(window.ById.GetValueOrDefault(FirstRow + i), Fold)) is { } fold)
                fold.Clicked += () => Toggle(row);
        }
    }

    protected override void Redraw(PcWindow window)
    {
        var (registration, balance) = (market.Book.Registration, market.Book.Balance);
        List<ConsignmentRecord>[] groups =
        [
            [.. registration.Pages.In(registration.PageCount).Where(static record => record.State == ConsignmentRecord.OnSale)],
            [.. balance.Pages.In(balance.PageCount).Where(static record => record.State == ConsignmentRecord.Sold)],
            [.. registration.Pages.In(registration.PageCount).Where(static record => record.State == ConsignmentRecord.TimeOver)],
        ];
        scroll?.SetRange(0, Math.Max(0, (open is { } shown ? groups[shown].Count : 0) - SeenItems), 1, keepValue: true);
        var places = ConsignmentRules.RowsPerPage * (open == 1 ? balance.PageCount : registration.PageCount);
        var row = 0;
        for (var group = 0; group < groups.Length; group++)
        {
            Write(group, $"{Context.Say(headerKeys[group], headers[group])} ({groups[group].Count}/{places})", "", Vector4.One);
            if (open == group)
                foreach (var record in groups[group].Skip(scroll?.Value ?? 0))
                    Write(null, "- " + NameOf(record), ConsignmentWindow.TimeLeft(record, Context), group == TimeOver ? red : Vector4.One);
        }
        while (row < Rows)
            Write(null, "", "", Vector4.One);

        void Write(int? header, string name, string time, Vector4 color)
        {
            if (row >= Rows)
                return;
            groupOf[row] = header;
            var rect = window.ById.GetValueOrDefault(FirstRow + row++);
            foreach (var (id, text) in new[] { (Name, name), (Time, time) })
                CommunityUi.Write(CommunityUi.Child(rect, id), text, color);
            var fold = CommunityUi.Child(rect, Fold);
            CommunityUi.Show(fold, header != null);
            if (header != null && CommunityUi.Get<Button>(fold) is { } button)
                PcLayoutBuilder.ShowStates(button, $"{FoldPictures}{(header == open ? "close" : "open")}.ddj");
        }
    }

    protected override void Closed()
    {
        open = null;
        market.OnAlarmClosed();
    }

    string NameOf(ConsignmentRecord record) =>
        Context.Data?.Items?.Get(record.RefItemId) is { } item ? Context.Data.DisplayName(item) ?? item.CodeName : "";

    void Toggle(int row)
    {
        if (groupOf[row] is not { } group)
            return;
        open = open == group ? null : group;
        scroll?.SetValueWithoutNotify(0);
        Changed();
    }
}
