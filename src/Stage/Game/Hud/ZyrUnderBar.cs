using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The bar at the screen's lower edge: experience, quick places and the menu.</summary>
public sealed partial class ZyrUnderBar : ISkillSlots, IIconDropTarget
{
    const string LayoutFile = @"res_ui\nifundermenubar.2dt";

    // Its controls by their numbers in the layout.
    const string MenuButton = "#4", SkillExp = "#5", Tenths = "#10", SkillPoints = "#12", Level = "#13", ExpCaption = "#14", Percent = "#15",
        Unused = "#16", TenthPercent = "#17", PageBack = "#18", PageForward = "#19", PageLabel = "#57", FocusFrame = "#103";
    const int FirstExpGauge = 20;

    readonly PcWindow window;
    readonly Func<string, string?> texts;
    readonly IconDrag? drag;
    readonly Dictionary<UiRect, Action> clicks = [];
    readonly Gauge[] exp;
    readonly Gauge skillExp;

    ZyrUnderBar(UiRect parent, List<Ui2dtControl> records, Func<string, string?> texts, float scale)
    {
        this.texts = texts;
        window = PcLayoutBuilder.BuildNif(parent, records, texts, scale);
        window.Root.Hang(new(0.5f, 0), default, window.Root.SizeDelta);
        drag = IconDrag.Of(parent) ?? IconDrag.On(parent);
        drag?.Target = this;

        MakeSlots();
        exp = [.. Enumerable.Range(FirstExpGauge, UnderBarExp.GaugeCount).Select(id => new Gauge(window.Find($"#{id}")))];
        skillExp = new(window.Find(SkillExp));
        window.Text(Level)?.Alignment = Alignment.MiddleLeft;
        window.Text(SkillPoints)?.Alignment = Alignment.MiddleRight;
        window.SetText(ExpCaption, "EXP");
        window.Show(Unused, false);
        MakeMenu(records);
        if (window.Text(PageLabel) is { } page)
            (page.Alignment, page.Wrap) = (Alignment.MiddleCenter, false);
        OnClick(PageForward, () => SetPage(SkillBar.StepPage(Page, 1)));
        OnClick(PageBack, () => SetPage(SkillBar.StepPage(Page, -1)));
        ShowPage();
    }

    /// <summary>Null when the game has no such bar.</summary>
    public static ZyrUnderBar? Build(UiRect parent, Func<string, string?> text, float scale)
    {
        if (ClientFiles.ReadMedia(LayoutFile) is not { } file)
            return null;
        try
        {
            return Ui2dt.Parse(file) is { Count: > 0 } records ? new(parent, records, text, scale) : null;
        }
        catch (FormatException failure)
        {
            Log.Warning($"[ZyrMobile] under-bar: {failure.Message}");
            return null;
        }
    }

    public SceneObject Root => window.Root.Owner;

    /// <summary>0 while the bar is hidden.</summary>
    public float Height => Root is { Gone: false, ActiveSelf: true } ? window.Root.Size.Y : 0;

    /// <summary>The page of quick places that shows.</summary>
    public int Page { get; private set; }
    public event Action<int>? PageChanged;

    public void SetPage(int page)
    {
        page = SkillBar.ClampPage(page);
        if (page == Page)
            return;
        Page = page;
        ShowPage();
        foreach (var handler in Delegate.EnumerateInvocationList(PageChanged))
            KitEvents.Run(handler, page, "after the page of quick places changed");
    }

    /// <param name="control">A "#" and the number of a button in the layout.</param>
    public void OnClick(string control, Action action)
    {
        if (Control(control) is not { } rect || rect.Owner.Get<Button>() is not { } button)
            return;
        var closesMenu = menu != null && rect.Owner.IsBelow(menu.Owner);
        Action clicked = closesMenu ? () =>
        {
            menu!.Close();
            HudKit.Guard(action);
        }
        : () => HudKit.Guard(action);
        clicks[rect] = clicks.GetValueOrDefault(rect) + clicked;
        button.Clicked += clicked;
    }

    /// <summary>Does what a click on that button does, also while the bar is hidden.</summary>
    public void Click(string control)
    {
        if (Control(control) is { } rect && clicks.TryGetValue(rect, out var clicked))
            clicked();
    }

    /// <param name="fraction">Of the way to the next level.</param>
    public void SetExperience(int level, double fraction, uint skillExp, uint skillPoints)
    {
        var percent = UnderBarExp.Percent(fraction);
        for (var i = 0; i < exp.Length; i++)
            exp[i].Show(UnderBarExp.GameGauge(percent, i));
        this.skillExp.Show((float)skillExp / ExpProtocol.SkillExpPerPoint);
        window.SetText(Percent, UnderBarExp.PercentText(percent));
        window.SetText(SkillPoints, skillPoints.ToString(CultureInfo.InvariantCulture));
        window.SetText(Level, $"{texts("UIIT_STT_LEVEL_LV") ?? "Lv"}. {level}");
        window.SetText(Tenths, UnderBarExp.Tenths(percent).ToString(CultureInfo.InvariantCulture));
        window.SetText(TenthPercent, $"{UnderBarExp.TenthPercent(percent)}%");
    }

    /// <summary>Hides the bar for good; its menu may stand elsewhere.</summary>
    public void Hide() => Root.ActiveSelf = false;

    void ShowPage() => window.SetText(PageLabel, $"F{Page + 1}");

    // A number may stand for a row of the menu and for something on the bar: the menu goes first.
    UiRect? Control(string name) => window.Find($"{MenuFrameId}/{name}") ?? window.Find(name);

    /// <summary>A picture that is cut off where its value ends.</summary>
    readonly struct Gauge(UiRect? rect)
    {
        readonly Vector2 full = rect?.SizeDelta ?? default;
        readonly Picture? picture = rect?.Owner.Get<Picture>();

        public void Show(float fraction)
        {
            if (rect == null)
                return;
            fraction = Math.Clamp(fraction, 0, 1);
            rect.SizeDelta = full with { X = MathF.Round(full.X * fraction) };
            if (picture != null)
                (picture.Part, picture.IsEnabled) = (new(0, 0, fraction, 1), fraction > 0);
        }
    }
}
