using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A small panel below the player's own: the pet that fights for him, and its buffs.</summary>
public sealed class ZyrPetMiniInfo
{
    // Desktop pixels. It hangs from the player's panel, and lies under it.
    const int X = 55, Y = 73, Width = 154, Height = 40, BuffsX = 32, BuffsY = 39;
    const string Prefix = "GDR_PET_MINI_";
    const float LowHp = HudRules.LowVitals;

    /// <summary>The player's panel is drawn for 220 pixels and shows at 212; this one shrinks with it.</summary>
    const float Shrunk = 212 / 220f;

    // The panel's ground within a sheet of window parts.
    static readonly Area groundPart = new(0.846679f, 0.783204f, 0.150391f, 0.078125f);

    readonly WindowContext context;
    readonly PcWindow window;
    readonly CosGauge? hp, hunger;
    readonly Picture? portrait;
    readonly TargetBuffs buffs;
    readonly List<BuffViewerSlotInfo> upper = new(PetBuffViewerRules.PerRow), lower = new(PetBuffViewerRules.PerRow);
    CosInfo? pet;
    string? name;
    int level = -1;
    uint face;
    float fill;
    double refillsAt;

    public ZyrPetMiniInfo(WindowContext context)
    {
        this.context = context;
        var scale = context.Scale * Shrunk;
        window = PcLayoutBuilder.Build(context.Root, context.Layouts, "ifpetminiinfo.txt", "Create", context.Text, scale, ground: false);
        window.Root.Owner.Name = "PetMiniInfo";
        window.Root.Hang(new(0, 1), HudKit.Snap(new Vector2(X, -Y) * context.Scale), HudKit.Snap(new Vector2(Width, Height) * scale));
        var ground = ZyrUi.Fill(ZyrUi.Rect(window.Root, "Ground"));
        ground.Owner.Index = 0;
        HudKit.SetPicture(ground, @"interface\ifcommon\window_all.ddj")!.Part = groundPart;
        (hp, hunger) = (CosGauge.Of(window.Find(Prefix + "GAUGE_HP")), CosGauge.Of(window.Find(Prefix + "GAUGE_HGP")));
        var strip = window.Find(Prefix + "BUFF") ?? PcLayoutBuilder.Place(window.Root, "Buff strip", BuffsX, BuffsY, 0, 0, scale);
        buffs = new(strip, new(scale, context.Layouts), PetBuffViewerRules.PerRow, PetBuffViewerRules.Step, PetBuffViewerRules.Icon);
        // The layout's picture is only the form that the face is cut to.
        if (window.Find(Prefix + "PICTURE") is { } frame)
        {
            frame.Owner.Get<Picture>()?.IsEnabled = false;
            frame.Owner.Add<CircleMask>(static mask => mask.Shape = ZyrUiTextures.Get(@"interface\playerminiinfo\pmi_pet_face.ddj"));
            portrait = PageKit.Picture(frame, "Face");
        }
        window.Root.Owner.ActiveSelf = false;
        ScreenSpace.Of(context.Root).Claim(ScreenPlace.Vitals, window.Root, () => new Vector2(Width, Math.Max(Height, BuffsY + buffs.Height)) * scale);
    }

    /// <summary>Shows a pet, or hides the panel.</summary>
    public void Show(CosInfo? pet)
    {
        if (this.pet != pet)
            refillsAt = 0;
        this.pet = pet;
        window.Root.Owner.ActiveSelf = pet != null;
        if (pet == null)
            return;
        if (face != pet.RefObjId)
        {
            face = pet.RefObjId;
            PageKit.Show(portrait, IconFile.Of(pet.Ref?.IconPath));
        }
        if (name != pet.Name)
        {
            name = pet.Name;
            window.SetText(Prefix + "TXT_NAME", ZyrUi.Plain(JobSuitRules.CosWindowName(name, context.Text)));
        }
        if (level != pet.Level)
        {
            level = pet.Level;
            window.SetText(Prefix + "TXT_LEVEL", context.Say("UIIT_STT_LV_LEVEL", "Lv %d").Replace("%d", level.ToString(CultureInfo.InvariantCulture)));
        }
        if (pet.Ref is { MaxHp: > 0 } row)
            hp?.Set(fill = (float)pet.Hp / row.MaxHp);
        hunger?.Set((float)pet.Hgp / CosInfo.FullHgp);
    }

    /// <param name="secondsOf">How long a skill of the pet still lasts.</param>
    public void Tick(double now, ZyrBuffs? all, Func<uint, int> secondsOf)
    {
        if (pet == null)
            return;
        // Blinks while the pet is in danger.
        if (window.Find(Prefix + "EFFECT_HP") is { } warning)
            warning.Owner.ActiveSelf = fill is > 0 and <= LowHp && (long)(now * 2) % 2 == 0;
        if (now < refillsAt)
            return;
        refillsAt = now + PetBuffViewerRules.RefreshSeconds;
        all?.ViewerSlots(pet.UniqueId, upper, lower, PetBuffViewerRules.PerRow, secondsOf);
        buffs.Set(upper, lower);
    }
}
