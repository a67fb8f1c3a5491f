using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Says that an offline stall keeps the account, and offers to end it.</summary>
static class OfflineStallBox
{
    const string Frame = @"interface\frame\mframe_wnd_", InnerFrame = @"interface\inventory\int_window_";

    /// <param name="answer">Gets whether the stall shall end.</param>
    public static UiRect Build(UiRect parent, LobbyContext context, float scale, Action<bool> answer)
    {
        var measured = OfflineStall.MeasureLoginBox(Say(OfflineStall.LoginMessageKey, OfflineStall.LoginMessageText));
        var frame = PcLayoutBuilder.MainFrame(parent, "Offline Stall", Frame, measured.Width, measured.Height,
            Say(OfflineStall.LoginCaptionKey, OfflineStall.LoginCaptionText), scale);
        frame.Show("Close", false);
        var box = frame.Root;
        PcLayoutBuilder.Tile(PcLayoutBuilder.Place(box, "Background", measured.TileX, measured.TileY, measured.TileWidth, measured.TileHeight, scale),
            PcLayoutBuilder.GroundTile, scale);
        PcLayoutBuilder.Frame8(PcLayoutBuilder.Place(box, "Inner frame", measured.InnerX, measured.InnerY, measured.InnerWidth, measured.InnerHeight, scale),
            InnerFrame, scale);
        for (var i = 0; i < measured.Lines.Count; i++)
            LobbyControls.Line(box, measured.Lines[i], Alignment.MiddleCenter, measured.TextX,
                measured.TextY + OfflineStall.LoginBox.LineHeight * i, measured.TextWidth, OfflineStall.LoginBox.LineHeight, Vector4.One, scale);
        Offer(OfflineStall.LoginDisconnectKey, OfflineStall.LoginDisconnectText, measured.YesX, yes: true);
        Offer(OfflineStall.LoginCancelKey, OfflineStall.LoginCancelText, measured.NoX, yes: false);
        return box;

        string Say(string key, string english) => OfflineStall.Resolve(context.LayoutText, key, english);
        void Offer(string key, string english, int x, bool yes) => PcLayoutBuilder.TextButton(box, Say(key, english), x, measured.ButtonY,
            OfflineStall.LoginBox.ButtonWidth, OfflineStall.LoginBox.ButtonHeight, scale, () => answer(yes));
    }
}
