using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>How the bot finds a party.</summary>
sealed class MacroAutoPartyTab : MacroPage
{
    // The page has no description, and begins where others have theirs. All places here count from the window's top.
    public const int Top = 75;
    const int RowWidth = 174, RowHeight = 24, RowPitch = 23;
    const string Plus = @"interface\ifcommon\com_plus_button.ddj", Minus = @"interface\ifcommon\com_minus_button.ddj";

    static readonly MacroListPlace listPlace = new(28, 155, RowWidth, RowPitch, MacroAutoParty.MinRows, 203, 170, 117);

    readonly IMacroAutoPartySource source;
    readonly List<(PcCheck Check, Func<MacroAutoPartySettings, bool> State)> options = [];
    readonly PcEdit title, minLevel, maxLevel, typedName;
    readonly MacroScrollList names;
    readonly List<Row> rows = [];
    readonly PcCombo nearby, leader;
    int selected = -1;

    public MacroAutoPartyTab(MacroUi ui, IMacroAutoPartySource source) : base(ui)
    {
        this.source = source;
        var color = MacroUi.LabelColor;
        Box(MacroAutoParty.MatchingBox, 75, 122);
        ui.Label(MacroAutoParty.ObjectiveLabel, 31, 107 - Top - 1, 90, color: color);
        foreach (var (objective, x, labelX) in ((int, int, int)[])[(MacroAutoParty.ObjectiveHunting, 125, 147), (MacroAutoParty.ObjectiveQuest, 199, 221),
            (MacroAutoParty.ObjectiveTrade, 265, 287), (MacroAutoParty.ObjectiveThief, 363, 387)])
            Option($"Objective {objective}", MacroAutoParty.Objectives[objective], x, 107, 72, each => each.Objective == objective, (each, _) =>
            {
                each.Objective = objective;
                FollowObjective();
            }, labelX: labelX);
        ui.Label(MacroAutoParty.TitleLabel, 31, 135 - Top - 1, 90, color: color);
        title = Field("Title", 125, 135, 338, MacroAutoParty.TitleLimit, 5);
        title.Changed += typed => Settings.Title = typed;
        ui.Context.KeepSendable(title);
        ui.Label(MacroAutoParty.LevelLabel, 31, 163 - Top - 1, 90, color: color);
        minLevel = LevelField("Min level", 125, level => Settings.MinLevel = level);
        maxLevel = LevelField("Max level", 209, level => Settings.MaxLevel = level);
        Option("Automatic reform", MacroAutoParty.AutoReformText, 529, 171, 120, static each => each.AutoReform, static (each, on) => each.AutoReform = on);

        Box(MacroAutoParty.SettingsBox, 203, 256);
        BlackBox("List box", 27, 229, 192, 166);
        names = ui.List("Names", listPlace);
        nearby = ui.Combo("Nearby", 27, 397 - Top, 150, 22);
        ui.Button("Add nearby", Plus, 179, 399 - Top, 20, 20, () => Add(nearby.SelectedText));
        ui.Button("Remove", Minus, 201, 399 - Top, 20, 20, Remove);
        typedName = Field("Name", 27, 421, 172, MacroAutoParty.NameLimit, 4);
        ui.Button("Add typed", Plus, 201, 421 - Top, 20, 20, AddTyped);
        typedName.Submitted += typed =>
        {
            AddTyped();
            // An empty Enter gives him his keys back.
            if (typed.Length > 0)
                typedName.TypeOn();
        };
        leader = ui.Combo("Leader", 227, 253 - Top, 174, 22, index =>
        {
            Settings.Leader = (uint)index < (uint)Settings.Names.Count ? Settings.Names[index] : "";
            Changed();
        });

        Option("Leave", MacroAutoParty.LeaveText, 227, 231, 170, static each => each.LeaveIfLeaderNot, static (each, on) => each.LeaveIfLeaderNot = on);
        Option("Invite list", MacroAutoParty.InviteListText, 227, 283, 170, static each => each.InviteList, static (each, on) => each.InviteList = on, up: 2);
        Option("Invite anyone", MacroAutoParty.InviteAnyoneText, 227, 311, 170, static each => each.InviteAnyone, static (each, on) => each.InviteAnyone = on, up: 2);
        Option("Force settings", MacroAutoParty.ForceText, 227, 339, 170, static each => each.ForceSettings, static (each, on) => each.ForceSettings = on, up: 2);
        Option("Accept invite", MacroAutoParty.AcceptText, 427, 231, 220, static each => each.AcceptInvite, static (each, on) => each.AcceptInvite = on);
        Option("Accept invite from list", MacroAutoParty.AcceptListText, 427, 259, 220, static each => each.AcceptInviteList, static (each, on) => each.AcceptInviteList = on);
        Option("Accept form", MacroAutoParty.AcceptFormText, 427, 287, 220, static each => each.AcceptForm, static (each, on) => each.AcceptForm = on);
        Option("Accept form from list", MacroAutoParty.AcceptFormListText, 427, 315, 220, static each => each.AcceptFormList, static (each, on) => each.AcceptFormList = on);

        ui.Frame("Settings frame", 371, 355 - Top, 302, 96, MacroUi.Well);
        Option(MacroAutoParty.ExpShareText, MacroAutoParty.ExpShareText, 383, 367, 125, static each => each.ExpShare, static (each, _) => each.ExpShare = true);
        Option(MacroAutoParty.ExpFreeText, MacroAutoParty.ExpFreeText, 383, 391, 125, static each => !each.ExpShare, static (each, _) => each.ExpShare = false);
        Option(MacroAutoParty.ItemShareText, MacroAutoParty.ItemShareText, 534, 367, 110, static each => each.ItemShare, static (each, _) => each.ItemShare = true);
        Option(MacroAutoParty.ItemFreeText, MacroAutoParty.ItemFreeText, 534, 391, 110, static each => !each.ItemShare, static (each, _) => each.ItemShare = false);
        Option("Can invite", MacroAutoParty.AnyoneText, 383, 419, 260, static each => each.AnyoneCanInvite, static (each, on) => each.AnyoneCanInvite = on, box: true);
        source.Reloaded += Reload;
    }

    public override string Label => MacroAutoParty.TabLabel;
    public override string Heading => "";

    MacroAutoPartySettings Settings => source.Settings;
    int HighestLevel => MacroAutoParty.MaxLevel(source.ServerMaxLevel);

    public override void Redraw()
    {
        var settings = Settings;
        foreach (var (check, state) in options)
            check.SetWithoutNotify(state(settings));
        // What the player is typing stays his.
        Write(title, settings.Title);
        Write(minLevel, LevelText(settings.MinLevel));
        Write(maxLevel, LevelText(settings.MaxLevel));
        if (selected >= settings.Names.Count)
            selected = -1;
        for (var i = 0; i < Math.Max(MacroAutoParty.MinRows, settings.Names.Count); i++)
        {
            if (i == rows.Count)
                rows.Add(MakeRow(i));
            rows[i].Name.Text = i < settings.Names.Count ? settings.Names[i] : "";
            PcLayoutBuilder.Bar3(rows[i].Root, i == selected ? PartyUi.RowBarSelected : PartyUi.RowBar, Ui.Scale);
        }
        names.Set(rows.Take(Math.Max(MacroAutoParty.MinRows, settings.Names.Count)).Select(static row => row.Root));
        // Whoever looks through the open list stays where he is.
        if (!leader.IsOpen)
        {
            leader.SetItems(settings.Names);
            leader.SetSelectedWithoutNotify(MacroAutoParty.FindName(settings.Names, settings.Leader));
        }

        static void Write(PcEdit edit, string text)
        {
            if (!edit.Field.IsTyping && edit.Text != text)
                edit.Text = text;
        }
        static string LevelText(int level) => level < 1 ? "" : level.ToString(CultureInfo.InvariantCulture);
    }

    public override void Opened() => FindNearby();

    public override void Tick()
    {
        if (MacroAutoParty.TitleTakesDefault(title.Field.IsTyping, title.Field.Text))
            FollowObjective();
    }

    public override void Dispose() => source.Reloaded -= Reload;

    void Reload()
    {
        selected = -1;
        Redo();
    }

    /// <summary>A title that nobody typed is that of the objective.</summary>
    void FollowObjective()
    {
        var followed = PartyMatchRules.FollowDefaultTitle(Settings.Title, source.DefaultTitles, Settings.Objective);
        if (followed == Settings.Title)
            return;
        Settings.Title = followed;
        Redo();
    }

    /// <summary>Offers whoever is in sight and not listed yet.</summary>
    void FindNearby()
    {
        nearby.SetItems(source.PlayersInView().Where(name => name.Length > 0 && !Settings.HasName(name)).Distinct(StringComparer.OrdinalIgnoreCase));
        nearby.SetSelectedWithoutNotify(-1);
    }

    void AddTyped()
    {
        Add(typedName.Text.Trim(' '));
        typedName.Text = "";
    }

    void Add(string? name)
    {
        var result = Settings.AddName(name);
        if (result == MacroAutoPartySettings.AddResult.Full)
            source.Line(MacroAutoParty.ListFullLine);
        if (result == MacroAutoPartySettings.AddResult.Added)
            NamesChanged();
    }

    void Remove()
    {
        if (!Settings.RemoveName(selected))
            return;
        selected = -1;
        NamesChanged();
    }

    void NamesChanged()
    {
        FindNearby();
        Changed();
    }

    Row MakeRow(int i)
    {
        var ui = Ui.In(names.Area).Part($"Row {i}", 0, 0, RowWidth, RowHeight);
        PageKit.Tap(ui.Root, () =>
        {
            selected = i < Settings.Names.Count ? i : -1;
            Redo();
        });
        return new(ui.Root, ui.Label("", 6, 0, 164, RowHeight));
    }

    /// <param name="up">How much higher than its box the text stands.</param>
    void Option(string name, string text, int x, int y, int width, Func<MacroAutoPartySettings, bool> state, Action<MacroAutoPartySettings, bool> set,
        bool box = false, int? labelX = null, int up = 0)
    {
        var check = box ? Ui.Check(name, x, y - Top, Choose) : Ui.Radio(name, x, y - Top, Choose);
        Ui.Label(text, labelX ?? x + 22, y - up - Top - 1, width);
        options.Add((check, state));

        void Choose(bool on)
        {
            set(Settings, on);
            Changed();
        }
    }

    PcEdit LevelField(string name, int x, Action<int> set)
    {
        var edit = Field(name, x, 163, 68, MacroAutoParty.LevelLimit, 2, numeric: true);
        edit.Label.Alignment = Alignment.MiddleCenter;
        edit.Changed += typed =>
        {
            var fits = MacroAutoParty.ClampLevelText(typed, HighestLevel);
            if (fits != typed)
                edit.Text = fits;
            set(MacroAutoParty.ReadNumber(fits));
        };
        ZyrNumPad.Attach(edit, null, Ui.Context.Text, Ui.Scale, NumPadKind.Quantity, 1, () => HighestLevel, maxKey: true);
        return edit;
    }

    PcEdit Field(string name, int x, int y, int width, int limit, int inset, bool numeric = false)
    {
        BlackBox(name + " box", x, y, width, 22);
        return PcLayoutBuilder.AddEdit(Ui.Root, name, x + inset, y + 3 - Top, width - 2 * inset, 15, Ui.Scale, limit, numeric);
    }

    void BlackBox(string name, int x, int y, int width, int height)
    {
        Ui.Tile(name + " fill", x, y - Top, width - 1, height - 1, @"interface\ifcommon\bg_tile\com_bg_tile_e.ddj");
        Ui.Frame(name, x, y - Top, width, height, MacroUi.Square);
    }

    void Box(string heading, int y, int height)
    {
        Ui.Frame("Box " + heading, 19, y - Top, 663, height, MacroUi.Box);
        Ui.Label(heading, 26, y - Top, 651, 20, MacroUi.HeadingColor, Alignment.MiddleCenter);
    }

    sealed record Row(UiRect Root, PcText Name);
}
