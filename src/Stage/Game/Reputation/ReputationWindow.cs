/*
 * Shows two shrines side by side in one window, each with its places, union, entry times and a
 * two-coloured gauge of points. Built writes the fixed headings and place names and keeps the
 * gauge pictures in bars, and Redraw then writes what depends on the rows. Fill takes new rows and
 * calls Changed. Controls are found by the shrine's index, which parts turns into a control
 * number.
 */
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Who may enter the two shrines, when, and how the sides stand there.</summary>
public sealed class ReputationWindow(WindowContext context) : GameWindow(context)
{
    const string File = "reputation.2dt", Green = @"interface\ifcommon\com_green_grad_gage.ddj", Orange = @"interface\ifcommon\com_orange_grad_gage.ddj";

    // Numbers of the controls in each shrine's part.
    const int Places = 6, UnionHeader = 7, Union = 8, TimeHeader = 9, NextEntry = 10, PeriodHeader = 11, Period = 12, Gauge = 14, Left = 18, Right = 19;

    /// <summary>
    /// Shares its index with rows, bars and PlaceKeys, so the order must agree in all four: shrine
    /// 1 with control 7 is looked up as "#20/#7".
    /// </summary>
    static readonly int[] parts = [4, 20];

    /// <summary>
    /// An entry stays null when Built finds no gauge for that shrine. Redraw then still writes the
    /// texts and leaves out the bar.
    /// </summary>
    readonly (Picture Green, Picture Orange)?[] bars = new (Picture, Picture)?[ReputationProtocol.Rows];
    ShrineReputation[] rows = [];

    public void Fill(ShrineReputation[] told)
    {
        // Keeps the caller's array, not a copy. ZyrReputationFeature later changes its elements in
        // place and calls Changed alone, which works because both hold the same array.
        rows = told;
        Changed();
    }

    protected override PcWindow Build() => CommunityUi.Build(Context, File, null, "Temple area Point", oddIsMiddle: true);

    protected override void Built(PcWindow window)
    {
        for (var i = 0; i < parts.Length; i++)
        {
            var (first, second) = ReputationProtocol.PlaceKeys[i];
            Write(window, i, Places, $"{Context.Text(first)} / {Context.Text(second)}");
            Head(window, i, UnionHeader, "UIIT_STT_EGYPT_SHRINE_ENTRANCE_UNION");
            Head(window, i, TimeHeader, "UIIT_STT_EGYPT_SHRINE_ENTRANCE_TIME");
            Head(window, i, PeriodHeader, "UIIT_STT_EGYPT_SHRINE_REPUTATION_PERIOD");
            if (Control(window, i, Gauge) is not { } gauge)
                continue;
            // Turns off the gauge's own graphic, so that the green and orange pictures alone show
            // the shares.
            gauge.Owner.Get<Graphic>()?.IsEnabled = false;
            var (green, orange) = (PageKit.Picture(gauge, "Left"), PageKit.Picture(gauge, "Right"));
            PageKit.Show(green, Green);
            PageKit.Show(orange, Orange);
            bars[i] = (green, orange);
        }
    }

    protected override void Redraw(PcWindow window)
    {
        var schedule = Context.Text("UIIT_STT_SCHEDULE");
        for (var i = 0; i < rows.Length; i++)
        {
            var row = rows[i];
            Write(window, i, Union, ReputationProtocol.UnionText(row.Union, Context.Text));
            Write(window, i, NextEntry, ReputationProtocol.Schedule(schedule, row.NextEntry));
            Write(window, i, Period, ReputationProtocol.Period(schedule, row));
            Write(window, i, Left, ReputationProtocol.PointsText(row.LeftPoints));
            Write(window, i, Right, ReputationProtocol.PointsText(row.RightPoints));
            if (bars[i] is not var (green, orange))
                continue;
            // One number ends green and starts orange, so the two meet without a gap: at 0.25,
            // green covers 0 to 0.25 and orange 0.25 to 1.
            var split = ReputationProtocol.Split(row.LeftPoints, row.RightPoints);
            Span(green, 0, split);
            Span(orange, split, 1);
        }
    }

    /// <summary>Shows a piece of a bar's picture where it lies in the whole.</summary>
    static void Span(Picture picture, float from, float to)
    {
        (picture.Rect.AnchorMin, picture.Rect.AnchorMax) = (new(from, 0), new(to, 1));
        // Cuts the texture to the same share as the anchors, so the picture is uncovered and not
        // squeezed: from 0.25 to 1 gives offset 0.25 and width 0.75.
        picture.Part = new(from, 0, to - from, 1);
    }

    void Head(PcWindow window, int part, int label, string key)
    {
        Write(window, part, label, $"[ {Context.Text(key)} ]");
        Label(window, part, label)?.Bold = true;
    }

    static void Write(PcWindow window, int part, int label, string text) => PageKit.Set(Label(window, part, label), text);
    /// <summary>
    /// Looks at inactive texts too, so a hidden label can be filled. A missing control gives null.
    /// </summary>
    static PcText? Label(PcWindow window, int part, int label) => Control(window, part, label)?.Owner.GetBelow<PcText>(inactiveToo: true);
    static UiRect? Control(PcWindow window, int part, int control) => window[$"#{parts[part]}/#{control}"];
}
