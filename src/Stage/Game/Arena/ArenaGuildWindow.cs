using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Chooses who fights for the guild in the arena: its members stand left, those who go stand right.</summary>
sealed class ArenaGuildWindow(WindowContext context) : GameWindow(context)
{
    const string File = "arena_guilduser_select.2dt";

    // Bar, level and name come again in each row.
    const int FirstLeft = 100, FirstRight = 200, RowBar = 10, RowLevel = 11, RowName = 12;
    const int LeftScroll = 6, RightScroll = 7, RightArrow = 10, LeftArrow = 11, ConfirmButton = 12, CancelButton = 13, LeftCount = 20, RightCount = 21;

    readonly ArenaGuildPick pick = new();
    Action<IReadOnlyList<uint>>? chosen;

    /// <param name="done">Gets those who go.</param>
    public void Show(IEnumerable<ArenaGuildMember> members, Action<IReadOnlyList<uint>> done)
    {
        chosen = done;
        pick.Load(members);
        Open();
    }

    /// <summary>It stays where the player puts it.</summary>
    protected override WindowFit? Centred => null;

    protected override PcWindow Build() => CommunityUi.Build(Context, File, null, "Formation for participant");

    protected override void Built(PcWindow window)
    {
        window.Root.Owner.Name = "Formation for participant";
        PcWindowPlace.Centre(window.Root);
        Connect(RightArrow, () => pick.MoveRight());
        Connect(LeftArrow, () => pick.MoveLeft());
        Connect(ConfirmButton, () =>
        {
            Close();
            chosen?.Invoke([.. pick.ChosenIds]);
        });
        Connect(CancelButton, Close);
        Follow(LeftScroll, top => pick.LeftScroll = top);
        Follow(RightScroll, top => pick.RightScroll = top);
        for (var i = 0; i < ArenaGuildPick.Rows; i++)
        {
            var row = i;
            Choose(FirstLeft + i, () => pick.Pick(right: false, row));
            Choose(FirstRight + i, () => pick.Pick(right: true, row));
        }

        void Connect(int button, Action act) => ButtonIn(window.Root.Owner, $"#{button}")?.Clicked += () => Do(act);

        // Cells of the rows have the same numbers, but are no buttons.
        static Button? ButtonIn(SceneObject above, string number)
        {
            foreach (var child in above.Children)
            {
                var own = child.Name.Split(' ')[0].Split('/')[^1] == number ? child.Get<Button>() : null;
                if ((own ?? ButtonIn(child, number)) is { } found)
                    return found;
            }
            return null;
        }

        void Follow(int bar, Action<int> scroll) => window.ScrollById(bar)?.ValueChanged += top => Do(() => scroll(top));

        void Choose(int row, Action act)
        {
            if (window.ById.GetValueOrDefault(row) is { } place)
                PageKit.Tap(place, () => Do(act));
        }

        void Do(Action act)
        {
            act();
            Changed();
        }
    }

    protected override void Redraw(PcWindow window)
    {
        Fit(LeftScroll, pick.Left.Count, pick.LeftScroll);
        Fit(RightScroll, pick.Right.Count, pick.RightScroll);
        for (var i = 0; i < ArenaGuildPick.Rows; i++)
        {
            Fill(FirstLeft + i, pick.Shown(right: false, i), i == pick.LeftPick);
            Fill(FirstRight + i, pick.Shown(right: true, i), i == pick.RightPick);
        }
        Count(LeftCount, "UIIT_STT_ARENA_CONSTITUTION_WINDOW_GUILDSMAN", "Guild member (%d/%d)", pick.Left.Count, pick.Left.Count + pick.Right.Count);
        Count(RightCount, "UIIT_STT_ARENA_CONSTITUTION_WINDOW_ARENA_ENTRY", "Arena participant (%d/%d)", pick.Right.Count, ArenaGuildPick.MostChosen);

        void Fit(int bar, int count, int top)
        {
            var scroll = window.ScrollById(bar);
            scroll?.SetRange(0, ArenaGuildPick.MaxScroll(count), 1, keepValue: true);
            scroll?.SetValueWithoutNotify(top);
        }

        void Fill(int row, ArenaGuildMember? member, bool isPicked)
        {
            var place = window.ById.GetValueOrDefault(row);
            CommunityUi.Bar(CommunityUi.Child(place, RowBar), isPicked ? CommunityUi.BarSelected : CommunityUi.BarNormal, Context.Scale);
            PageKit.Set(CommunityUi.Label(CommunityUi.Child(place, RowLevel), Alignment.MiddleCenter), member?.Level.ToString(CultureInfo.InvariantCulture));
            PageKit.Set(CommunityUi.Label(CommunityUi.Child(place, RowName), Alignment.MiddleLeft), member?.Name);
        }

        void Count(int line, string key, string fallback, int some, int all) =>
            PageKit.Set(window.ById.GetValueOrDefault(line)?.Owner.GetBelow<PcText>(inactiveToo: true), GameTextFormat.Fill(Context.Say(key, fallback), [some, all]));
    }
}
