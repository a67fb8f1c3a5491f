using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The score of hunters against thieves, and who did most for it.</summary>
public sealed class SideBattleLog : BattleLog
{
    public const int Width = 252, ListY = 28, ListHeight = 162, SlotStep = 26;

    const int Digits = 4, DigitWidth = 12, DigitHeight = 24, IconSide = 20, RankX = 8, IconX = 22, NameX = 48, PointsX = 200, FirstRowY = ListY + 5;
    const string Count = @"interface\guild\gil_small_count_", Vs = @"interface\guild\gil_small_count.ddj", ListFrame = @"interface\guild\gil_list_frame.ddj";
    const string Hunter = @"interface\ifcommon\com_job_hunter02_icon.ddj", Thief = @"interface\ifcommon\com_job_teaf02_icon.ddj";

    readonly Picture[] left = new Picture[Digits], right = new Picture[Digits];
    readonly (PcText Rank, Picture Icon, PcText Name, PcText Points)[] rows = new (PcText, Picture, PcText, PcText)[Rows];

    public SideBattleLog(WindowContext context) : base(context)
    {
        var scale = context.Scale;
        var root = PcLayoutBuilder.Place(context.Root, "League battle log", 0, 0, Width, ListY + ListHeight, scale);
        Show(Vs, 118, 0, DigitWidth, DigitHeight);
        Show(Hunter, 85, 2, IconSide, IconSide);
        Show(Thief, 150, 2, IconSide, IconSide);
        Show(ListFrame, 0, ListY, Width, ListHeight);
        for (var i = 0; i < Digits; i++)
        {
            // The left score ends at the middle, the right one begins behind the thieves.
            left[i] = Show(null, 61 - DigitWidth * i, 0, DigitWidth, DigitHeight);
            right[i] = Show(null, 182 + DigitWidth * i, 0, DigitWidth, DigitHeight);
        }
        for (var i = 0; i < Rows; i++)
        {
            var y = FirstRowY + SlotStep * i;
            rows[i] = (Text(RankX, y, IconSide, Alignment.MiddleLeft), Show(null, IconX, y, IconSide, IconSide), Text(NameX, y, PointsX - NameX - 2, Alignment.MiddleLeft),
                Text(PointsX, y, 32, Alignment.MiddleCenter));
        }
        Begin(root);

        Picture Show(string? picture, int x, int y, int width, int height) => BrenxTitleUi.Picture(root, "Picture", picture, x, y, width, height, scale);
        PcText Text(int x, int y, int width, Alignment alignment) => BrenxTitleUi.Text(root, "", alignment, x, y, width, IconSide, Vector4.One, scale);
    }

    public void Show()
    {
        if (!IsOpen)
        {
            SetScores(0, 0);
            for (var i = 0; i < Rows; i++)
                SetRow(i, (uint)i + 1, 0, "", 0);
        }
        Place();
    }

    public void Set(BattleLogData data)
    {
        SetScores(data.Left, data.Right);
        for (var i = 0; i < OwnRow; i++)
            SetRow(i, (uint)i + 1, data.Rows[i].Type, data.Rows[i].Name, data.Rows[i].Points);
        SetRow(OwnRow, data.OwnRank, data.OwnType, data.OwnName, data.OwnPoints);
    }

    void SetScores(uint hunters, uint thieves)
    {
        for (var i = 0; i < Digits; i++)
        {
            Draw(left[i], BattleLogPackets.LeftDigit(hunters, i));
            Draw(right[i], BattleLogPackets.RightDigit(thieves, i));
        }

        static void Draw(Picture picture, int digit) => BrenxTitleUi.SetPicture(picture, digit < 0 ? null : $"{Count}{digit}.ddj");
    }

    void SetRow(int row, uint place, byte type, string name, uint points)
    {
        var (rank, icon, nameLabel, pointsLabel) = rows[row];
        BrenxTitleUi.SetPicture(icon, type switch { 0 => null, BattleLogPackets.ThiefType => Thief, _ => Hunter });
        (nameLabel.Text, pointsLabel.Text) = (name, points.ToString(CultureInfo.InvariantCulture));
        rank.Text = string.Create(CultureInfo.InvariantCulture, $"{place}.");
        // The player's own place may have several digits.
        var shift = BrenxUi.Overhang(rank, IconX - RankX, Context.Scale);
        PcLayoutBuilder.Move((UiRect)icon.Transform, IconX + shift / Context.Scale, FirstRowY + SlotStep * row, IconSide, IconSide, Context.Scale);
        nameLabel.Rect.Fill(new(shift, 0, 0, 0));
    }
}
