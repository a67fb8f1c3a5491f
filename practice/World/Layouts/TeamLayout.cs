/*
 * Puts a title bar with its fold button at the top level, and the check boxes and the cancel
 * button under a panel, so that these have one common parent. Places inside the panel still count
 * from the window's corner, hence the Bar added to each y.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.Layouts.ControlFile;

namespace ZyrMobile.Practice.Layouts;

/// <summary>The five teams of free fights in a row, below a bar that folds them away.</summary>
static class TeamLayout
{
    const int Width = 180, Bar = 24, Height = 78, Radio = 24;
    const int Panel = 2, Cancel = 7, Fold = 8, FirstRadio = 9;
    const string Pictures = @"interface\frpvp\frpvp_";

    static readonly string[] teams = ["red", "gray", "blue", "white", "yellow"];

    public static List<Ui2dtControl> Controls()
    {
        var all = new List<Ui2dtControl> { Of(Ui2dtKind.Window, 1, 0, 0, 0, Width, Height) };
        all.Add(Of(Ui2dtKind.Static, 20, 0, 0, 0, Width, Bar, Pictures + "bar.ddj", key: "UIIT_STT_FRPVP_TITLE", color: 0xFEFBD8, across: 1));
        all.Add(Of(Ui2dtKind.Button, Fold, 0, Width - 22, 4, 16, 16, "", Pictures + "button.ddj"));
        all.Add(Of(Ui2dtKind.Window, Panel, 0, 0, Bar, Width, Height - Bar, Pictures + "panel.ddj"));
        // A team's place in the array gives its id and its x: blue, at 2, is 11 at 66. The fifth
        // box ends at 146, just before the cancel button at 150.
        for (var i = 0; i < teams.Length; i++)
            all.Add(Of(Ui2dtKind.CheckBox, FirstRadio + i, Panel, 10 + i * 28, Bar + 15, Radio, Radio, "", $"{Pictures}{teams[i]}_off.ddj"));
        all.Add(Of(Ui2dtKind.Button, Cancel, Panel, 150, Bar + 17, 20, 20, "", Pictures + "cancel.ddj"));
        return all;
    }
}
