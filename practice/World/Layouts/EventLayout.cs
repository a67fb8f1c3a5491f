using ZyrMobile.Formats;
using static ZyrMobile.Practice.Layouts.ControlFile;

namespace ZyrMobile.Practice.Layouts;

/// <summary>The small window of an event in which all take part: a bar, a count, and a place that names it.</summary>
static class EventLayout
{
    public static List<Ui2dtControl> Controls() =>
    [
        Of(Ui2dtKind.Window, 1, 0, 0, 0, 116, 54, @"interface\serverevent\se_window.ddj"),
        Of(Ui2dtKind.Static, 8, 0, 2, 2, 112, 50),
        Of(Ui2dtKind.Gauge, 464, 0, 9, 24, 98, 6, @"interface\serverevent\se_gauge.ddj"),
        Of(Ui2dtKind.Static, 586, 0, 8, 34, 100, 16, color: 0xFEFBD8, across: 1),
        Of(Ui2dtKind.Button, 9, 0, 96, 4, 16, 16, picture2: @"interface\ifcommon\com_windowclose.ddj"),
    ];
}
