using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The structures on the map of a fortress: their strength, and barricades that stand or have fallen.</summary>
public sealed class ZyrWorldMapFortress(UiRect layer, float scale)
{
    const int IconSize = 24, GateSize = 16, MaxEntries = 256;
    const float StandingWidth = 17, FrameSeconds = 0.5f;
    const string MapPictures = @"interface\worldmap\map\";

    // Parts of the gates' pictures; the second one holds two frames side by side.
    const float GateU = 0.8f, FrameU = 0.265625f, FrameV = 0.5f;

    readonly List<Entry> icons = [], fallen = [], standing = [];
    readonly List<Picture> pool = [];
    bool ownerSide, secondFrame;
    float clock;
    int used;

    public delegate bool PixelOf(FortressZone zone, out float px, out float py);

    public WorldMapFortress? Data { get; set; }
    public Func<uint, RefObject?>? RefOf { get; set; }

    /// <summary>Whether what is losing strength blinks.</summary>
    public bool ShowsAttacks { get; set; } = true;
    public int IconCount => icons.Count;
    public int BarricadeCount => fallen.Count + standing.Count;

    /// <summary>What stands at a pixel of the map; barricades hide nothing.</summary>
    public FortressZone? StructureAt(float px, float py) => icons.Find(entry => entry.Drawn.Contains(new(px, py)))?.Zone;

    /// <summary>Whether a barricade's picture lies there, above all others.</summary>
    public bool HasBarricadeAt(float px, float py)
    {
        return Has(standing) || Has(fallen);

        bool Has(List<Entry> entries) => entries.Exists(entry => entry.Drawn.Contains(new(px, py)));
    }

    /// <summary>Takes what stands on the map that is shown now.</summary>
    public void Build(int mapId, WorldMapInfo? map)
    {
        icons.Clear();
        fallen.Clear();
        standing.Clear();
        if (!WorldMapData.IsFortressMap(mapId) || map == null || Data == null)
            return;
        foreach (var zone in Data.ZonesOf(map.FortWorldId))
        {
            if (icons.Count + fallen.Count == MaxEntries)
                break;
            if (zone.IsBarricade)
                fallen.Add(new(zone, null));
            else if (Data.StateOf(zone.Id).RefObjId is not 0 and var id && RefOf?.Invoke(id) is { } structure)
                icons.Add(new(zone, structure.IconPath));
        }
        Apply();
    }

    /// <param name="side">Only those who hold the fortress see which barricades stand.</param>
    public void OnShow(bool side)
    {
        ownerSide = side;
        Apply();
    }

    /// <summary>The server told something new of the structures.</summary>
    public void Apply()
    {
        if (Data == null)
            return;
        foreach (var entry in icons)
            if (!entry.Zone.IsHeadquarters && RefOf?.Invoke(Data.StateOf(entry.Zone.Id).RefObjId) is { } structure)
                entry.Load(structure.IconPath);
        if (!ownerSide)
            return;
        Move(fallen, standing, entry => Data.StateOf(entry.Zone.Id).Hp != 0);
        Move(standing, fallen, entry => Data.StateOf(entry.Zone.Id).Hp == 0);
    }

    public void Tick(float seconds)
    {
        if (!(seconds > 0))
            return;
        for (clock = Math.Min(clock + seconds, 2 * FrameSeconds); clock >= FrameSeconds; clock -= FrameSeconds)
            secondFrame = !secondFrame;
    }

    public void Render(int mapId, PixelOf? pixelOf)
    {
        used = 0;
        if (WorldMapData.IsFortressMap(mapId) && pixelOf != null && Data != null)
        {
            foreach (var entry in icons)
                if (PictureOf(entry) is { } picture && pixelOf(entry.Zone, out var px, out var py))
                    Put(entry, picture, (int)(px - IconSize / 2), (int)(py - IconSize / 2), IconSize, IconSize, Area.One);
            if (ZyrUiTextures.Get(MapPictures + "gate.ddj") is { } gate)
                foreach (var entry in fallen)
                    if (pixelOf(entry.Zone, out var px, out var py))
                        Put(entry, gate, (int)(px - GateSize / 2), py - GateSize / 2, GateSize, GateSize, new(0, 0, GateU, 1));
            if (ZyrUiTextures.Get(MapPictures + "gate_ani.ddj") is { } moving)
                foreach (var entry in standing)
                    if (pixelOf(entry.Zone, out var px, out var py))
                        Put(entry, moving, (int)(px - StandingWidth / 2), (int)(py - GateSize / 2), StandingWidth, GateSize, new(secondFrame ? FrameU : 0, FrameV, FrameU, FrameV));
        }
        for (var i = used; i < pool.Count; i++)
            pool[i].IsEnabled = false;
    }

    // What is being damaged changes between two looks.
    Texture? PictureOf(Entry entry)
    {
        var state = Data!.StateOf(entry.Zone.Id);
        var look = ShowsAttacks && WorldMapFortress.Blinks(state) ? secondFrame ? WorldMapFortress.PictureDamaged : WorldMapFortress.PictureDestroyed
            : WorldMapFortress.PictureOf(state.Hp, state.MaxHp);
        return look switch { WorldMapFortress.PictureDamaged => entry.Damaged, WorldMapFortress.PictureDestroyed => entry.Destroyed, _ => entry.Icon };
    }

    static void Move(List<Entry> from, List<Entry> to, Predicate<Entry> changed)
    {
        for (var i = from.Count - 1; i >= 0; i--)
            if (changed(from[i]))
            {
                to.Add(from[i]);
                from.RemoveAt(i);
            }
    }

    void Put(Entry entry, Texture texture, float x, float y, float width, float height, Area part)
    {
        if (used == pool.Count)
            pool.Add(ZyrUi.Rect(layer, "Structure").Owner.Add<Picture>(static picture => picture.TakesTouches = false));
        entry.Drawn = new(x, y, width, height);
        var picture = pool[used++];
        (picture.Texture, picture.Part, picture.IsEnabled) = (texture, part, true);
        PcLayoutBuilder.Place(picture.Rect, x, y, new(width, height), scale);
    }

    sealed class Entry
    {
        public Entry(FortressZone zone, string? icon)
        {
            Zone = zone;
            Load(icon);
        }

        public FortressZone Zone { get; }

        /// <summary>On the map's picture.</summary>
        public Area Drawn { get; set; }
        public Texture? Icon { get; private set; }
        public Texture? Damaged { get; private set; }
        public Texture? Destroyed { get; private set; }

        public void Load(string? icon)
        {
            (Icon, Damaged, Destroyed) = (Find(icon), Find(WorldMapFortress.VariantPath(icon, "_r.ddj")), Find(WorldMapFortress.VariantPath(icon, "_d.ddj")));

            static Texture? Find(string? path) => ZyrUiTextures.Get(IconFile.Of(path)) ?? ZyrUiTextures.Get(path);
        }
    }
}
