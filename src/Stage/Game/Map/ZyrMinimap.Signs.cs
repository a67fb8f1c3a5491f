/*
 * Shows who is near the player as dots inside the round map, and whom FillMarks names as marks
 * that may sit on its rim. Both work alike: a Build method makes the layers, then a Show method
 * turns scene positions into offsets from the player, adds them to the layers and commits those.
 * The list of marks is one buffer, emptied and filled anew on each call of ShowMarks.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Who stands on the ground, and the marks on the rim.
public sealed partial class ZyrMinimap
{
    const int MaxMarks = 128;

    readonly SignLayer[] signs = new SignLayer[MinimapRules.Signs.Count];
    readonly SignLayer[] markLayers = new SignLayer[(int)(MinimapMarkKind.Hunting + 1) * 2];
    readonly List<MinimapMark> markList = new(32);

    /// <summary>Adds the marks of a frame to the list.</summary>
    public Action<List<MinimapMark>>? FillMarks { get; set; }
    /// <summary>
    /// Counts what was handed to a layer, without marks that had no finite place or no picture.
    /// </summary>
    public int MarksShown { get; private set; }

    void BuildSigns()
    {
        var dots = Middle(map, "Dots");
        for (var i = 0; i < signs.Length; i++)
        {
            var (picture, color) = MinimapRules.Signs[i];
            signs[i] = Layer(dots, picture);
            signs[i].Texture = ZyrUiTextures.Get(picture);
            if (signs[i].Texture == null)
                (signs[i].Texture, signs[i].Color) = (ZyrUi.Circle.Texture, color);
        }
    }

    void BuildMarks()
    {
        for (var i = 0; i < markLayers.Length; i++)
            markLayers[i] = Layer(marks, "Mark");
    }

    static SignLayer Layer(UiRect parent, string name) => Middle(parent, name).Owner.Add<SignLayer>(static layer => layer.TakesTouches = false);

    void ShowSigns(IReadOnlyList<(Vector3 Place, MapSign Sign)> others, Vector3 me)
    {
        for (var i = 0; i < others.Count; i++)
        {
            var (place, sign) = others[i];
            float dx = place.X - me.X, dz = place.Z - me.Z;
            // Whoever is too far off is left out here, whereas ShowMarks moves a mark to the rim.
            if (MinimapRules.ObjectShown(dx, dz, Zoom))
                signs[(int)sign].Add(new Vector2(dx, dz) / MinimapRules.RegionUnits * Zoom * PanelScale, MinimapRules.SignSize * PanelScale);
        }
        foreach (var layer in signs)
            layer.Commit();
    }

    void ShowMarks(Vector3 me)
    {
        markList.Clear();
        try
        {
            FillMarks?.Invoke(markList);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] the minimap got no marks", failure);
            markList.Clear();
        }
        MarksShown = 0;
        // Marks past the first 128 are dropped in the order of the list; one that is skipped below
        // still uses up its turn.
        for (var i = 0; i < Math.Min(markList.Count, MaxMarks); i++)
        {
            var mark = markList[i];
            float dx = mark.Position.X - me.X, dz = mark.Position.Z - me.Z;
            if (!float.IsFinite(dx) || !float.IsFinite(dz))
                continue;
            var place = MinimapRules.Place(dx, dz, Zoom);
            var isHunted = mark.Kind == MinimapMarkKind.Hunting;
            var isArrow = place.Edge && !isHunted;
            var layer = markLayers[(int)mark.Kind * 2 + (isArrow ? 1 : 0)];
            // Loaded when first needed; as long as it is null, the next mark of the layer tries
            // again.
            layer.Texture ??= ZyrUiTextures.Transposed(MinimapRules.Picture(mark.Kind, isArrow));
            if (layer.Texture == null)
                continue;
            var degrees = isHunted ? mark.Degrees : isArrow ? MinimapRules.ArrowDegreesYUp(dx, dz) : 0;
            // Y changes its sign on the way to the layer, which counts upwards as ShowSigns does
            // with dz; 90 degrees become about 1.571 radians.
            layer.Add(new Vector2(place.X, -place.Y) * PanelScale, MinimapRules.MarkSize(mark.Kind, isArrow) * PanelScale, degrees * MathF.PI / 180);
            MarksShown++;
        }
        foreach (var layer in markLayers)
            layer.Commit();
    }
}

/// <summary>Somebody or something that the minimap shows however far away it is.</summary>
/// <param name="Position">In the scene.</param>
/// <param name="Degrees">Where a hunted one looks.</param>
public readonly record struct MinimapMark(MinimapMarkKind Kind, Vector3 Position, float Degrees);
