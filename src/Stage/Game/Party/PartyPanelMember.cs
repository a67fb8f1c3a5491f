using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>One member on the small board: name, bars, face, masteries, marks and buffs.</summary>
sealed class PartyPanelMember
{
    const string Pictures = @"interface\quickparty\";
    const int GaugeFont = 10, MasteryLeft = -3, MasteryStep = 18, MasteryY = 39, MasterySide = 17;

    readonly PartyContext context;
    readonly HudKit kit;
    readonly QuickPartyFaces faces;
    readonly int face = -1;
    readonly PcText? name;
    readonly ZyrGauge? hp, mp;
    readonly Picture? status;
    readonly MiniInfoCaution hpCaution, mpCaution;
    readonly UiRect? leader, selection;
    readonly Icon[] masteries;
    readonly UiRect viewer;
    readonly Icon[] buffs = new Icon[2 * QuickPartyRules.ViewerMax];
    int farLevel = -1;
    double viewerDue;

    public PartyPanelMember(UiRect root, PartyContext context, HudKit kit, QuickPartyFaces faces)
    {
        (Root, this.context, this.kit, this.faces) = (root, context, kit, faces);
        ZyrUi.Touchable(root);
        Input = root.Owner.Add<QuickPartySlotInput>();

        Part("GDR_QPS_PARTY_RACE_MARK")?.Owner.ActiveSelf = false;
        name = PartyUi.Label(Part("GDR_QPS_TXT_ID"));
        HudKit.Shade(name);
        hp = Gauge("GDR_QPS_GAUGE_HP", "qpt_hp.ddj", PartyUi.HpColor);
        mp = Gauge("GDR_QPS_GAUGE_MP", "qpt_mp.ddj", PartyUi.MpColor);
        if (Part("GDR_QPS_PICTURE") is { } picture)
        {
            var clip = ZyrUi.Fill(ZyrUi.Rect(picture, "Clip"));
            clip.Owner.Add<CircleMask>(static mask => mask.Shape = ZyrUiTextures.Get(Pictures + "qpt_face.ddj"));
            face = faces.Add(ZyrUi.Fill(ZyrUi.Rect(clip, "Face")).Owner.Add<Picture>(static picture => picture.TakesTouches = false));
        }
        status = Part("GDR_QPS_STATUS")?.Owner.Get<Picture>() ?? (Part("GDR_QPS_STATUS") is { } over ? PageKit.Picture(over, "Far away") : null);
        status?.IsEnabled = false;
        (hpCaution, mpCaution) = (Caution("GDR_QPS_EFFECT_HP"), Caution("GDR_QPS_EFFECT_MP"));
        leader = Part("GDR_QPS_PARTY_LEADER");
        leader?.Owner.Index = int.MaxValue;
        selection = Part("GDR_QPS_SELECT");
        selection?.Owner.ActiveSelf = false;
        masteries = [Mastery(0), Mastery(1)];

        viewer = Part("GDR_QPS_PARTY_BUFF") ?? kit.Window(root, "GDR_QPS_PARTY_BUFF", new(0, 1), new(0, 1), QuickPartyRules.ViewerX, QuickPartyRules.ViewerY, 0, 0, blocksTouches: false);
        (viewer.Owner.ActiveSelf, viewer.Owner.Index) = (true, int.MaxValue);
        for (var i = 0; i < buffs.Length; i++)
            buffs[i] = new(viewer, $"Buff {i}", 0, 0, QuickPartyRules.ViewerIcon, kit, marked: true);
    }

    public UiRect Root { get; }
    public QuickPartySlotInput Input { get; }
    public PartyMember? Member { get; private set; }

    /// <summary>The member while he is in sight.</summary>
    public ZyrEntity? Entity
    {
        get;
        set
        {
            if (field != value)
                viewerDue = 0;
            field = value;
        }
    }

    public void Show(PartyMember? member, bool showsBuffs)
    {
        if (Member?.Id != member?.Id)
        {
            (Entity, farLevel) = (null, -1);
            ClearBuffs();
        }
        Member = member;
        if (member == null)
        {
            selection?.Owner.ActiveSelf = false;
            ClearBuffs();
            return;
        }
        PageKit.Set(name, member.Name);
        hp?.SetFraction(member.HpFraction);
        mp?.SetFraction(member.MpFraction);
        leader?.Owner.ActiveSelf = member.Id == context.Party.LeaderId;
        ShowMastery(masteries[0], member.Mastery1);
        ShowMastery(masteries[1], member.Mastery2);
        faces.Show(face, member.RefObjId);
        viewerDue = 0;
        if (!showsBuffs)
            ClearBuffs();
    }

    /// <summary>Once a frame: distance, warnings and buffs.</summary>
    public void Tick(double now, bool showsBuffs, bool warnsHp, bool warnsMp)
    {
        if (Member is not { } member)
            return;
        if (Entity is { } seen && (seen.Gone || seen.Disappearing))
            Entity = null;
        var level = FarLevel(member);
        if (level != farLevel)
        {
            farLevel = level;
            PageKit.Show(status, QuickPartyRules.FarPicture(level));
        }
        hpCaution.Update(QuickPartyRules.CautionShown(QuickPartyRules.Caution(member.HpFraction, member.Dead), warnsHp, level), now);
        mpCaution.Update(QuickPartyRules.CautionShown(QuickPartyRules.Caution(member.MpFraction, member.Dead), warnsMp, level), now);
        if (!showsBuffs || now < viewerDue)
            return;
        viewerDue = now + QuickPartyRules.ViewerRefreshSeconds;
        ShowBuffs();
    }

    public void Select(ZyrEntity? target) => selection?.Owner.ActiveSelf = Member != null && target != null && target == Entity;

    int FarLevel(PartyMember member)
    {
        if ((context.Party.Settings & PartyProtocol.ExpShared) == 0 || context.World.Player is not { Gone: false } me)
            return 0;
        var place = Entity?.Position ?? context.World.ScenePosition(member.Region, member.X, 0, member.Z);
        return QuickPartyRules.FarLevel(Vector3.DistanceSquared(me.Position, place), expShared: true);
    }

    void ShowBuffs()
    {
        if (context.World.Buffs is not { } all || Entity is not { } entity)
        {
            ClearBuffs();
            return;
        }
        all.ViewerSlots(entity.UniqueId, Icon.Upper, Icon.Lower, QuickPartyRules.ViewerMax);
        var upper = Math.Min(Icon.Upper.Count, QuickPartyRules.ViewerMax);
        var count = upper + Math.Min(Icon.Lower.Count, QuickPartyRules.ViewerMax);
        for (var i = 0; i < buffs.Length; i++)
        {
            if (i >= count)
            {
                buffs[i].Hide();
                continue;
            }
            var isLower = i >= upper;
            var place = isLower ? i - upper : i;
            QuickPartyRules.ViewerCell(place, isLower, upper, out var x, out var y);
            kit.Move(buffs[i].Rect, x, y);
            buffs[i].Show(isLower ? Icon.Lower[place] : Icon.Upper[place]);
        }
    }

    void ClearBuffs()
    {
        foreach (var icon in buffs)
            icon.Hide();
    }

    void ShowMastery(Icon icon, uint id)
    {
        if (context.Mastery(id) is { } mastery)
            icon.Show(new(mastery.Icon, string.IsNullOrEmpty(mastery.NameKey) ? "" : context.Text(mastery.NameKey), false));
        else
            icon.Hide();
    }

    Icon Mastery(int i) => new(Root, $"Mastery #10{i + 1}", MasteryLeft + i * MasteryStep, MasteryY, MasterySide, kit, marked: false);

    MiniInfoCaution Caution(string control)
    {
        var rect = Part(control);
        rect?.Owner.ActiveSelf = false;
        rect?.Owner.Get<Picture>()?.TakesTouches = false;
        return new(rect);
    }

    ZyrGauge? Gauge(string control, string picture, Vector4 color)
    {
        if (Part(control) is not { } bar)
            return null;
        bar.Owner.Get<Picture>()?.IsEnabled = false;
        var gauge = ZyrGauge.Create(bar, Pictures + picture, color, GaugeFont);
        ZyrUi.Fill((UiRect)gauge.Transform);
        gauge.Text!.IsEnabled = false;
        return gauge;
    }

    UiRect? Part(string control) => HudKit.Child(Root, control);

    /// <summary>A picture that explains itself when it is tapped.</summary>
    sealed class Icon
    {
        // Filled and read at once.
        public static readonly List<BuffViewerSlotInfo> Upper = new(QuickPartyRules.ViewerMax), Lower = new(QuickPartyRules.ViewerMax);

        readonly Picture picture;
        readonly SceneObject? mark;
        string? tip;

        public Icon(UiRect parent, string name, float x, float y, float side, HudKit kit, bool marked)
        {
            Rect = kit.Window(parent, name, new(0, 1), new(0, 1), x, y, side, side, blocksTouches: false);
            picture = Rect.Owner.Add<Picture>();
            mark = marked ? BuffSlotLook.Overlay(Rect) : null;
            ControlTip.Tap(Rect, () => tip, kit.Scale);
            Rect.Owner.ActiveSelf = false;
        }

        public UiRect Rect { get; }

        public void Show(in BuffViewerSlotInfo info)
        {
            BuffSlotLook.Show(picture, mark, info);
            Rect.Owner.ActiveSelf = true;
            if (tip == info.Tip)
                return;
            tip = info.Tip;
            ControlTip.Refresh(Rect, tip);
        }

        public void Hide()
        {
            if (!Rect.Owner.ActiveSelf)
                return;
            tip = null;
            ControlTip.Refresh(Rect, null);
            Rect.Owner.ActiveSelf = false;
        }
    }
}
