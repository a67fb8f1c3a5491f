/*
 * Builds one canvas with eight titled groups, each showing a family of controls, and reports what
 * the user does in a single line of text at the bottom. Build first makes the sprites and that
 * line, because the helpers for buttons, toggles and fields read the sprites from fields and their
 * handlers write through Say. Step then keeps one group fading and, in a run that takes pictures,
 * lets Use send scripted input at set frames. That script finds its targets by object name, so
 * renaming a control can break it.
 */
using static ZyrMobile.Practice.Play.Scenes.InterfaceArt;

namespace ZyrMobile.Practice.Play.Scenes;

public sealed class WidgetsScene : PlayScene
{
    // What a run with pictures does between its two: open the list, turn the wheel, type, and rest on a button.
    const int Used = 100;

    EngineHost host = null!;
    UiRect canvas = null!;
    /// <summary>
    /// True when the options ask for shots; without it Step sends no input and leaves the controls
    /// to the user.
    /// </summary>
    bool isPlayed;
    StateSprites sprites;
    Sprite box = null!, well = null!, knob = null!;
    Label said = null!;
    GroupAlpha fading = null!;

    public override string Name => "widgets";
    public override string Shows => "every control of the interface in every state, for mouse, touch and keyboard";

    /// <summary>
    /// Frame 30 comes before the first scripted input at 35, and 100 leaves 40 frames after the
    /// last one at 60.
    /// </summary>
    public override IReadOnlyList<int> Pictures => [30, Used];

    public override void Build(EngineHost host, PlayOptions options)
    {
        (this.host, isPlayed) = (host, options.Shots != null);
        box = Box("box", Rgb(0x4a3b22), Rgb(0x2e2414), Line);
        well = Box("well", Rgb(0x0d0f15), Rgb(0x11141c), Rgb(0x4a4f5e));
        knob = Box("knob", Gold, Line, Rgb(0x3a2c10));
        // There is no sprite for the normal state here: a button's picture already carries box for
        // that.
        sprites = new(
            Box("focus", Rgb(0x64502e), Rgb(0x40321c), Gold), Box("press", Rgb(0x1e170c), Rgb(0x2a2012), Gold),
            Box("selected", Rgb(0x5a4728), Rgb(0x382b18), Gold), Box("off", Rgb(0x30323a), Rgb(0x26282e), Rgb(0x50535c)));

        canvas = Canvas(Ground);
        canvas.Owner.Add<TabRound>();
        said = Text(At(canvas, "Said", 20, 690, 900, 24), "Tap something.", 14, Dim);
        Buttons(Group(canvas, "Buttons", 20, 14, 610, 120));
        Toggles(Group(canvas, "Toggles", 20, 144, 300, 120));
        Fields(Group(canvas, "Input fields", 20, 274, 610, 236));
        Images(Group(canvas, "Pictures", 20, 520, 610, 160));
        Lists(Group(canvas, "Scrolling", 650, 14, 610, 250));
        Masks(Group(canvas, "Masks and groups", 650, 274, 610, 160));
        DropList(Group(canvas, "Above everything", 330, 144, 300, 120));
        Hud(Group(canvas, "Layout", 650, 444, 610, 236));
    }

    public override void Step(int frame)
    {
        // The sine runs from -1 to 1, so the opacity swings between 0.1 and 1 and never quite
        // reaches nothing. One swing takes π seconds of clock time.
        if (fading != null)
            fading.Alpha = 0.55f + 0.45f * MathF.Sin((float)Clock.Time * 2);
        if (isPlayed)
            Use(frame);
    }

    void Use(int frame)
    {
        var script = host.Window.Script;
        switch (frame)
        {
            case 35 or 36:
                // Pressed on frame 35 and let go on 36, so that the two halves of the click fall
                // on different frames.
                script.MouseButton(Middle("Open the list"), down: frame == 35);
                break;
            case 40:
                script.Wheel(Middle("List"), -3);
                break;
            case 45 or 46:
                script.MouseButton(Middle("Long field"), down: frame == 45);
                break;
            case 50:
                script.Press(Key.End);
                script.Type(" and more 中文");
                // Goes out here and again at 55, one press for each of the last two characters
                // typed.
                script.Press(Key.Left, KeyModifiers.Shift);
                break;
            case 55:
                script.Press(Key.Left, KeyModifiers.Shift);
                break;
            case 60:
                script.MoveMouse(Middle("Try me"));
                break;
        }
    }

    /// <summary>
    /// The name must belong to something under the canvas, or the lookup fails on null. Button and
    /// At name the object after the text they are given, while Field adds " field" for the box.
    /// </summary>
    Vector2 Middle(string name) => ((UiRect)canvas.Owner.Find(name)!.Transform).ScreenArea.Center;

    void Say(string what) => said.Text = what;

    static UiRect Group(UiRect canvas, string title, float x, float y, float width, float height)
    {
        var group = At(canvas, title, x, y, width, height);
        // The panel lets touches through, so only the controls on it react.
        group.Owner.Add<Picture>(picture => (picture.Color, picture.TakesTouches) = (Panel, false));
        Text(At(group, "Title", 10, 4, width, 18), title, 12, Gold);
        return group;
    }

    void Buttons(UiRect group)
    {
        foreach (var state in Enum.GetValues<ControlState>())
        {
            // The state's number picks the column: 2 stands at 10 + 2 * 119 = 248.
            var x = 10 + (int)state * 119;
            Fixed(Button<FixedButton>(group, $"{state}", x, 26, 112), state);
            var tinted = Button<FixedButton>(group, $"{state}", x, 58, 112);
            // Set before Fixed, which draws the state at once and so needs the transition already
            // chosen.
            tinted.Transition = Transition.Tint;
            Fixed(tinted, state);
        }
        // The handler keeps this variable alive after the method returns, so the count goes on
        // from click to click.
        var clicks = 0;
        Button<Button>(group, "Try me", 10, 90, 112).Clicked += () => Say($"Clicked {++clicks} times");
        var locked = Button<Button>(group, "Locked", 129, 90, 112);
        locked.Interactable = false;
        Text(At(group, "Note", 252, 90, 340, 24), "above: pictures for each state, below: tints", 12, Dim);

        static void Fixed(FixedButton button, ControlState state)
        {
            button.Shown = state;
            button.Interactable = state != ControlState.Disabled;
        }
    }

    T Button<T>(UiRect parent, string text, float x, float y, float width) where T : Button, new()
    {
        var rect = At(parent, text, x, y, width, 26);
        var picture = rect.Owner.Add<SpritePicture>(picture => (picture.Sprite, picture.Sliced) = (box, true));
        var label = UiRect.New("Label", rect);
        label.Fill();
        Text(label, text, 13, Pale, Alignment.MiddleCenter).Owner.Add<Shadow>(shadow => shadow.Color = new(0, 0, 0, 0.9f));
        // The control goes on the same object as its picture and swaps that picture's sprites;
        // callers that want tints change Transition afterwards.
        return rect.Owner.Add<T>(button => (button.Target, button.Transition, button.StateSprites) = (picture, Transition.SpriteSwap, sprites));
    }

    void Toggles(UiRect group)
    {
        Toggle(group, "Off", 10, 28, false);
        Toggle(group, "On", 10, 56, true);
        Toggle(group, "Locked", 10, 84, true).Interactable = false;
        // Only the three toggles below join it. The middle one starts on, so the group begins with
        // exactly one choice.
        var one = group.Owner.Add<ToggleGroup>();
        for (var i = 0; i < 3; i++)
            Toggle(group, $"One of three: {i + 1}", 130, 28 + i * 28, i == 1).Group = one;
    }

    Toggle Toggle(UiRect parent, string text, float x, float y, bool on)
    {
        var rect = At(parent, text, x, y, 20, 20);
        var picture = rect.Owner.Add<SpritePicture>(picture => (picture.Sprite, picture.Sliced) = (well, true));
        var mark = UiRect.New("Mark", rect);
        mark.Fill(new(4));
        // The mark is inset by 4 on each side, 12 by 12 in a well of 20, and takes no touches, so
        // they reach the well beneath. Two pixels per unit halve the knob's borders to suit that
        // size.
        var shown = mark.Owner.Add<SpritePicture>(m => (m.Sprite, m.Sliced, m.TakesTouches, m.PixelsPerUnit) = (knob, true, false, 2));
        Text(At(rect, "Label", 28, 0, 150, 20), text, 13, Pale);
        var toggle = rect.Owner.Add<Toggle>(t => (t.Target, t.Mark) = (picture, shown));
        toggle.SetSilently(on);
        // Added after the starting value is set, so building the page leaves the line at "Tap
        // something.".
        toggle.Changed += now => Say($"{text}: {(now ? "on" : "off")}");
        return toggle;
    }

    void Fields(UiRect group)
    {
        Field(group, "Empty", 10, 28, 190, "type here …");
        Field(group, "Name", 210, 28, 190, "").SetSilently("Đường");
        var digits = Field(group, "Digits, at most 6", 410, 28, 190, "");
        digits.SetSilently("123");
        digits.Limit = 6;
        // Only the ASCII digits 0 to 9 come back unchanged; digits of other scripts, such as Thai
        // ones, give '\0' like any letter.
        digits.Check = static (_, _, c) => char.IsAsciiDigit(c) ? c : '\0';
        var password = Field(group, "Password", 10, 80, 190, "");
        password.IsPassword = true;
        password.SetSilently("secret");
        Field(group, "Long", 210, 80, 190, "").SetSilently("A text that is much longer than its field, of which a part shows");
        var locked = Field(group, "Locked", 410, 80, 190, "");
        locked.SetSilently("can't be changed");
        locked.Interactable = false;
        var lines = Field(group, "Several lines", 10, 132, 590, "", height: 70);
        lines.IsMultiLine = true;
        (lines.Label!.Wrap, lines.Label.Alignment) = (true, Alignment.UpperLeft);
        lines.SetSilently("Enter begins a new line here, and long lines wrap at the right edge of the field.\n中文，한국어, ไทย");
        // This field has the typing from the start, so the first picture shows it in use; the
        // script's click at frame 45 then goes to the long field.
        lines.StartTyping();
        lines.BlinkRate = 0;
    }

    InputField Field(UiRect parent, string title, float x, float y, float width, string hint, float height = 26)
    {
        Text(At(parent, title, x, y, width, 16), title, 11, Dim);
        // The title takes the 16 above and the box begins 18 below y: a field at 28 ends at 28 +
        // 18 + 26 = 72, clear of the next row at 80.
        var rect = At(parent, $"{title} field", x, y + 18, width, height);
        var picture = rect.Owner.Add<SpritePicture>(picture => (picture.Sprite, picture.Sliced) = (well, true));
        var text = UiRect.New("Text", rect);
        text.Fill(new(8, 3, 8, 3));
        var label = Text(text, "", 14, Pale);
        var placeholder = UiRect.New("Hint", rect);
        // The same insets as the text, so the hint stands just where typing will begin.
        placeholder.Fill(new(8, 3, 8, 3));
        var shown = Text(placeholder, hint, 14, Dim with { W = 0.5f });
        var field = rect.Owner.Add<InputField>(f => (f.Target, f.Label, f.Placeholder, f.CaretWidth) = (picture, label, shown, 2));
        field.Submitted += what => Say($"{title}: “{what}”");
        return field;
    }

    void Images(UiRect group)
    {
        var land = Landscape();
        // Each is x, y, width and height in shares of the texture. A width of -1 from x = 1 runs
        // backwards and mirrors, and 3 by 3 repeats the picture nine times. The names below go
        // with these by index, so both need the same length.
        Area[] parts = [Area.One, new(1, 0, -1, 1), new(0, 1, 1, -1), new(0.25f, 0.25f, 0.5f, 0.5f), new(0, 0, 3, 3), new(-0.5f, 0, 1, 1)];
        string[] names = ["whole", "mirrored", "upside down", "part", "repeated", "shifted"];
        for (var i = 0; i < parts.Length; i++)
        {
            At(group, names[i], 10 + i * 100, 28, 90, 60).Owner.Add<Picture>(picture => (picture.Texture, picture.Part) = (land, parts[i]));
            Text(At(group, "Label", 10 + i * 100, 90, 90, 14), names[i], 11, Dim, Alignment.MiddleCenter);
        }
        // More pixels to a unit make the borders thinner: 2/3 gives 1½ times the width and 2 gives
        // half. The last is only 10 wide, to show borders without room.
        foreach (var (x, width, multiplier) in ((float, float, float)[])[(10, 90, 1), (110, 90, 2f / 3), (210, 90, 2), (310, 10, 1)])
            At(group, "Sliced", x, 112, width, 36).Owner.Add<SpritePicture>(picture => (picture.Sprite, picture.Sliced, picture.PixelsPerUnit) = (box, true, multiplier));
        Text(At(group, "Note", 330, 112, 270, 36), "sliced: borders 1, 1½ and ½ times, squeezed", 12, Dim);
    }

    void Lists(UiRect group)
    {
        var list = At(group, "List", 10, 28, 290, 212);
        list.Owner.Add<Picture>().Color = Rgb(0x0d0f15);
        list.Owner.Add<ClipMask>();
        // Anchored along the list's top edge with its pivot there, so its width follows the list
        // and it grows downwards as FitContent sets the height from the rows.
        var content = UiRect.New("Content", list);
        (content.AnchorMin, content.AnchorMax, content.Pivot, content.SizeDelta, content.AnchoredPosition) = (new(0, 1), new(1, 1), new(0.5f, 1), default, default);
        content.Owner.Add<VerticalGroup>(g => (g.Padding, g.Spacing, g.StretchWidth) = (new(6), 4, true));
        content.Owner.Add<FitContent>().Height = true;
        var scroll = list.Owner.Add<ScrollView>(s => s.Content = content);
        scroll.Moved += () => Say($"Scrolled to {scroll.VerticalPosition:0.00}");
        for (var i = 1; i <= 20; i++)
        {
            var row = UiRect.New($"Row {i}", content);
            row.Owner.Add<Picture>().Color = Panel;
            // Lets the row's height follow its text, which matters for every third row, where the
            // text is longer and wraps.
            row.Owner.Add<VerticalGroup>(g => (g.Padding, g.StretchWidth) = (new(8, 4, 8, 4), true));
            Text(UiRect.New("Text", row), i % 3 == 0 ? $"Row {i} has more to say than the others and takes two lines." : $"Row {i}", 13, Pale).Wrap = true;
            var name = row.Owner.Name;
            row.Owner.Add<Button>(b => b.Target = row.Owner.Get<Picture>()).Clicked += () => Say(name);
        }

        var map = At(group, "Map", 310, 28, 290, 212);
        map.Owner.Add<Picture>().Color = Rgb(0x0d0f15);
        map.Owner.Add<ClipMask>();
        // 500 by 400 in a window of 290 by 212 leaves 210 to drag sideways and 188 up and down.
        // Repeated 5 by 4 times, the texture fills squares of 100.
        var land = At(map, "Land", 0, 0, 500, 400);
        land.Owner.Add<Picture>(picture => (picture.Texture, picture.Part) = (Landscape(), new(0, 0, 5, 4)));
        Text(At(land, "Label", 150, 100, 200, 30), "drag me everywhere", 16, Pale).Owner.Add<Outline>();
        map.Owner.Add<ScrollView>(s => (s.Content, s.Horizontal) = (land, true));
    }

    void Masks(UiRect group)
    {
        var land = Landscape();
        var frame = At(group, "Clip", 10, 32, 130, 110);
        frame.Owner.Add<ClipMask>();
        // As large as 130 by 130 and turned by 30°, it sticks out of the frame, so the cut along
        // the frame's straight edges can be seen.
        var turned = At(frame, "Turned", 20, 10, 130, 130);
        turned.LocalRotation = Space.Turn(0, 0, 30);
        turned.Owner.Add<Picture>().Texture = land;

        var disc = At(group, "Circle", 160, 32, 110, 110);
        disc.Owner.Add<CircleMask>();
        var inside = UiRect.New("Picture", disc);
        // A negative inset makes the picture 150 wide in a disc of 110, so the round edge comes
        // from the mask and not from the picture.
        inside.Fill(new(-20));
        inside.Owner.Add<Picture>().Texture = land;

        var faded = At(group, "Faded", 290, 32, 150, 110);
        fading = faded.Owner.Add<GroupAlpha>();
        Button<Button>(faded, "Fades with", 0, 0, 150);
        Button<Button>(faded, "its group", 0, 34, 150);
        var locked = At(group, "Locked group", 450, 32, 150, 110);
        Button<Button>(locked, "Locked by", 0, 0, 150);
        Button<Button>(locked, "its group", 0, 34, 150);
        // The two buttons keep their own Interactable; the lock comes from the group above them.
        locked.Owner.Add<GroupAlpha>().Interactable = false;
    }

    void DropList(UiRect group)
    {
        var button = Button<Button>(group, "Open the list", 10, 28, 160);
        var list = At(group, "Drop list", 10, 56, 160, 100);
        // The list ends at 156 in a group only 120 high and so hangs over the input fields below.
        list.Owner.Add<Canvas>(c => (c.OwnSorting, c.SortingOrder) = (true, 30000));
        list.Owner.Add<SpritePicture>(picture => (picture.Sprite, picture.Sliced) = (well, true));
        for (var i = 0; i < 3; i++)
        {
            var choice = $"Choice {i + 1}";
            Button<Button>(list, choice, 6, 6 + i * 30, 148).Clicked += () =>
            {
                Say(choice);
                list.Owner.ActiveSelf = false;
            };
        }
        list.Owner.ActiveSelf = false;
        // One click opens and the next closes; choosing an entry closes it as well.
        button.Clicked += () => list.Owner.ActiveSelf = !list.Owner.ActiveSelf;
        Text(At(group, "Note", 180, 28, 110, 26), "own sorting order", 12, Dim);
    }

    void Hud(UiRect group)
    {
        var grid = At(group, "Grid", 10, 28, 290, 198);
        // Six columns need 6 * 44 + 5 * 5 = 289 of the 290, and the 20 cells make four rows of 191
        // in all, the last with two cells.
        grid.Owner.Add<GridGroup>(g => (g.Cell, g.Spacing, g.Columns) = (new(44), new(5), 6));
        for (var i = 0; i < 20; i++)
        {
            var cell = UiRect.New($"Cell {i}", grid);
            cell.Owner.Add<SpritePicture>(picture => (picture.Sprite, picture.Sliced) = (well, true));
            var count = UiRect.New("Count", cell);
            count.Fill(new(2, 1, 3, 2));
            Text(count, $"{i * 7}", 12, Pale, Alignment.LowerRight).Owner.Add<Shadow>(s => s.Color = new(0, 0, 0, 1));
        }
        var row = At(group, "Row", 310, 28, 290, 40);
        row.Owner.Add<HorizontalGroup>(g => (g.Spacing, g.StretchWidth, g.StretchHeight) = (6, true, true));
        foreach (var text in (string[])["equal", "shares", "of a row"])
        {
            var part = UiRect.New(text, row);
            part.Owner.Add<SpritePicture>(picture => (picture.Sprite, picture.Sliced) = (box, true));
            // With no width of their own to ask for, the three parts share the row evenly,
            // whatever their texts: (290 - 2 * 6) / 3, about 92.7 each.
            part.Owner.Add<LayoutElement>().PreferredWidth = 0;
            var label = UiRect.New("Label", part);
            label.Fill();
            Text(label, text, 13, Pale, Alignment.MiddleCenter);
        }
    }

    sealed class FixedButton : Button
    {
        ControlState shown;

        public ControlState Shown
        {
            set
            {
                // Stored first, because the override below shows this field and ignores the state
                // it is given.
                shown = value;
                ShowState(value, atOnce: true);
            }
        }

        /// <summary>
        /// Whatever state the base class wants to show, after a touch or a change of Interactable,
        /// the chosen one is drawn instead, so the samples stay put.
        /// </summary>
        protected override void ShowState(ControlState state, bool atOnce) => base.ShowState(shown, atOnce: true);
    }

    sealed class TabRound : Component, IFieldGroup;
}
