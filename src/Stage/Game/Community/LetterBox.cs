using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Community;

/// <summary>A letter that the player reads or writes.</summary>
sealed class LetterBox
{
    const int Title = 53, ToLabel = 59, Receiver = 64, Body = 67, SendButton = 100, CancelButton = 200, ReplyButton = 118, DeleteButton = 119, CloseButton = 120;

    readonly UiRect? root;
    readonly ZyrCommunityFeature feature;
    readonly MultiLetterPanel many;
    readonly PcText? title, to;
    readonly PcEdit? receiver, body;
    readonly Button? send, cancel;
    readonly KeepsTyping? keepsTyping;
    Letter? reading;
    bool toMany;

    /// <summary>A refused letter that opens again once the player is done with the one that he writes.</summary>
    (string Name, string Text, bool ToMany)? refused;

    public LetterBox(UiRect? root, ZyrCommunityFeature feature, MultiLetterPanel many, UiRect hud)
    {
        (this.root, this.feature, this.many) = (root, feature, many);
        if (root == null)
            return;
        root.Owner.ActiveSelf = false;
        if (root.Owner.Get<Graphic>() == null)
            root.Owner.Add<Picture>(static clear => clear.Color = default);
        title = CommunityUi.Label(CommunityUi.Child(root, Title), Alignment.MiddleCenter);
        to = CommunityUi.Label(CommunityUi.Child(root, ToLabel), Alignment.MiddleLeft);
        receiver = CommunityUi.Get<PcEdit>(CommunityUi.Child(root, Receiver));
        body = CommunityUi.Get<PcEdit>(CommunityUi.Child(root, Body));
        receiver?.Submitted += _ =>
        {
            if (reading == null)
                body?.TypeOn();
        };
        body?.Lines = true;
        body?.Limit = CommunityProtocol.LetterLimit;
        send = OnClick(SendButton, Send);
        cancel = OnClick(CancelButton, Finish);
        OnClick(CloseButton, Finish);
        OnClick(ReplyButton, () =>
        {
            many.Forget();
            Write(reading?.Sender ?? "");
        });
        OnClick(DeleteButton, () =>
        {
            if (reading != null)
                feature.AskDeleteLetter(reading);
        });
        // It floats above all windows.
        root.Owner.Attach(hud.Owner);
        root.Owner.Add<Keys>().Box = this;
        keepsTyping = root.Owner.Add<KeepsTyping>();

        Button? OnClick(int id, Action act)
        {
            var button = CommunityUi.Get<Button>(CommunityUi.Child(root, id));
            button?.Clicked += () => HudKit.Guard(act);
            return button;
        }
    }

    /// <param name="name">Empty for the player to fill in.</param>
    public void Write(string name)
    {
        toMany = false;
        ShowWriting(name);
    }

    /// <summary>Writes to those who are chosen in the panel.</summary>
    public void WriteToMany()
    {
        toMany = true;
        ShowWriting(NameOf(many.List.Mode));
    }

    /// <summary>Opens a refused letter again; if the player writes another one by now, after that.</summary>
    public void WriteAgain(string name, string text, bool toMany)
    {
        if (reading == null && root is { Owner: { Gone: false, ActiveSelf: true } })
        {
            refused = (name, text, toMany);
            return;
        }
        this.toMany = toMany;
        ShowWriting(name, text);
    }

    public void Read(Letter letter)
    {
        Close();
        reading = letter;
        Show(writes: false, feature.Text("UIIT_STT_LETTER_READ", "Read msg"), feature.Text("UIIT_STT_LETTER_SENDER", "From"), letter.Sender, letter.Body ?? "");
    }

    /// <summary>Closes a letter that is gone, and lets the player send again as soon as the server takes letters.</summary>
    public void Follow(IReadOnlyList<Letter> letters)
    {
        FollowSendLock();
        if (reading != null && !letters.Contains(reading))
            Close();
        // The one that it waited for may have gone with the window.
        if (refused != null && root is { Owner: { Gone: false, ActiveSelf: false } })
            Finish();
    }

    /// <summary>A letter to several goes to those who are chosen now.</summary>
    public void FollowReceivers()
    {
        if (toMany && reading == null && root is { Owner: { Gone: false, ActiveSelf: true } })
            receiver?.Text = NameOf(many.List.Mode);
    }

    public void Destroy()
    {
        Close();
        root?.Owner.Destroy();
    }

    public void Close()
    {
        if (root is not { Owner: { Gone: false, ActiveSelf: true } })
            return;
        reading = null;
        receiver?.Blur();
        body?.Blur();
        root.Owner.ActiveSelf = false;
    }

    void Finish()
    {
        Close();
        if (refused is not var (name, text, toMany))
            return;
        refused = null;
        WriteAgain(name, text, toMany);
        // The second half of a double click on "Cancel" would throw it away.
        UiInput.DropTaps(root!.Owner);
    }

    void FollowSendLock()
    {
        CommunityUi.Enable(send, feature.CanSendLetter);
        CommunityUi.Enable(cancel, feature.CanSendLetter);
    }

    string NameOf(MultiLetter.Mode receivers) => receivers == MultiLetter.Mode.Union
        ? feature.Text("UIIT_MSG_LETTERERR_UNION", "Union guild master")
        : feature.Text("UIIT_MSG_LETTERERR_GUILD", "Guild member");

    void ShowWriting(string name, string text = "")
    {
        Close();
        Show(writes: true, feature.Text("UIIT_STT_LETTER_LETTERWRITE", "Write message"), feature.Text("UIIT_STT_LETTER_ADDRESEE", "To"), name, text);
        FollowSendLock();
        if (name.Length == 0)
            receiver?.Focus();
        else
            body?.FocusAtEnd();
    }

    void Show(bool writes, string heading, string before, string name, string text)
    {
        if (root is not { Owner.Gone: false })
            return;
        title?.Text = heading;
        to?.Text = before;
        var nameIsFree = writes && !toMany;
        receiver?.Limit = nameIsFree ? CommunityProtocol.ReceiverLimit : PcEdit.DefaultLimit;
        receiver?.Text = name;
        receiver?.Field.IsReadOnly = !nameIsFree;
        body?.Text = text;
        // A long one begins at its top, wherever the one before was left.
        body?.Field.Caret = 0;
        body?.Field.IsReadOnly = !writes;
        // Who only reads has all keys again after a click beside the text.
        keepsTyping!.IsEnabled = writes;
        foreach (var (id, forWriting) in new[] { (SendButton, true), (CancelButton, true), (ReplyButton, false), (DeleteButton, false), (CloseButton, false) })
            CommunityUi.Show(CommunityUi.Child(root, id), forWriting == writes);
        root.Owner.ActiveSelf = true;
        PcWindowPlace.Centre(root);
        PcWindowPlace.Front(root);
    }

    void Send()
    {
        var (name, text) = (receiver?.Text ?? "", body?.Text ?? "");
        var isSent = toMany ? feature.SendLetterMany(many.List, name, text) : feature.SendLetter(name, text);
        if (!isSent)
            return;
        if (toMany)
            many.Open(many.List.Mode);
        Finish();
    }

    /// <summary>Tab leads from field to field in an open window.</summary>
    sealed class Keys : OpenWindow
    {
        public LetterBox? Box { get; set; }

        protected internal override bool Asks => false;

        protected internal override bool TakeEscape()
        {
            Box?.Finish();
            return true;
        }
    }
}
