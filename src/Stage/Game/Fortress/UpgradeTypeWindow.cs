using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Lets the player choose one of a few things, such as the way in which a tower is upgraded.</summary>
sealed class UpgradeTypeWindow(WindowContext context) : IDisposable
{
    Choice? choice;

    public bool IsOpen => choice is { IsOpen: true };

    /// <param name="chosen">Gets the place of the label; nothing happens when the player cancels.</param>
    public void Ask(string title, IReadOnlyList<string> labels, Action<int> chosen)
    {
        Close();
        if (labels.Count < Choice.InLayout)
            return;
        choice = new(context, title, labels, chosen);
        choice.Open();
    }

    /// <summary>Takes the question back.</summary>
    public void Close()
    {
        choice?.Dispose();
        choice = null;
    }

    public void Dispose() => Close();

    /// <summary>The layout has room for two; each further one makes it longer.</summary>
    sealed class Choice(WindowContext context, string title, IReadOnlyList<string> labels, Action<int> chosen)
        : FramedBox(context, "Upgrade type", 226, 190 + (labels.Count - InLayout) * Pitch)
    {
        public const int InLayout = 2;
        const int Pitch = 30, FirstAdded = 126;
        const string Prefix = "GDR_GUILD_POSITION_GRANT_", Label = "GDR_CHECK_CONFIRM_STA", Check = "GDR_CHECK_CONFIRM_BTN";

        readonly PcCheckGroup group = new();
        readonly PcCheck?[] checks = new PcCheck?[labels.Count];

        protected override bool Asks => true;
        protected override string LayoutFile => "ifcheckconfirmwnd.txt";
        protected override string Title => title;

        protected override void Built(PcWindow window)
        {
            var longer = (labels.Count - InLayout) * Pitch;
            Stretch("BG", 16, 40, 194, 136);
            Stretch("BLACKSQUARE", 23, 48, 180, 75);
            Stretch("TILE_1", 25, 50, 176, 71);
            foreach (var (name, pressed) in new (string, Action)[] { ("BTN_OK", Confirm), ("BTN_CANCEL", Close) })
                if (window.Button(Prefix + name) is { } button)
                {
                    ((UiRect)button.Transform).AnchoredPosition -= PcLayoutBuilder.Snap(new Vector2(0, longer * Context.Scale));
                    button.Clicked += pressed;
                }
            for (var i = 0; i < labels.Count; i++)
            {
                checks[i] = i < InLayout ? window.Check(Check + (i + 1)) : AddChoice(window.Root, i);
                checks[i]?.Group = group;
                if (i < InLayout)
                    window.SetText(Label + (i + 1), labels[i]);
            }
            checks[0]?.SetWithoutNotify(true);

            void Stretch(string part, float x, float y, float width, float height) =>
                PcLayoutBuilder.Move(window.Find(Prefix + part), x, y, width, height + longer, Context.Scale);
        }

        PcCheck AddChoice(UiRect root, int i)
        {
            var y = FirstAdded + (i - InLayout) * Pitch;
            PcLayoutBuilder.AddText(root, labels[i], 88, y + 1, 110, 15, Alignment.MiddleLeft, Vector4.One, Context.Scale);
            return PcLayoutBuilder.AddCheck(root, Context.Layouts, Check + (i + 1), 62, y, Context.Scale, @"interface\ifcommon\com_radiobutton_off.ddj");
        }

        void Confirm()
        {
            var place = Math.Max(0, Array.FindIndex(checks, static check => check is { On: true }));
            Close();
            chosen(place);
        }
    }
}
