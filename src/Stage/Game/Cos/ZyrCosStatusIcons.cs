using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Small portraits, one for each pet and vehicle of the player, from right to left.</summary>
/// <param name="taken">One is being dragged.</param>
/// <param name="dropped">It was let go at a point of the screen.</param>
public sealed class ZyrCosStatusIcons(WindowContext context, Action<uint> tapped, Action<uint> taken, Action<uint, Vector2> dropped)
{
    // Desktop pixels. Those that fight are taller: they also show their hunger.
    const int Width = 44, Height = 56, TallHeight = 68, Gap = 4, UnderOrders = 2;
    const string Prefix = "GDR_COSSTAT_";

    readonly List<Icon> icons = new(CosRoster.Most);

    /// <param name="isAway">Those that don't show.</param>
    /// <param name="right">From the screen's right edge to the first one, in units.</param>
    /// <param name="top">From its top.</param>
    /// <returns>How far down they reach, in units; 0 without pets.</returns>
    public float Refresh(CosRoster roster, Func<CosInfo, bool> isAway, float right, float top)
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
            icon.Root.Owner.ActiveSelf = !isAway(pet);
            if (isAway(pet))
                continue;
            icon.Show(pet, pet == roster.Selected, context.Scale);
            var size = HudKit.Snap(new Vector2(Width, HeightOf(pet)) * context.Scale);
            icon.Root.Hang(Vector2.One, HudKit.Snap(-new Vector2(right, top)), size);
            bottom = Math.Max(bottom, top + size.Y);
            right += (Width + Gap) * context.Scale;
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
        if (IconDragHandle.On(icon.Root) is { } handle)
        {
            handle.Pick = icon.PickFace;
            (handle.Began, handle.Dropped) = (() => taken(uid), (_, screen) => dropped(uid, screen));
        }
        icons.Add(icon);
        ScreenSpace.Of(context.Root).Claim(ScreenPlace.PetPortraits, icon.Root, () => icon.Root.Size - new Vector2(0, UnderOrders * context.Scale));
        return icon;
    }

    sealed class Icon(uint uid, PcWindow window)
    {
        static readonly Vector2 ring = new(65, 75), tallRing = new(68, 86);

        readonly CosGauge? hp = CosGauge.Of(window.Find(Prefix + "HP")), hunger = CosGauge.Of(window.Find(Prefix + "SGAUGE"));
        CosKind? kind;
        Picture? face;
        uint faceOf;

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
            if (faceOf != pet.RefObjId)
            {
                faceOf = pet.RefObjId;
                face = HudKit.SetPicture(window.Find(Prefix + "ICON"), IconFile.Of(pet.Ref?.IconPath));
            }
            if (pet.Ref is { MaxHp: > 0 } row)
                hp?.Set((float)pet.Hp / row.MaxHp);
            hunger?.Set((float)pet.Hgp / CosInfo.FullHgp);
            window.Show(Prefix + "SELECT", selected);
        }

        public bool PickFace(out Graphic? dimmed, out Texture? texture, out Area uv)
        {
            (dimmed, texture, uv) = (null, null, Area.One);
            return face != null && IconDragHandle.PickOf(face, out dimmed, out texture, out uv);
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
