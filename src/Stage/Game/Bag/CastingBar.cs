/*
 * A gauge with a label and a cancel button, laid over the HUD. The constructor builds it hidden,
 * making its own parts where the layout lacks them; Show names, empties and places it, and the
 * owner then drives SetFill and FollowChat until Hide. Its position is a usual place above the
 * chat plus the offset the player dragged it by. Keep stores that offset unscaled in the
 * preferences, and Kept reads it back.
 */
using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A small gauge with a name and a button, above the chat. It stays where the player drags it.</summary>
sealed class CastingBar
{
    const string PlaceKey = "ZyrMobile.DelayInfoPlace", Layout = "ifdelayinfo.txt", Chat = "Compact chat", ChatFold = "Fold";

    // Numbers of the layout's controls.
    const int Gauge = 10, Cancel = 11, Name = 12;

    // Desktop pixels.
    const int BottomGap = 53, OverChatGap = 4, Farthest = 100_000;

    static readonly Vector4 plainGround = new(0, 0, 0, 0.6f);

    readonly UiRect hud, root;
    readonly float scale, fillWidth;
    readonly Picture fill;
    readonly PcText name;
    /// <summary>
    /// Held only while the player has chosen no place of his own.
    /// </summary>
    ScreenSpace.Piece? planned;
    SceneObject? chat, chatFold;
    /// <summary>
    /// The one last used by Place, so that FollowChat notices a change.
    /// </summary>
    Vector2 usualPlace;

    public CastingBar(UiRect hud, InterfaceRegistry layouts, Func<string, string?> text, float scale, Action cancelled)
    {
        (this.hud, this.scale) = (hud, scale);
        var window = PcLayoutBuilder.Build(hud, layouts, Layout, "Create", text, scale);
        root = window.Root;
        root.Owner.Name = "Delay info";
        root.Hang(new(0.5f, 0), default, PcLayoutBuilder.Snap(new Vector2(DelayInfoProtocol.Width, DelayInfoProtocol.Height) * scale));
        AddGround();

        var gauge = window.ById.GetValueOrDefault(Gauge) ?? PcLayoutBuilder.Place(root, "Gauge", 0, 0, DelayInfoProtocol.Width, DelayInfoProtocol.Height, scale);
        fill = ZyrUi.Rect(gauge, "Fill").Owner.Add<Picture>(static picture =>
            (picture.Texture, picture.TakesTouches) = (ZyrUiTextures.Get(DelayInfoProtocol.ReturnGaugePicture), false));
        // The full width. SetFill measures from this rather than from the current size, so its
        // rounding never adds up.
        fillWidth = gauge.Size.X;
        fill.Rect.Hang(new(0, 0.5f), default, gauge.Size);
        name = window.ById.GetValueOrDefault(Name)?.Owner.GetBelow<PcText>(inactiveToo: true) ??
            PcLayoutBuilder.AddText(root, "", 0, 0, DelayInfoProtocol.Width, DelayInfoProtocol.Height / 2, Alignment.MiddleCenter, Vector4.One, scale);
        (name.Alignment, name.Wrap) = (Alignment.MiddleCenter, false);
        window.ButtonById(Cancel)?.Clicked += cancelled;

        PcResizeWatch.On(hud).Resized += Place;
        root.Owner.ActiveSelf = false;
        // An offset of exactly zero counts as none, and then the bar claims its planned place on
        // the screen.
        if (Kept() == default)
            planned = ScreenSpace.Of(hud).Claim(ScreenPlace.CastingBar, root);
    }

    public void Show(string shown)
    {
        name.Text = shown;
        SetFill(0);
        // Must come before Place, which does nothing for a hidden bar.
        root.Owner.ActiveSelf = true;
        root.Owner.Index = int.MaxValue;
        // Looked up at each showing. FollowChat uses what was found here, so a chat made later
        // counts only from the next Show.
        chat = hud.Owner.Find(Chat);
        chatFold = chat?.Find(ChatFold);
        Place();
    }

    /// <summary>Keeps it above the chat, which opens, folds and grows.</summary>
    public void FollowChat()
    {
        if (UsualPlace() != usualPlace)
            Place();
    }

    public void Hide() => root.Owner.ActiveSelf = false;

    /// <summary>Cuts the gauge's picture rather than squeezing it.</summary>
    public void SetFill(float part)
    {
        // The part runs from 0 to 1. With a width of 200, a part of 0.25 shows the left quarter of
        // the picture 50 wide; at 0 the picture is switched off.
        fill.Rect.SizeDelta = fill.Rect.SizeDelta with { X = MathF.Round(fillWidth * part) };
        (fill.Part, fill.IsEnabled) = (new(0, 0, part, 1), part > 0);
    }

    public void Destroy()
    {
        // When the HUD has gone first, its watch is no longer asked for.
        if (!hud.Owner.Gone)
            PcResizeWatch.On(hud).Resized -= Place;
        root.Owner.Destroy();
    }

    void AddGround()
    {
        var ground = ZyrUi.Fill(ZyrUi.Rect(root, "Window"));
        var texture = ZyrUiTextures.Get(DelayInfoProtocol.WindowPicture);
        ground.Owner.Add<Picture>(picture => (picture.Texture, picture.Color, picture.TakesTouches) = (texture, texture == null ? plainGround : Vector4.One, false));
        // An invisible picture over the whole bar that takes the touches for dragging. Below, it
        // is moved to index 0 and the ground after it, so the ground ends up lowest, this next,
        // and the gauge and the button behind both in order.
        var drag = ZyrUi.Fill(ZyrUi.Rect(root, "Drag"));
        drag.Owner.Add<Picture>(static clear => clear.Color = default);
        drag.Owner.Add<PcDragArea>(area => (area.Window, area.Taken, area.Dropped) = (root, LeavePlan, Keep));
        (drag.Owner.Index, ground.Owner.Index) = (0, 0);
    }

    void Place()
    {
        if (!root.Owner.ActiveSelf)
            return;
        usualPlace = UsualPlace();
        // The kept offset is in unscaled pixels, so it is scaled before it is added.
        root.AnchoredPosition = PcLayoutBuilder.Snap(usualPlace + Kept() * scale);
        PcDragArea.KeepInside(root);
    }

    // Above the chat, where that is taller than the bar at the bottom.
    Vector2 UsualPlace()
    {
        // The higher of the two wins. At scale 2 the gap gives 106; a chat whose top is 300 above
        // the HUD's bottom gives 300 + 8 = 308, and the bar stands there.
        var y = BottomGap * scale;
        if (chat is { Gone: false, IsActive: true })
            y = Math.Max(y, TopOf(chat));
        if (chatFold is { Gone: false, IsActive: true })
            y = Math.Max(y, TopOf(chatFold));
        return new(0, y);

        float TopOf(SceneObject shown) => ((UiRect)shown.Transform).AreaIn(hud).Top - hud.Area.Bottom + OverChatGap * scale;
    }

    static Vector2 Kept()
    {
        // Accepts exactly two numbers with a comma between them: "12.5,-30" gives 12.5 and -30.
        // Anything else, or a number out of range, means no offset; NaN fails the comparison too.
        var parts = Preferences.Current.Get(PlaceKey, "").Split(',');
        return parts is [var x, var y] && Read(x, out var right) && Read(y, out var up) ? new(right, up) : default;

        static bool Read(string text, out float value) =>
            float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out value) && Math.Abs(value) < Farthest;
    }

    /// <summary>From now on the player puts it.</summary>
    void LeavePlan()
    {
        planned?.LeaveHere();
        planned = null;
    }

    void Keep()
    {
        // The reverse of Place: 30 pixels to the right at scale 2 are kept as 15, so the offset
        // suits other scales. The invariant culture matters, since a decimal comma would break the
        // split in Kept.
        var offset = (root.AnchoredPosition - UsualPlace()) / scale;
        Preferences.Current.Set(PlaceKey, string.Create(CultureInfo.InvariantCulture, $"{offset.X},{offset.Y}"));
        Preferences.Current.Save();
    }
}
