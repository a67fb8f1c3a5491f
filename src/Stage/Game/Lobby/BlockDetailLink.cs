/*
 * Offers a button that opens a web page about a blocked account. Show takes the address out of the
 * reason text and starts the timer; the timer or a call to Hide removes the button, and a press
 * hands the address to the device. While the button shows, the message list is aligned to the
 * upper right, and hiding restores the alignment it had at construction.
 */
using ZyrMobile.Engine.Platform;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Leads the owner of a blocked account to a web page about it. It shows for a while and opens once.</summary>
sealed class BlockDetailLink
{
    const int FontPoints = 10;

    readonly SceneObject owner;
    readonly PcTextList? messages;
    readonly Alignment usual;
    readonly LobbyMessageTimer timer;
    string? address;
    bool opened;

    /// <param name="messages">What lies across the link's place; it moves aside.</param>
    public BlockDetailLink(UiRect parent, PcTextList? messages, float scale)
    {
        (this.messages, usual) = (messages, messages?.Alignment ?? default);
        // The place is a share of the parent counted from the top, while anchors count from the
        // bottom: 0.2 from the top becomes an anchor at 0.8.
        var rect = ZyrUi.Rect(parent, "BlockDetail");
        (rect.AnchorMin, rect.AnchorMax) = (new(LoginBlock.DetailButtonX, 1 - LoginBlock.DetailButtonY), new(LoginBlock.DetailButtonX, 1 - LoginBlock.DetailButtonY));
        (rect.Pivot, rect.AnchoredPosition) = (new(0, 1), default);
        rect.SizeDelta = new Vector2(LoginBlock.DetailButtonWidth, LoginBlock.DetailButtonHeight) * scale;
        var label = ZyrUi.Label(rect, LoginBlock.DetailButtonText, ZyrUi.FontSize(UiText.PointsToPixels(FontPoints), scale), Alignment.MiddleCenter, Vector4.One);
        label.Rect.Fill();
        label.TakesTouches = true;
        rect.Owner.Add<Button>(button => button.Target = label).Clicked += Open;
        owner = rect.Owner;
        timer = owner.Add<LobbyMessageTimer>(timer => timer.Expired = Hide);
    }

    public void Show(string? reason)
    {
        LoginBlock.Split(reason, out _, out var detail);
        // A reason without a detail keeps the address from the time before.
        address = detail ?? address;
        opened = false;
        Show(true);
        owner.Index = int.MaxValue;
        timer.Restart(LoginBlock.DetailButtonSeconds);
    }

    public void Hide() => Show(false);

    void Show(bool show)
    {
        owner.ActiveSelf = show;
        messages?.Alignment = show ? Alignment.UpperRight : usual;
    }

    void Open()
    {
        if (opened || address == null)
            return;
        // Counts as opened only if the device took the link, so a failed press can be repeated.
        if (LoginBlock.IsWebAddress(address))
            opened = Device.OpenLink(address.Trim());
        else
            Log.Warning($"[ZyrMobile] block detail is not a web address: {address}");
    }
}
