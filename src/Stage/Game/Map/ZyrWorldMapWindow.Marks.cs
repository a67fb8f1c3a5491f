using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What lies on the picture: the map's own texts and signs, the marks of people, and what other features draw.
public sealed partial class ZyrWorldMapWindow
{
    const int MaxMarks = 64, MarkSize = 16;

    // Members of the academy and the party have names.
    enum MarkKind { Me, Academy, Party, QuestNpc, Hunting }

    static readonly string[] markPictures =
    [
        @"interface\minimap\mm_sign_character.ddj", MapPictures + "sign_apprenticeship.ddj", MapPictures + "sign_party.ddj",
        MapPictures + "sign_questnpc.ddj", MapPictures + "sign_huntingpoint.ddj",
    ];

    readonly List<MarkImage> marks = [];
    readonly List<OverlayHandle> overlays = [];
    int marksUsed;

    /// <summary>Something that another feature draws on the map.</summary>
    public interface IOverlay
    {
        /// <summary>
        /// Draws its pictures below the layer, in each frame while the map is open. <see cref="FieldPixel"/> and
        /// <see cref="PlaceCentred"/> say where.
        /// </summary>
        void Render(ZyrWorldMapWindow map, UiRect layer);

        /// <summary>The map was closed.</summary>
        void Closed(ZyrWorldMapWindow map);
    }

    /// <summary>Draws something on the map until the answer is disposed.</summary>
    public IDisposable? AddOverlay(IOverlay? overlay)
    {
        if (overlay == null)
            return null;
        var handle = new OverlayHandle(this, overlay);
        overlays.Add(handle);
        if (IsOpen)
            RenderOverlays();
        return handle;
    }

    public void RemoveOverlay(IOverlay? overlay)
    {
        for (var i = overlays.Count - 1; i >= 0; i--)
            if (overlays[i].Overlay == overlay)
                overlays[i].Dispose();
    }

    /// <summary>The player came to another floor or world.</summary>
    public void OnZoneChanged()
    {
        if (!IsOpen)
            return;
        RefreshTitle();
        RenderMarks();
    }

    /// <summary>The server told something new of a fortress.</summary>
    public void OnFortressChanged()
    {
        if (Fortress == null)
            return;
        Fortress.Build(MapId, map);
        if (IsOpen)
            RenderMarks();
    }

    bool FortressPixel(FortressZone zone, out float px, out float py)
    {
        (px, py) = (0, 0);
        return zone.Place is { } place && PixelOfField(place.Region, place.X, place.Z, out px, out py);
    }

    public void RenderMarks()
    {
        if (built == null)
            return;
        RenderPoints();
        Fortress!.Render(MapId, FortressPixel);
        marksUsed = 0;
        foreach (var npc in State.QuestNpcs)
            if (data.NpcPositionOf(npc) is { } at)
                Mark(MarkKind.QuestNpc, at.Region, at.X, at.Z);
        foreach (var hunted in State.Hunting)
            Mark(MarkKind.Hunting, hunted.Region, hunted.X, hunted.Z, hunted.Angle * 180 / MathF.PI);
        foreach (var member in State.Academy)
            Mark(MarkKind.Academy, member);
        foreach (var member in State.Party)
            Mark(MarkKind.Party, member);
        if (State.HasMe && (dungeon == null || WorldMapData.FloorMatches(dungeon, State.FloorText)))
            Mark(MarkKind.Me, State.MyRegion, State.MyX, State.MyZ, State.MyFacingDegrees);
        for (var i = marksUsed; i < marks.Count; i++)
            marks[i].Hide();
        UpdateNames();
        RenderOverlays();
    }

    void Mark(MarkKind kind, in WorldMapMark member)
    {
        if (dungeon != null && !WorldMapData.MemberOnDungeonMap(dungeon, member.Region, member.Y))
            return;
        // A dungeon that no table places is shown where the player is.
        if (dungeon == null && WorldMapData.IsDungeonRegion(member.Region) && !data.MemberDungeonPoint(member.Region, out _, out _))
            Mark(kind, State.MyRegion, State.MyX, State.MyZ, name: member.Name);
        else
            Mark(kind, member.Region, member.X, member.Z, name: member.Name);
    }

    void Mark(MarkKind kind, int region, float x, float z, float degrees = 0, string name = "")
    {
        if (marksUsed == MaxMarks || !PixelOfField(region, x, z, out var px, out var py) || !float.IsFinite(px + py))
            return;
        var picture = kind == MarkKind.Hunting ? ZyrUiTextures.Transposed(markPictures[(int)kind]) : ZyrUiTextures.Get(markPictures[(int)kind]);
        if (picture == null)
            return;
        if (marksUsed == marks.Count)
            marks.Add(new(markLayer, Scale));
        marks[marksUsed++].Show(kind, picture, px, py, degrees, name, Scale);
    }

    void ShowSigns()
    {
        signs.Show(data, MapId);
        if (tip?.Key is WorldMapLocalInfo told)
            tip.Repin(signs.Of(told)?.Rect);
    }

    void RenderOverlays()
    {
        for (var i = 0; i < overlays.Count; i++)
            Guard(overlays[i], static (map, each) => each.Overlay.Render(map, each.Layer ??= map.OverlayLayer()));
    }

    void CloseOverlays()
    {
        for (var i = 0; i < overlays.Count; i++)
            Guard(overlays[i], static (map, each) => each.Overlay.Closed(map));
    }

    void Guard(OverlayHandle handle, Action<ZyrWorldMapWindow, OverlayHandle> action)
    {
        try
        {
            action(this, handle);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] something on the map failed", failure);
        }
    }

    // Above the marks and those that came before it, below the flags.
    UiRect OverlayLayer()
    {
        var layer = Layer(sheet.Ground, "Overlay");
        goLayer?.Owner.Index = int.MaxValue;
        return layer;
    }

    sealed class OverlayHandle(ZyrWorldMapWindow map, IOverlay overlay) : IDisposable
    {
        public IOverlay Overlay => overlay;
        public UiRect? Layer { get; set; }

        public void Dispose()
        {
            map.overlays.Remove(this);
            Layer?.Owner.Destroy();
            Layer = null;
        }
    }

    /// <summary>A sign for somebody, with his name.</summary>
    sealed class MarkImage
    {
        readonly Picture picture;
        readonly PcText name;

        public MarkImage(UiRect layer, float scale)
        {
            var rect = ZyrUi.Rect(layer, "Mark");
            rect.Hang(new(0, 1), default, PcLayoutBuilder.Snap(new(MarkSize * scale)));
            rect.Pivot = new(0.5f);
            picture = ZyrUi.Fill(ZyrUi.Rect(rect, "Sign")).Owner.Add<Picture>(static sign => sign.TakesTouches = false);
            name = PcLayoutBuilder.AddText(rect, "", -60, -18, 136, 16, Alignment.MiddleCenter, Vector4.One, scale, "Name");
            name.RichText = false;
            ZyrUi.Shade(name, 1, scale);
            name.Owner.ActiveSelf = false;
        }

        public MarkKind Kind { get; private set; }
        public bool HasName => name.Text.Length > 0;
        public float Px { get; private set; }
        public float Py { get; private set; }

        UiRect Rect => picture.Rect.ParentRect!;

        public void Show(MarkKind kind, Texture texture, float px, float py, float degrees, string text, float scale)
        {
            (Kind, Px, Py, picture.Texture) = (kind, px, py, texture);
            Rect.AnchoredPosition = PcLayoutBuilder.Snap(new Vector2(px, -py) * scale);
            // Only the sign turns, its name stays level.
            picture.Rect.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, degrees * MathF.PI / 180);
            name.Text = text;
            Rect.Owner.ActiveSelf = true;
        }

        public void ShowName(bool shown) => name.Owner.ActiveSelf = shown;
        public void Hide() => Rect.Owner.ActiveSelf = false;
    }
}
