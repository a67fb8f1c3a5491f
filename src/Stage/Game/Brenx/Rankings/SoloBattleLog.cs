using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Who leads in an event in which each fights for himself. The server names its columns.</summary>
public sealed class SoloBattleLog : BattleLog
{
    public const string File = "ifsolobattlelog.txt", ListFile = "ifsolobattleloglist.txt", SlotFile = "ifsolobattleloglistslot.txt", Section = "Type1";

    // Numbers of the layouts' controls.
    const int IdNameTitle = 10, IdPointsTitle = 11, IdList = 12, IdFirstRow = 5, IdRank = 5, IdIcon = 6, IdName = 7, IdPoints = 8;

    readonly (PcText? Rank, PcText? Name, PcText? Points)[] rows = new (PcText?, PcText?, PcText?)[Rows];
    readonly PcText? nameTitle, pointsTitle;

    // The places have pictures of their own.
    readonly bool iconWide;

    /// <summary>What the layout leaves for a place before the name, in desktop pixels.</summary>
    readonly float rankWidth;

    public SoloBattleLog(WindowContext context) : base(context)
    {
        var scale = context.Scale;
        var window = BrenxUi.BuildInto(context.Root, context.Layouts, File, Section, context.Text, scale);
        if (window != null)
        {
            window.Root.Owner.Name = "Solo battle log";
            nameTitle = Label(window, IdNameTitle, Alignment.UpperCenter);
            pointsTitle = Label(window, IdPointsTitle, Alignment.UpperCenter);
            var list = BrenxUi.Refill(window.ById.GetValueOrDefault(IdList), context.Layouts, ListFile, Section, context.Text, scale);
            iconWide = BrenxUi.RectOf(context.Layouts, SlotFile, Section, IdIcon) is { Width: not 0 };
            rankWidth = Left(IdName) - Left(IdRank) - 2;
            for (var i = 0; i < Rows; i++)
                if (BrenxUi.Refill(list?.ById.GetValueOrDefault(IdFirstRow + i), context.Layouts, SlotFile, Section, context.Text, scale) is { } slot)
                    rows[i] = (Label(slot, IdRank, Alignment.UpperLeft), Label(slot, IdName, Alignment.UpperLeft), Label(slot, IdPoints, Alignment.UpperCenter));
        }
        Begin(window?.Root);

        int Left(int id) => BrenxUi.RectOf(context.Layouts, SlotFile, Section, id)?.X ?? 0;

        // In front of the sky, the layout's own colours can hardly be read, nor letters without an edge.
        PcText? Label(PcWindow from, int id, Alignment alignment)
        {
            var label = BrenxUi.Label(from.ById.GetValueOrDefault(id), alignment, Vector4.One, scale);
            if (label != null)
                (label.Alignment, label.Color) = (alignment, Vector4.One);
            label?.Owner.Add<Outline>(static edge => edge.Color = new(0, 0, 0, 1));
            return label;
        }
    }

    /// <param name="nameTitle">A text, the key of one, or empty for the usual one.</param>
    public void Show(string nameTitle, string pointsTitle)
    {
        BrenxUi.Set(this.nameTitle, Title(nameTitle, BattleLogPackets.NameTitleKey));
        BrenxUi.Set(this.pointsTitle, Title(pointsTitle, BattleLogPackets.PointsTitleKey));
        if (!IsOpen)
            for (var i = 0; i < OwnRow; i++)
                SetRow(i, (uint)i + 1, "", 0);
        Place();
    }

    public void Set(BattleLogData data)
    {
        for (var i = 0; i < OwnRow; i++)
            SetRow(i, (uint)i + 1, data.Rows[i].Name, data.Rows[i].Points);
        SetRow(OwnRow, data.OwnRank, data.OwnName, data.OwnPoints);
    }

    string Title(string title, string defaultKey) => BattleLogPackets.TitleKey(title, defaultKey) is { } key ? Context.Say(key, key) : title;

    void SetRow(int row, uint place, string name, uint points)
    {
        var (rank, nameLabel, _) = rows[row];
        BrenxUi.Set(rank, row == OwnRow || !iconWide ? string.Create(CultureInfo.InvariantCulture, $"{place}.") : "");
        // The player's own place may have several digits.
        if (rank != null)
            nameLabel?.Rect.Fill(new(BrenxUi.Overhang(rank, rankWidth, Context.Scale), 0, 0, 0));
        BrenxUi.Set(nameLabel, name != "" ? name : Context.Text(BattleLogPackets.NoneKey));
        BrenxUi.Set(rows[row].Points, points.ToString(CultureInfo.InvariantCulture));
    }
}
