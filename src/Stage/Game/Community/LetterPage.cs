using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Community;

/// <summary>The letters that the player received, by sender or by time.</summary>
sealed class LetterPage
{
    const int SenderLabel = 341, TimeLabel = 304;

    readonly PcWindow window;
    readonly ZyrCommunityFeature feature;
    readonly SlotList<Letter> list;
    readonly MultiLetterPanel many;
    readonly PcText? count;
    readonly List<Letter> sorted = [];
    bool byTime, newestFirst;
    Letter? selected;

    public LetterPage(PcWindow window, ZyrCommunityFeature feature, WindowContext context, Action changed)
    {
        (this.window, this.feature) = (window, feature);
        count = CommunityUi.Label(window.Find("#18"), Alignment.MiddleLeft);
        CommunityUi.Label(window.Find("#17"), Alignment.MiddleRight);
        list = new(window.Root, "CNIFLetterSlot", window.Scroll("#338"), window.Scale, letter =>
        {
            // A second tap opens it.
            if (selected == letter)
                feature.ReadLetter(letter);
            selected = letter;
            changed();
        }, changed);
        many = new(window.Find("#900"), feature, window.Scale);
        Box = new(window.Find("#800"), feature, many, context.Root);
        window.Use("#55", () =>
        {
            if (many.HasChosen)
                Box.WriteToMany();
            else
                Box.Write("");
        });
        window.Use("#40", () => WithSelected(feature.ReadLetter));
        window.Use("#41", () => WithSelected(feature.AskDeleteLetter));
        window.Use("#56", () => Choose(MultiLetter.Mode.Guild));
        window.Use("#57", () => Choose(MultiLetter.Mode.Union));
        window.Use("#114", () => Sort(time: false));
        window.Use("#113", () => Sort(time: true));

        void Choose(MultiLetter.Mode receivers)
        {
            many.Open(receivers);
            Box.FollowReceivers();
        }

        void Sort(bool time)
        {
            newestFirst ^= time && byTime;
            byTime = time;
            changed();
        }

        void WithSelected(Action<Letter> act)
        {
            many.Hide();
            if (selected != null)
                act(selected);
        }
    }

    public LetterBox Box { get; }

    public void HideReceivers() => many.Hide();
    public void ForgetReceivers() => many.Forget();

    /// <returns>Whether the player had chosen another one by now.</returns>
    public bool Read(Letter letter)
    {
        var hadOther = selected != null && selected != letter;
        selected = letter;
        Box.Read(letter);
        return hadOther;
    }

    public void Draw()
    {
        var letters = feature.Community.Letters;
        if (selected != null && !letters.Contains(selected))
            selected = null;
        Box.Follow(letters);
        sorted.Clear();
        sorted.AddRange(!byTime ? letters.OrderBy(static letter => letter.Sender, StringComparer.Ordinal)
            : newestFirst ? letters.OrderByDescending(static letter => letter.Time.Order)
            : letters.OrderBy(static letter => letter.Time.Order));
        var (forenoon, afternoon) = (feature.Text("UIIT_STT_LETTER_FORENOON", "AM"), feature.Text("UIIT_STT_LETTER_AFTEMOON", "PM"));
        list.Draw(sorted, selected, (row, letter) =>
        {
            Write(row.Label(SenderLabel), letter.Sender, letter);
            Write(row.Label(TimeLabel), letter.Time.Format(forenoon, afternoon), letter);
        });
        count?.Text = $": {letters.Count} / {CommunityProtocol.MaxEntries}";
        var guild = feature.Guild;
        CommunityUi.Enable(window.Button("#56"), MultiLetter.GuildLetterOn(guild));
        CommunityUi.Enable(window.Button("#57"), MultiLetter.UnionLetterOn(guild));
        if (!guild.Exists)
            many.Hide();

        static void Write(PcText? label, string text, Letter letter)
        {
            label?.Text = text;
            label?.Bold = !letter.Read;
        }
    }
}
