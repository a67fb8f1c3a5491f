using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>How the bot hunts, and which scrolls it keeps up.</summary>
sealed class MacroHuntTab : MacroPage
{
    const int RowWidth = 610, RowHeight = 28, RowPitch = 40;

    static readonly MacroListPlace listPlace = new(21, 50, RowWidth, RowPitch, 5, 633, 67, 140);

    readonly MacroEdited edited;
    readonly MacroItemTip tip;
    readonly PcTab huntTab, scrollTab;
    readonly MacroScrollList rows;
    readonly PcCombo[] choices;
    readonly PcCheck?[] checks = new PcCheck?[MacroHunt.RowCount];
    readonly PcCombo sleep, priority;
    readonly MacroAutoScrollTab? scrolls;
    bool showsScrolls;

    /// <param name="host">Null without scrolls.</param>
    public MacroHuntTab(MacroUi ui, MacroEdited edited, IMacroScrollHost? host, MacroItemTip tip, Func<ZyrItem, float>? cooldown) : base(ui)
    {
        (this.edited, this.tip) = (edited, tip);
        ui.Frame("Frame", 5, 18, 663, 254, MacroUi.Well);
        huntTab = ui.SubTab("Sub 46", MacroAutoScroll.HuntTab, 7, -10, 218, () => ShowPage(false));
        scrollTab = ui.SubTab("Sub 47", MacroAutoScroll.ScrollTab, 227, -10, 218, () => ShowPage(true));
        scrollTab.Button.Owner.ActiveSelf = host != null;
        ui.Frame("Black", 14, 27, 645, 234, MacroUi.Square);
        ui.Tile("Tile", 17, 30, 638, 229);
        rows = ui.List("Rows", listPlace);
        var made = new List<UiRect>();
        choices = [.. MacroHunt.Labels.Select((label, row) => AddRow(MacroHunt.FirstRow + row, label, MacroHunt.Items[row], choice => edited.Hunt.Index[row] = choice))];
        // The last check box is the priority's row.
        for (var row = 0; row < MacroHunt.RowReverse; row++)
            checks[row] = AddCheck(row);
        sleep = AddRow(MacroHunt.SleepRow, MacroHunt.SleepLabel, MacroHunt.SleepItems, choice => edited.Hunt.SleepIndex = choice);
        priority = AddRow(MacroHunt.PriorityRow, MacroHunt.PriorityLabel, MacroHunt.PriorityItems, choice => edited.Hunt.Priority = choice);
        rows.Set(made);
        rows.Scrolled += () =>
        {
            foreach (var combo in (ReadOnlySpan<PcCombo>)[.. choices, sleep, priority])
                combo.Close();
        };
        scrolls = host == null ? null : new(ui, host, tip, cooldown);
        scrolls?.Stale += Redo;
        ShowPage(false);

        PcCombo AddRow(int id, string label, IReadOnlyList<string> items, Action<int> choose)
        {
            var row = ui.In(rows.Area).Part($"Row {id}", 0, 0, RowWidth, RowHeight);
            made.Add(row.Root);
            row.Picture("Left", MacroUi.Plank, 0, 0, 300, RowHeight);
            row.Picture("Right", MacroUi.Plank, 307, 0, 300, RowHeight);
            row.Label(label, 10, 4, 143, 21);
            var combo = row.Combo("Combo", 150, 4, 143, 21, choice =>
            {
                if (choice < 0)
                    return;
                choose(choice);
                Changed();
            });
            combo.SetItems(items);
            return combo;
        }

        PcCheck AddCheck(int row)
        {
            var place = ui.In(made[row]);
            place.Label(MacroHunt.Checks[row], 317, 4, 247, 21);
            return place.Check("Check", 576, 5, on =>
            {
                edited.Hunt.Check[row] = on;
                Changed();
            });
        }
    }

    public override string Label => "Auto-Hunt";
    public override string Heading => MacroHunt.Heading;
    public override string? Description => MacroHunt.Description;
    public override long Revision => scrolls?.Revision ?? 0;

    public override void Redraw()
    {
        var hunt = edited.Hunt;
        for (var row = 0; row < choices.Length; row++)
        {
            choices[row].SetSelectedWithoutNotify(hunt.Clamp(row));
            checks[row]?.SetWithoutNotify(hunt.Check[row]);
        }
        sleep.SetSelectedWithoutNotify(MacroHuntSettings.ValidSleep(hunt.SleepIndex) ? hunt.SleepIndex : MacroHunt.SleepDefault);
        priority.SetSelectedWithoutNotify(hunt.Priority);
    }

    /// <summary>Scrolls that ran out leave their places, whichever page shows.</summary>
    public void RefreshScrolls() => scrolls?.Redraw();

    public override void Drop(ZyrItem item, Vector2 screen)
    {
        if (showsScrolls)
            scrolls?.Drop(item, screen);
    }

    void ShowPage(bool scroll)
    {
        showsScrolls = scroll && scrolls != null;
        tip.Hide();
        (huntTab.On, scrollTab.On, rows.Visible) = (!showsScrolls, showsScrolls, !showsScrolls);
        (showsScrolls ? scrolls!.List : rows).ScrollTo(0);
        scrolls?.List.Visible = showsScrolls;
        Redo();
    }
}
