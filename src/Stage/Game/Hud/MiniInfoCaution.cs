/*
 * Plays a warning picture cut from a grid of frames while a condition holds; the caller passes the
 * condition and the time on each update, and the result is true only on the update where it
 * begins.
 */
namespace ZyrMobile.Stage.Game;

/// <summary>Blinks over a gauge while the player is in danger.</summary>
sealed class MiniInfoCaution(UiRect? control)
{
    readonly Picture? picture = control?.Owner.Get<Picture>();
    bool isOn;
    double since;
    int frame;

    /// <returns>Whether the danger begins now.</returns>
    public bool Update(bool on, double now)
    {
        if (picture == null)
            return false;
        var begins = on && !isOn;
        if (on != isOn)
        {
            (isOn, since, frame) = (on, now, -1);
            // Frame −1 makes the check below set a part at once, even for frame 0.
            picture.Owner.ActiveSelf = on;
        }
        if (!on || HudRules.CautionFrame((long)((now - since) * 1000)) is var next && next == frame)
            return begins;
        frame = next;
        const float width = 1f / HudRules.CautionColumns, height = 1f / HudRules.CautionRows;
        var (row, column) = Math.DivRem(frame, HudRules.CautionColumns);
        picture.Part = new(column * width, 1 - (row + 1) * height, width, height);
        return begins;
    }
}
