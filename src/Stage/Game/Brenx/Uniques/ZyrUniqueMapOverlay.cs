/*
 * Draws two kinds of marks on the large map: dead monsters from the history book, and one blinking
 * place set with ShowPlace. Render does the work on each call: it fits pooled marks to the entries
 * that pass the filter, hides the rest, then lets RenderPlace handle the single place. The pool
 * and the place picture belong to the layer they were made on, so a different layer starts both
 * afresh. The place lasts until ClearPlace, which closing the map also calls, or until another
 * ShowPlace replaces it.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Marks on the large map where great monsters died, and the place that the player asked for.</summary>
public sealed class ZyrUniqueMapOverlay(WorldServices world, UniqueHistoryBook book, Func<uint, string> monsterName) : ZyrWorldMapWindow.IOverlay
{
    /// <summary>Whether the server wants the places of all dead ones shown.</summary>
    public const string SettingShowDead = "USER_INTERFACE_WORLDMAP_SHOW_UNIQUE_DEAD_LOCATIONS";

    const string DeadDdj = @"interface\ifcommon\tavix\map_dead_unique_location.ddj", LocationDdj = @"interface\uniquehistory\xy_locationicon.ddj";

    // Map pixels. The picture of a place has two such halves, which take turns.
    const int DeadSize = 16, LocationSize = 32;
    const int FieldMap = 0;

    /// <summary>
    /// Halves of the picture as fractions of its size: x, y, width, height.
    /// </summary>
    static readonly Area left = new(0, 0, 0.5f, 1), right = new(0.5f, 0, 0.5f, 1);

    /// <summary>
    /// A pool: slot i holds whichever entry is i-th among those shown in this render, so a slot can
    /// change its monster from one render to the next.
    /// </summary>
    readonly List<DeadMark> marks = [];
    /// <summary>
    /// Read once, when the overlay is made; a later change of the setting has no effect here.
    /// </summary>
    readonly bool showsDead = world.ClientSettings?.IsOn(SettingShowDead) == true;
    UiRect? drawnOn;
    Picture? place;
    (ushort Region, float X, float Z)? shownPlace;

    /// <summary>A place in a dungeon is not on this map.</summary>
    public void ShowPlace(ushort region, float x, float z) => shownPlace = (short)region > 0 ? (region, x, z) : null;

    public void ClearPlace() => shownPlace = null;

    public void Closed(ZyrWorldMapWindow map) => ClearPlace();

    public void Render(ZyrWorldMapWindow map, UiRect layer)
    {
        // Marks go with the layer that they stand on.
        if (drawnOn != layer)
        {
            (drawnOn, place) = (layer, null);
            marks.Clear();
        }
        // Counts the marks taken in this render. It stays 0 on other maps or with the setting off,
        // so the loop below then hides the whole pool.
        var used = 0;
        if (map.MapId == FieldMap && showsDead && ZyrUiTextures.Get(DeadDdj) is { } dead)
        {
            var isPointed = map.PointedPixel(out var pointX, out var pointY);
            for (var i = 0; i < book.Count; i++)
                if (book.Entries[i] is var entry && entry is { Dead: true, Slayer: not "", HasFieldPlace: true } && map.FieldPixel(entry.Region, entry.X, entry.Z, out var x, out var y))
                {
                    // The pool grows only when all its marks are taken: the third visible entry
                    // adds a mark only if there are two so far.
                    if (used == marks.Count)
                        marks.Add(new(layer, dead, map.Scale));
                    const int reach = DeadSize / 2;
                    // With a reach of 8, a mark centred at x = 100 is explained while the pointer
                    // is between 92 and 108, both ends included, and likewise for y.
                    marks[used++].Show(map, entry, x, y, isPointed && Math.Abs(pointX - x) <= reach && Math.Abs(pointY - y) <= reach, monsterName);
                }
        }
        for (var i = used; i < marks.Count; i++)
            marks[i].Hide();
        RenderPlace(map, layer);
    }

    void RenderPlace(ZyrWorldMapWindow map, UiRect layer)
    {
        // FieldPixel may not be reached below, as the conditions stop at the first false one, so
        // both need a value beforehand.
        float x = 0, y = 0;
        var shows = map.MapId == FieldMap && shownPlace is { } at && map.FieldPixel(at.Region, at.X, at.Z, out x, out y);
        if (place == null)
        {
            // The picture is made when a place first shows on this layer. Without its texture
            // nothing is made, and the next render tries again.
            if (!shows || ZyrUiTextures.Get(LocationDdj) is not { } picture)
                return;
            place = ZyrUi.Rect(layer, "Unique place").Owner.Add<Picture>(made => (made.Texture, made.TakesTouches) = (picture, false));
        }
        place.Owner.ActiveSelf = shows;
        if (!shows)
            return;
        // The halves change every half second: at 12.3 s the right one shows, at 12.7 s the left
        // one.
        place.Part = Clock.Real % 1 < 0.5 ? right : left;
        map.PlaceCentred(place.Rect, x, y, LocationSize, LocationSize);
        // New dead marks join the same layer later, so the place asks for the last index again on
        // each render.
        place.Owner.Index = int.MaxValue;
    }

    /// <summary>Where one died, and who killed it.</summary>
    sealed class DeadMark
    {
        readonly UiRect rect;
        readonly PcText tip;
        uint tipFor;
        string? tipSlayer;

        public DeadMark(UiRect layer, Texture picture, float scale)
        {
            rect = ZyrUi.Rect(layer, "Dead unique");
            rect.Owner.Add<Picture>(made => (made.Texture, made.TakesTouches) = (picture, false));
            tip = BrenxTitleUi.Text(rect, "", Alignment.LowerCenter, -92, -18, 200, 16, Vector4.One, scale);
            tip.Owner.ActiveSelf = false;
        }

        public void Show(ZyrWorldMapWindow map, UniqueHistoryEntry entry, float x, float y, bool explained, Func<uint, string> monsterName)
        {
            map.PlaceCentred(rect, x, y, DeadSize, DeadSize);
            rect.Owner.ActiveSelf = true;
            tip.Owner.ActiveSelf = explained;
            // The text is written only for a pointed mark, and only when the slot now stands for
            // another monster or killer than the one it last explained.
            if (!explained || tipFor == entry.RefObjId && tipSlayer == entry.Slayer)
                return;
            (tipFor, tipSlayer) = (entry.RefObjId, entry.Slayer);
            tip.Text = $"{entry.Slayer} ({monsterName(entry.RefObjId)})";
        }

        public void Hide() => rect.Owner.ActiveSelf = false;
    }
}
