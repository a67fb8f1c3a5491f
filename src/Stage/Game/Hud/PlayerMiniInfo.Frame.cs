using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The panel's own pictures and places, in layout units.
public sealed partial class PlayerMiniInfo
{
    const string FrameControl = "GDR_PLAYER_MINI_INFO", FramePicture = Pictures + "pmi_window.ddj";
    const int ExpRowHeight = 13, FirstLowerRow = 52;
    const int CharacterButton = 20, FirstOrb = 7, LastOrb = 11;

    static readonly Vector2 frameSize = new(212, 70), ringSize = new(220, 80);

    // The row of experience is a second row of MP, a little lower.
    static readonly PictureCut[] frameCuts =
    [
        new("Frame", 0, 0, 212, 52, 0, 0, 212, 52),
        new("Frame ring", 0, 52, 62, 18, 0, 52, 62, 18),
        new("Frame divider", 62, 52, 150, 4, 62, 52, 150, 4),
        new("Frame exp slot", 62, 40, 150, 12, 62, 56, 150, 9),
        new("Frame bottom", 62, 52, 150, 18, 62, 65, 150, 18),
        new("Frame rivet", 202, 35, 9, 9, 202, 51, 9, 9),
    ];

    static readonly PictureCut[] ringCuts =
    [
        new("Select top", 0, 0, 220, 48, 0, 0, 220, 48),
        new("Select ring", 0, 48, 44, 32, 0, 48, 44, 32),
        new("Select edge", 44, 48, 176, 1, 44, 48, 176, 13),
        new("Select bottom", 82, 48, 138, 32, 82, 61, 138, 32),
    ];

    // Between the ring around the face and the lower edge: beside the round button, or without it.
    static readonly PictureCut join = new("Select join", 100, 48, 16, 32, 66, 61, 16, 32), oldJoin = new("Select old join", 100, 48, 38, 32, 44, 61, 38, 32);

    // Numbers of controls that show only at times, or that other parts of the panel use.
    static readonly int[] hidden =
        [13, 14, 15, 34, 45, 46, 50, 51, 60, 70, 77, 78, 100, 200, .. Range(21, 38), .. Range(52, 55), .. Range(FirstOrb, LastOrb), .. Range(40, 44)];

    static Texture? arc;

    readonly List<(UiRect Control, Vector2 Position, Vector2 Size, OldUiPlace Old)> berserkPlaces = [];
    readonly List<Picture> newJoin = [];
    Picture? olderJoin;
    bool isOldBerserkBar;

    static IEnumerable<int> Range(int first, int last) => Enumerable.Range(first, last - first + 1);

    UiRect BuildFrame(UiRect parent)
    {
        var control = PcLayoutBuilder.OwnSection(kit.Registry, "ginterface.txt")?.Find(FrameControl);
        var at = control?.Rect ?? [4, 7, (int)frameSize.X, (int)frameSize.Y];
        var root = kit.Window(parent, "PlayerMiniInfo", new(0, 1), new(0, 1), at[0], at[1], at[2], at[3] + ExpRowHeight, blocksTouches: true);
        var own = control?.Ddj is { } picture ? ZyrUiTextures.Get(picture) : null;
        if ((own ?? ZyrUiTextures.Get(FramePicture)) is { } texture)
            foreach (var cut in frameCuts)
                cut.Draw(root, texture, own == null ? Area.One : PcLayoutBuilder.UvRect(control!.Uv), frameSize, kit.Scale);
        return root;
    }

    void HideUnused()
    {
        foreach (var id in hidden)
            if (controls.ById.TryGetValue(id, out var control))
                control.Owner.ActiveSelf = false;
    }

    void MakeRoomForExp()
    {
        var lowest = FirstLowerRow * kit.Scale - 0.5f;
        foreach (var (id, control) in controls.ById)
            if (id is not (CharacterButton or >= FirstOrb and <= LastOrb) && control.AnchorMin == new Vector2(0, 1) && -control.AnchoredPosition.Y >= lowest)
                control.AnchoredPosition -= HudKit.Snap(new(0, ExpRowHeight * kit.Scale));
        // The round button lies over the mark of the player's people.
        if (controls.Find("GDR_PMI_BTN_CINFO") is { } button && controls.Find("GDR_PMI_RACE_MARK") is { } race && race.Owner.Index > button.Owner.Index)
            race.Owner.Index = button.Owner.Index;
    }

    void CutSelectRing()
    {
        if (controls.Find("GDR_PMI_SELECT") is not { } ring || ring.Owner.Get<Picture>() is not { Texture: { } texture } picture)
            return;
        ring.SizeDelta += HudKit.Snap(new(0, ExpRowHeight * kit.Scale));
        picture.IsEnabled = false;
        foreach (var cut in ringCuts)
            Draw(cut);
        newJoin.Add(Draw(join));
        newJoin.Add(PcLayoutBuilder.Place(ring, "Select button arc", ArcLeft, ArcTop, ArcWidth, ArcHeight, kit.Scale).Owner
            .Add<Picture>(drawn => (drawn.Texture, drawn.Color, drawn.TakesTouches) = (Arc, picture.Color, false)));
        olderJoin = Draw(oldJoin);
        olderJoin.IsEnabled = false;

        Picture Draw(in PictureCut cut) => cut.Draw(ring, texture, picture.Part, ringSize, kit.Scale);
    }

    /// <summary>Puts the berserk bar where older versions had it, or back.</summary>
    void PlaceBerserkBar(bool old)
    {
        isOldBerserkBar = old;
        if (berserkPlaces.Count == 0)
            foreach (var place in BrenxOldUiPlaces.ZerkBar)
                if (controls.ById.TryGetValue(place.Id, out var control))
                    berserkPlaces.Add((control, control.AnchoredPosition, control.SizeDelta, place));
        foreach (var (control, position, size, place) in berserkPlaces)
        {
            if (old)
                PcLayoutBuilder.Move(control, place.X, place.Y, place.Width, place.Height, kit.Scale);
            else
                control.AnchoredPosition = position;
            if (!old || place.Width == 0)
                control.SizeDelta = size;
        }
        foreach (var piece in newJoin)
            piece.IsEnabled = !old;
        if (olderJoin != null)
            olderJoin.IsEnabled = old;
    }

    const int ArcLeft = 43, ArcTop = 73, ArcWidth = 26, ArcHeight = 14;

    // The ring goes around the round button, where the picture has none of it.
    static Texture Arc
    {
        get
        {
            const int centerX = 55, centerY = 69, inner = 11;

            if (arc.Lives())
                return arc;
            ReadOnlySpan<byte> alphas = [175, 99, 48];
            var pixels = new byte[ArcWidth * ArcHeight * 4];
            for (var i = 0; i < ArcWidth * ArcHeight; i++)
            {
                // Rows from the bottom.
                var (row, column) = Math.DivRem(i, ArcWidth);
                var away = (int)new Vector2(ArcLeft + column + 0.5f - centerX, ArcTop + ArcHeight - 1 - row + 0.5f - centerY).Length() - inner;
                (pixels[i * 4], pixels[i * 4 + 1]) = (255, 255);
                pixels[i * 4 + 3] = away >= 0 && away < alphas.Length ? alphas[away] : (byte)0;
            }
            return arc = Texture.From("select ring arc", ArcWidth, ArcHeight, pixels);
        }
    }
}
