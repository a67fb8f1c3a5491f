/*
 * Yields the tabs of the friend and letter windows, the buttons that open and close a group, and
 * the small lamps of the chat. Tabs and buttons come from Buttons, which adds the state endings,
 * and are passed on one by one; the lamps are drawn here.
 */
using ZyrMobile.Formats;
using static ZyrMobile.Practice.InterfaceArt.Forms;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>Tabs of friends and letters, and the chat's lamps.</summary>
static class CommunityPictures
{
    public static IEnumerable<(string Path, RgbaImage Picture)> Draw()
    {
        foreach (var tab in new[] { "friend_tab", "cut_tab", "note_tab" })
            foreach (var picture in Buttons.Tabs(@"guild\gil_" + tab, 80))
                yield return picture;
        foreach (var tab in new[] { "whisper_sub_tab", "totality_sub_tab" })
            foreach (var picture in Buttons.Tabs(@"guild\gil_" + tab, 70))
                yield return picture;
        // A plus opens and a bare bar closes; both come in the four states of Buttons.Of.
        foreach (var picture in Buttons.Of(@"guild\gil_friend_grop_open", 16, 16, 1, static (sketch, color) => sketch.Fill(Box(4, 7, 8, 2).Or(Box(7, 4, 2, 8)), color))
            .Concat(Buttons.Of(@"guild\gil_friend_grop_close", 16, 16, 1, static (sketch, color) => sketch.Fill(Box(4, 7, 8, 2), color))))
            yield return picture;
        // Colours repeat, as with guild and job_trader in Brass, so a lamp is told apart by its
        // name and not by its colour.
        foreach (var (name, color) in new[] { ("all", Ink.Candle), ("party", Ink.Leaf), ("guild", Ink.Brass), ("commerce", Ink.Honey), ("probation", Ink.Lake), ("job_trader", Ink.Brass), ("job_thief", Ink.Ember), ("job_hunter", Ink.Leaf) })
            yield return (@"chattingwnd\chat_lamp_" + name, new Sketch(4, 8).Fill(Box(0, 0, 4, 8, 1.5f), color).Picture());
    }
}
