/*
 * Plays a sheet of 8 by 4 frames over an icon: Add lays the picture on it, and Update moves the
 * shown part whenever the next frame is due.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Mall;

/// <summary>The shimmering edge around the icon of something rare.</summary>
sealed class MallRareEdge : Component
{
    const int Columns = 8, Rows = 4, Frames = Columns * Rows;
    const float Step = 0.04f; // seconds a frame

    Picture shown = null!;
    // Not all in step.
    int start, frame = -1;

    public static void Add(UiRect icon)
    {
        if (ZyrUiTextures.Get(MallLooks.RareEdgeDdj) is not { } sheet)
            return;
        var owner = ZyrUi.Fill(ZyrUi.Rect(icon, "Rare edge")).Owner;
        var picture = owner.Add<Picture>(picture => (picture.Texture, picture.TakesTouches) = (sheet, false));
        owner.Add<MallRareEdge>(edge => (edge.shown, edge.start) = (picture, Random.Shared.Next(Frames)));
    }

    protected override void Update()
    {
        var due = (int)((start + (long)(Clock.UnscaledTime / Step)) % Frames);
        if (due == frame)
            return;
        frame = due;
        // The first row has the highest y. Frame 9 is column 1 of the second row: x = 1 / 8 =
        // 0.125, y = 1 - 2 / 4 = 0.5.
        shown.Part = new(due % Columns / (float)Columns, 1 - (due / Columns + 1) / (float)Rows, 1f / Columns, 1f / Rows);
    }
}
