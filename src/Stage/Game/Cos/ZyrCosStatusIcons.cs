using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A row of small portraits, one for each pet and vehicle of the player, from right to left.</summary>
public sealed class ZyrCosStatusIcons(WindowContext context, Action<uint> tapped)
{
    // Desktop pixels. Those that fight are taller: they also show their hunger.
    const int Width = 44, Height = 56, TallHeight = 68, Gap = 4;
    const string Prefix = "GDR_COSSTAT_";

    readonly List<Icon> icons = new(CosRoster.Most);

    /// <param name="right">From the screen's right edge, in units.</param>
    /// <param name="top">From its top.</param>
    /// <returns>How far down the row reaches, in units; 0 without pets.</returns>
    public float Refresh(CosRoster roster, float right, float top)
    {
        for (var i = icons.Count - 1; i >= 0; i--)
            if (roster.Get(icons[i].Uid) == null)
            {
                icons[i].Root.Owner.Destroy();
                icons.RemoveAt(i);
            }
        var bottom = 0f;
        for (var i = 0; i < roster.Count; i++)
        {
            var pet = roster.All[i];
            var icon = Find(pet.UniqueId) ?? Make(pet.UniqueId);
            icon.Show(pet, pet == roster.Selected, context.Scale);
            var size = HudKit.Snap(new Vector2(Width, HeightOf(pet)) * context.Scale);
            icon.Root.Hang(Vector2.One, HudKit.Snap(new(-right - i * (Width + Gap) * context.Scale, -top)), size);
            bottom = Math.Max(bottom, top + size.Y);
        }
        return bottom;
    }

    static int HeightOf(CosInfo pet) => pet.Kind == CosKind.AttackPet ? TallHeight : Height;

    Icon? Find(uint uid)
    {
        foreach (var icon in icons)
            if (icon.Uid == uid)
                return icon;
        return null;
    }

    Icon Make(uint uid)
    {
        var icon = new Icon(uid, context.Build(context.Root, "ifcosstatus.txt"));
        icon.Root.Owner.Name = $"COS status {uid}";
        icon.Root.Owner.Add<Button>(static button => button.Transition = Transition.None).Clicked += () => HudKit.Guard(() => tapped(uid));
        icons.Add(icon);
        return icon;
    }

    sealed class Icon(uint uid, PcWindow window)
    {
        static readonly Vector2 ring = new(65, 75), tallRing = new(68, 86);

        readonly CosGauge? hp = CosGauge.Of(window.Find(Prefix + "HP")), hunger = CosGauge.Of(window.Find(Prefix + "SGAUGE"));
        CosKind? kind;
        uint face;

        public uint Uid => uid;
        public UiRect Root => window.Root;

        public void Show(CosInfo pet, bool selected, float scale)
        {
            if (kind != pet.Kind)
            {
                var fights = pet.Kind == CosKind.AttackPet;
                Dress("SLOT_WND", fights ? @"interface\animal\am_cos_window.ddj" : @"interface\animal\am_window.ddj", new(Width, HeightOf(pet)), scale);
                Dress("SELECT", fights ? @"icon\etc\cos_outline_1.ddj" : @"icon\etc\cos_outline_2.ddj", fights ? tallRing : ring, scale);
                window.Show(Prefix + "SGAUGE", fights);
                window.Show(Prefix + "HP", pet.Kind != CosKind.Mercenary);
                kind = pet.Kind;
            }
            if (face != pet.RefObjId)
            {
                face = pet.RefObjId;
                HudKit.SetPicture(window.Find(Prefix + "ICON"), IconFile.Of(pet.Ref?.IconPath));
            }
            if (pet.Ref is { MaxHp: > 0 } row)
                hp?.Set((float)pet.Hp / row.MaxHp);
            hunger?.Set((float)pet.Hgp / CosInfo.FullHgp);
            window.Show(Prefix + "SELECT", selected);
        }

        void Dress(string control, string picture, Vector2 size, float scale)
        {
            if (window.Find(Prefix + control) is not { } rect)
                return;
            rect.SizeDelta = HudKit.Snap(size * scale);
            HudKit.SetPicture(rect, picture);
        }
    }
}
