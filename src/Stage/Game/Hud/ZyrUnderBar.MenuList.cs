using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What the rows of the menu open. Features open most of its menus; until one is there, the player is told.</summary>
public sealed class MenuBar
{
    // Buttons by their ids in the layout, and what is missing when nobody registered them.
    static readonly (string Control, string Missing)[] Menus =
    [
        (MallMenu, "The item mall"), ("#93", "Party matching"), ("#96", "The guild window"), ("#99", "The academy"), ("#102", "Academy matching"),
        ("#108", "The community window"), ("#114", "Alchemy"), ("#115", "Crafting"), ("#104", "The collection book"),
        ("#120", "The stall network"), ("#123", "Auto potion"),
    ];

    /// <summary>Opens the page of skills, unless a feature takes the button.</summary>
    public const string SkillMenu = "#8";

    const string MallMenu = "#9", PartyMenu = "#83", SystemMenu = "#126";

    readonly WorldServices services;
    readonly ZyrUnderBar bar;

    public MenuBar(WorldServices services, PlayerActions actions, ZyrUnderBar bar, Action openSettings)
    {
        (this.services, this.bar) = (services, bar);
        bar.OnClick("#6", () => TogglePage(MainPopupPages.Character, "The character window"));
        bar.OnClick("#7", () => services.MainPopup?.Toggle());
        bar.OnClick(SkillMenu, () =>
        {
            if (!services.OpenMenu(SkillMenu))
                TogglePage(MainPopupPages.Skill, "The skill window");
        });
        bar.OnClick("#105", () => TogglePage(MainPopupPages.Action, "The action window"));
        bar.OnClick("#111", () => ToggleQuests(services));
        bar.OnClick("#117", () => actions.PerformAction(ActionProtocol.Stall));
        bar.OnClick(PartyMenu, () =>
        {
            if (!services.OpenMenu(PartyMenu))
                services.Notice(services.InParty ? "Your party is shown on the left" : "Invite a player from the target window to make a party");
        });
        bar.OnClick(SystemMenu, () =>
        {
            if (!services.OpenMenu(SystemMenu))
                openSettings();
        });
        foreach (var (control, missing) in Menus)
            bar.OnClick(control, () => Open(services, control, missing));
        ShowServer(services.ServerConfig);
    }

    public static void ToggleQuests(WorldServices services)
    {
        if (!services.Press(KeyAction.Quests))
            TellMissing(services, "The quest window");
    }

    public static void OpenMall(WorldServices services) => Open(services, MallMenu, "The item mall");

    /// <summary>Shows only the menus that the server has.</summary>
    public void ShowServer(ServerClientConfig? server)
    {
        bar.SetStallNetworkRow(server?.EnableStallNetwork == true);
        bar.SetAcademyRows(server?.NoAcademyTab != true);
    }

    static void Open(WorldServices services, string menu, string missing)
    {
        if (!services.OpenMenu(menu))
            TellMissing(services, missing);
    }

    static void TellMissing(WorldServices services, string what) => services.Notice($"{what} is not in the app yet");

    void TogglePage(char page, string name)
    {
        if (services.MainPopup is { } popup && popup.HasPage(page))
            popup.TogglePage(page);
        else
            TellMissing(services, name);
    }
}

/// <summary>
/// The menu behind the button at the screen's top. Its rows stand in the file of a bar, of which nothing else shows. When some
/// come or go, those below them close up.
/// </summary>
public sealed class ZyrUnderBar
{
    const string LayoutFile = @"res_ui\nifundermenubar.2dt";

    /// <summary>The button that opens and closes the menu.</summary>
    public const string MenuButton = "#4";

    const int MenuId = 59;
    public const string MenuFrameId = "#59";

    const string Mall = "#9", Party = "#83", PartyMatching = "#93", Academy = "#99", AcademyMatching = "#102", Stall = "#117", StallNetwork = "#120", Crafting = "#115";
    const string RowIcon = "#100", RowCaption = "#200";
    const int RowHeight = 25; // desktop pixels
    const int LongestKeyName = 3;

    readonly PcWindow window;
    readonly MenuList menu;
    readonly Func<string, string?> texts;
    readonly Dictionary<string, Action> clicks = [];
    bool isPhoneMenu;
    float academyHeight;

    ZyrUnderBar(UiRect parent, List<Ui2dtControl> records, List<Ui2dtControl> rows, Func<string, string?> texts, float scale)
    {
        this.texts = texts;
        window = PcLayoutBuilder.BuildNif(parent, rows, texts, scale);
        menu = MakeMenu(records);
        clicks[MenuButton] = menu.Toggle;
    }

    public bool StallNetworkRow { get; private set; }
    public bool AcademyRows => academyHeight == 0;

    /// <summary>Null when the game has no such menu.</summary>
    public static ZyrUnderBar? Build(UiRect parent, Func<string, string?> text, float scale)
    {
        if (ClientFiles.ReadMedia(LayoutFile) is not { } file)
            return null;
        try
        {
            var records = Ui2dt.Parse(file);
            return RowsOf(records) is { Count: > 0 } rows ? new(parent, records, rows, text, scale) : null;
        }
        catch (FormatException failure)
        {
            Log.Warning($"[ZyrMobile] under-bar: {failure.Message}");
            return null;
        }
    }

    /// <param name="control">A "#" and the number of a button in the layout, which need not be a row of the menu.</param>
    public void OnClick(string control, Action action)
    {
        clicks[control] = clicks.GetValueOrDefault(control) + (() => HudKit.Guard(action));
        if (Row(control)?.Owner.Get<Button>() is { } button)
            button.Clicked += () =>
            {
                menu.Close();
                HudKit.Guard(action);
            };
    }

    /// <summary>Does what a click on that button does.</summary>
    public void Click(string control)
    {
        if (Row(control) != null)
            menu.Close();
        clicks.GetValueOrDefault(control)?.Invoke();
    }

    /// <summary>A caption without the key of the keyboard that stands behind it in brackets.</summary>
    public static string WithoutShortcut(string? label)
    {
        label ??= "";
        var open = label.LastIndexOf('(');
        var close = open < 1 ? -1 : label.IndexOf(')', open);
        if (close < 0)
            return label;
        var key = label.AsSpan(open + 1, close - open - 1).Trim();
        foreach (var letter in key)
            if (!char.IsLetterOrDigit(letter))
                return label;
        return key.Length is > 0 and <= LongestKeyName ? label[..open].TrimEnd() : label;
    }

    public void SetStallNetworkRow(bool on)
    {
        if (on == StallNetworkRow || Row(StallNetwork) is not { } network || Row(Stall) is not { } stall)
            return;
        StallNetworkRow = on;
        var step = RowHeight * window.Scale;
        var top = TopOf(stall) + step;
        // The stall's own row may reach a little below that.
        Stretch(top, on ? step : -step, network, stall);
        Put(network, on ? top : TopOf(stall));
        network.Owner.ActiveSelf = on;
        if (on && CaptionOf(network) is { } caption)
            caption.Text = texts("UIIT_STT_WARENETWORK_TITLE") is { Length: > 0 } title ? title : "Stall network";
    }

    public void SetAcademyRows(bool shown)
    {
        if (shown == AcademyRows || Row(Academy) is not { } academy || Row(AcademyMatching) is not { } matching)
            return;
        // Both rows are as high as they lie apart.
        var height = shown ? academyHeight : 2 * (TopOf(matching) - TopOf(academy));
        if (!(height > 0) || !float.IsFinite(height))
            return;
        Stretch(TopOf(academy), shown ? height : -height, academy, matching);
        academy.Owner.ActiveSelf = matching.Owner.ActiveSelf = shown;
        academyHeight = shown ? 0 : height;
    }

    /// <summary>Puts the menu's upper right corner at a distance from that of another parent, and closes it.</summary>
    public void MoveMenu(UiRect parent, float x, float y)
    {
        if (menu.Gone)
            return;
        menu.Close();
        if (menu.Owner.Parent != parent.Owner)
            menu.Owner.Attach(parent.Owner);
        var list = (UiRect)menu.Transform;
        list.Hang(Vector2.One, new(x, y), list.SizeDelta);
    }

    /// <summary>Replaces the party's row by the item mall's and leaves out crafting, which nothing opens.</summary>
    public void UsePhoneMenu()
    {
        if (isPhoneMenu || Row(Party) is not { } party || Row(PartyMatching) is not { } matching || TopOf(matching) - TopOf(party) is not (> 0 and var pitch))
            return;
        isPhoneMenu = true;
        MakeMallRow(party);
        party.Owner.ActiveSelf = false;
        if (Row(Crafting) is { Owner.ActiveSelf: true } row)
        {
            row.Owner.ActiveSelf = false;
            Stretch(TopOf(row), -pitch, row);
        }
    }

    /// <summary>The menu's frame and all that lies in it.</summary>
    static List<Ui2dtControl> RowsOf(List<Ui2dtControl> records)
    {
        List<Ui2dtControl> rows = [];
        HashSet<int> ids = [];
        foreach (var record in records)
            if (rows.Count == 0 ? record.Id == MenuId : ids.Contains(record.ParentId))
            {
                rows.Add(record);
                ids.Add(record.Id);
            }
        return rows;
    }

    MenuList MakeMenu(List<Ui2dtControl> records)
    {
        var (list, captions) = (window.Root, new List<PcText>());
        list.Owner.Name = MenuFrameId;
        list.Owner.CollectBelow(captions, inactiveToo: true);
        foreach (var caption in captions)
            caption.Text = WithoutShortcut(caption.Text);
        list.Owner.ActiveSelf = false;
        Row(StallNetwork)?.Owner.ActiveSelf = false;
        var made = list.Owner.Add<MenuList>(made => (made.Records, made.Scale) = (records, window.Scale));
        ZyrEnterKey.On(list.Owner)!.Back = made.Close;
        return made;
    }

    void MakeMallRow(UiRect party)
    {
        var row = (UiRect)party.Owner.Copy(party.Owner.Parent).Transform;
        row.Owner.Name = "ItemMall";
        row.Owner.Index = party.Owner.Index + 1;
        if (PartOf(row, RowIcon)?.Get<Picture>() is { } icon)
            (icon.Texture, icon.Part) = (ZyrUiTextures.Get(@"interface\underbar\ub_new_icon_mall.ddj"), Area.One);
        if (CaptionOf(row) is { } caption)
            caption.Text = WithoutShortcut(texts("UIIT_STT_MIRELMALL")) is { Length: > 0 } title ? title : "Item Mall";
        row.Owner.Get<Button>()?.Clicked += () =>
        {
            menu.Close();
            Click(Mall);
        };
    }

    UiRect? Row(string id) => window.Find($"{MenuFrameId}/{id}");

    static PcText? CaptionOf(UiRect row) => PartOf(row, RowCaption)?.GetBelow<PcText>(inactiveToo: true);

    // Parts are named after the row too where several rows have such a number, and after their kind.
    static SceneObject? PartOf(UiRect row, string id)
    {
        foreach (var child in row.Owner.Children)
            if (child.Name.Split(' ')[0] is var name && (name == id || name.EndsWith("/" + id, StringComparison.Ordinal)))
                return child;
        return null;
    }

    static float TopOf(UiRect row) => -row.AnchoredPosition.Y;
    static void Put(UiRect row, float top) => row.AnchoredPosition = row.AnchoredPosition with { Y = -top };

    /// <summary>Makes room at a height of the menu, or takes it away: what lies below moves, frames around it grow or shrink.</summary>
    void Stretch(float top, float by, params ReadOnlySpan<UiRect> except)
    {
        const float tolerance = 0.5f;
        var list = (UiRect)menu.Transform;
        foreach (var child in list.Owner.Children)
        {
            if (child.Transform is not UiRect rect || !child.Name.StartsWith('#') || except.Contains(rect))
                continue;
            if (TopOf(rect) >= top - tolerance)
                Put(rect, TopOf(rect) + by);
            else if (TopOf(rect) + rect.SizeDelta.Y > top + tolerance)
                rect.SizeDelta += new Vector2(0, by);
        }
        list.SizeDelta += new Vector2(0, by);
    }

    /// <summary>Everything that the menu shows; others follow when it opens.</summary>
    public sealed class MenuList : Component
    {
        /// <summary>The column that stands beside the menu on some servers.</summary>
        public const string SideColumnName = "BrenxMenu";

        public event Action? Opened;
        public event Action? Closed;

        /// <summary>All controls of the file that the menu was built from.</summary>
        public IReadOnlyList<Ui2dtControl>? Records { get; set; }
        public float Scale { get; set; } = 1;
        public bool IsOpen => Owner.IsActive;

        public void Toggle()
        {
            Owner.ActiveSelf = !Owner.ActiveSelf;
            Owner.Index = int.MaxValue;
        }

        public void Close() => Owner.ActiveSelf = false;

        protected override void Enabled() => Handlers.Tell(Opened, "after the menu opened");
        protected override void Disabled() => Handlers.Tell(Closed, "after the menu closed");
        protected override void Destroyed() => (Opened, Closed) = (null, null);
    }
}
