using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Friends, block lists and letters, a page for each.</summary>
public sealed class ZyrCommunityWindow(WindowContext context, ZyrCommunityFeature feature) : GameWindow(context)
{
    const string Tabs = @"interface\guild\gil_";

    // Where the block and letter pages stand in the window; desktop pixels.
    const int PageX = 11, PageY = 63;

    PcWindow people = null!, cut = null!, note = null!;
    FriendPage friends = null!;
    BlockPage blocks = null!;
    LetterPage letters = null!;

    public enum Page { Friend, Block, Letter }

    public Page Current { get; private set; }

    protected override long Revision => feature.Community.Changes + feature.BlockedChat.Changes + (feature.CanSendLetter ? 1L << 40 : 0);

    public void ShowPage(Page page)
    {
        Current = page;
        CommunityUi.Show(people.Find("#646"), page == Page.Friend);
        foreach (var control in new[] { "#17", "#18", "#338", "#39", "#40", "#41" })
            people.Show(control, page == Page.Friend);
        (cut.Root.Owner.ActiveSelf, note.Root.Owner.ActiveSelf) = (page == Page.Block, page == Page.Letter);
        CommunityUi.SetTab(people.Find("#72"), Tabs + "friend_tab_off.ddj", page == Page.Friend);
        CommunityUi.SetTab(people.Find("#73"), Tabs + "cut_tab_off.ddj", page == Page.Block);
        CommunityUi.SetTab(people.Find("#74"), Tabs + "note_tab_off.ddj", page == Page.Letter);
        if (page == Page.Letter)
        {
            letters.HideReceivers();
            feature.OnLetterPageShown();
        }
        else
            letters.Box.Close();
        blocks.Reset();
    }

    public void ShowLetters()
    {
        Open();
        if (IsOpen && Current != Page.Letter)
            ShowPage(Page.Letter);
    }

    public void HideReceivers() => letters?.HideReceivers();

    /// <summary>Shows a letter whose text has come.</summary>
    public void Read(Letter letter)
    {
        ShowLetters();
        // A click on "Delete" may be on its way to the one that he had chosen.
        if (IsOpen && letters.Read(letter))
            Guard();
    }

    /// <inheritdoc cref="LetterBox.WriteAgain"/>
    public void WriteAgain(string receiver, string body, bool toMany)
    {
        // Raised, the window would cover a letter that is being written.
        if (!IsOpen || Current != Page.Letter)
            ShowLetters();
        if (IsOpen)
            letters.Box.WriteAgain(receiver, body, toMany);
    }

    public override void Dispose()
    {
        letters?.Box.Destroy();
        base.Dispose();
    }

    protected override string CannotShow => "The community window cannot be shown";

    protected override PcWindow Build()
    {
        var frame = Part(Context.Root, "guild.2dt");
        frame.Root.Owner.Name = "Community";
        people = Part(frame.Root, "cumunity_friend.2dt");
        people.MoveTo(0, 0);
        cut = Part(people.Root, "cumunity_cut.2dt");
        cut.MoveTo(PageX, PageY);
        note = Part(people.Root, "cumunity_note.2dt");
        note.MoveTo(PageX, PageY);
        CommunityUi.DecorateFrame(frame, feature.Text("UIIT_STT_COMMUNITY", "Community"), Context.Scale);
        return frame;
    }

    protected override void Built(PcWindow window)
    {
        // The guild shares the frame: these are its tabs and its page.
        foreach (var tab in new[] { "#72", "#73", "#74", "#47" })
            CommunityUi.Show(window.Find(tab), false);
        window.Use("#220", () =>
        {
            if (feature.OpenGuild())
                Close();
        });
        Tip(window, "#220", "UIIT_CTL_WK_GUILD");
        Tip(window, "#221", "UIIT_STT_MIRELMALL_COMMUNITY");
        foreach (var (id, page, key) in new[] { ("#72", Page.Friend, "UIIT_CTL_FRIEND"), ("#73", Page.Block, "UIIT_STT_BLOCKMAN_BLOCK"), ("#74", Page.Letter, "UIIT_CTL_LETTER") })
        {
            people.Use(id, () =>
            {
                ShowPage(page);
                if (page == Page.Letter)
                    letters.ForgetReceivers();
            });
            Tip(people, id, key);
        }
        friends = new(people, feature, Changed);
        blocks = new(cut, feature, Changed);
        letters = new(note, feature, Context, Changed);
        ShowPage(Page.Friend);
    }

    protected override void Redraw(PcWindow window)
    {
        switch (Current)
        {
            case Page.Friend:
                friends.Draw();
                break;
            case Page.Block:
                blocks.Draw();
                break;
            default:
                letters.Draw();
                break;
        }
    }

    protected override void Opened()
    {
        // Its letters count as seen, also when it opens where it was closed.
        if (!WasOpen)
            ShowPage(Current);
        else if (Current == Page.Letter)
            feature.OnLetterPageShown();
    }

    // A box that is written in or read goes with the window.
    protected override void Closed() => letters.Box.Close();

    PcWindow Part(UiRect parent, string file) => PcLayoutBuilder.BuildNif(parent,
        CommunityUi.LoadNif(file) ?? throw new FormatException($"{file} is missing"), key => feature.Text(key, ""), Context.Scale);

    void Tip(PcWindow window, string control, string key) => CommunityUi.HoldTip(window.Find(control), text => feature.Text(text, ""), key, Context.Scale);
}
