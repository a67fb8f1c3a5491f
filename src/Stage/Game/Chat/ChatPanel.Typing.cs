using ZyrMobile.Stage.UI;
using static ZyrMobile.Stage.Game.SidePanelKit;
using Tab = ZyrMobile.Data.ChatPanelRules.Tab;

namespace ZyrMobile.Stage.Game;

// The line that the player types. It leaves the input only when it went out.
public sealed partial class ChatPanel
{
    const float InputHeight = 42, SendWidth = 76;

    /// <summary>Whom the player chose.</summary>
    string? whisperTarget;

    /// <summary>
    /// For whom his line was begun without that: whoever whispers meanwhile gets nothing of it. Null until it comes to the whisper tab, empty for nobody.
    /// </summary>
    string? answered;

    /// <summary>For whom he began to write "/r".</summary>
    string? repliedTo;

    /// <summary>The refused line that came back.</summary>
    string? returned;

    /// <summary>The panel was closed before the player began to type.</summary>
    bool wasOpenedToType;

    /// <summary>What was sent only began a line, as "/r" does.</summary>
    bool awaitsMore;

    /// <summary>Puts a link to an item of the bag behind what is typed: gets the slot, the input and whether everybody will hear it.</summary>
    public Func<byte, string, bool, string?>? LinkItem { get; set; }

    /// <summary>The player writes something. A refused line that only lies there is none of it.</summary>
    bool HasBegun => edit.Field.IsComposing || edit.Text.Length > 0 && edit.Text != returned;

    /// <summary>Who gets what is typed in the whisper tab.</summary>
    public string? WhisperTarget => ChatPanelRules.ValidName(whisperTarget ?? answered);

    /// <summary>Lets the player type.</summary>
    public void Focus()
    {
        wasOpenedToType |= !IsOpen;
        Open();
        TypeOn();
    }

    /// <summary>Lets the player answer whom he whispered with last.</summary>
    public void Reply()
    {
        if (chat.LastWhisper == null)
            return;
        Focus();
        chat.Reply();
    }

    /// <summary>Opens the panel and links an item of the bag.</summary>
    public bool InsertItemLink(byte bagSlot)
    {
        Open();
        if (LinkItem?.Invoke(bagSlot, edit.Text, CurrentTab == Tab.Global) is not { } linked)
            return false;
        edit.Text = linked;
        edit.FocusAtEnd();
        return true;
    }

    /// <param name="enter">By the key, not by the button.</param>
    public void SendTyped(bool enter)
    {
        awaitsMore = false;
        if (Send())
            edit.Text = returned = "";
        // Enter closes what Enter opened, unless the line has only begun or was refused.
        if (enter && wasOpenedToType && !awaitsMore && edit.Text.Length == 0)
            Close();
    }

    /// <summary>Whoever rises from the dead has his keys again, even if he was typing a line when he fell. It stays in the input.</summary>
    public void LeaveInput()
    {
        if (UiInput.Selected == edit.Field.Owner)
            UiInput.Select(null);
    }

    /// <summary>Puts a line that the server refused into the input again, unless the player types another one by now.</summary>
    public void GiveBack(string? line)
    {
        if (edit.Text.Length > 0 || edit.Field.IsComposing)
            return;
        edit.Text = line ?? "";
        returned = edit.Text;
        HudRules.ParseInput(line, out _, out var receiver);
        chat.NoteWhisper(receiver, isTaken: false);
        if (edit.Field.IsTyping)
            edit.Field.Press(EditKey.SelectAll);
    }

    /// <summary>A refused line that came back is written over; his own goes on.</summary>
    void TypeOn()
    {
        if (edit.Text.Length > 0 && edit.Text == returned)
            edit.Focus();
        else
            edit.FocusAtEnd();
    }

    /// <summary>The panel closes: what is typed stays in the input.</summary>
    void EndTyping()
    {
        edit.Blur();
        wasOpenedToType = false;
    }

    /// <returns>Whether the line went out.</returns>
    bool Send()
    {
        if (!chat.ChatAllowed && CurrentTab != Tab.Global)
            return chat.Submit(edit.Text);
        switch (ChatPanelRules.LineFor(CurrentTab, edit.Text, WhisperTarget, ChatProtocol.MaxTextChars, JobChat.TabOn, out var line))
        {
            case ChatPanelRules.SendKind.Chat:
                return chat.Submit(line, repliedTo);
            case ChatPanelRules.SendKind.NoWhisperTarget:
                list.Show(commands: false);
                return false;
            // An empty line lets the world say what to type.
            case ChatPanelRules.SendKind.Global or ChatPanelRules.SendKind.None when CurrentTab == Tab.Global:
                RefreshTurns();
                return SendGlobal?.Invoke(line) == true;
            default:
                return false;
        }
    }

    /// <summary>A whisper begins, or a command.</summary>
    void Put(string text)
    {
        if (ChatPanelRules.WhisperTargetOf(text) is { } name)
        {
            whisperTarget = name;
            SelectTab(Tab.Whisper);
        }
        else
            edit.Text = text;
        awaitsMore = true;
        Open();
        TypeOn();
    }

    PcEdit BuildInput()
    {
        var rect = ZyrUi.Anchor(ZyrUi.Rect(panel, "Input"), Vector2.Zero, new(1, 0), new(LinesLeft, Pad), new(-SendWidth - 14, Pad + InputHeight));
        Rounded(rect, BubbleColor, 1.5f);
        var made = PcEdit.Create(rect, null, [8, 2, 8, 2], fontIndex: 3, Alignment.MiddleLeft, Vector4.One, 1)!;
        made.Limit = ChatProtocol.MaxTextChars;
        made.Field.Placeholder = PcLayoutBuilder.Caption(rect, "Enter text", made.Label.Size, Alignment.MiddleLeft, HintColor, new(8, 2, 8, 2));
        made.Submitted += _ => SendTyped(enter: true);

        var send = ZyrUi.Rect(panel, "Send");
        send.Hang(new(1, 0), new(-Pad, Pad), new(SendWidth, InputHeight));
        PcLayoutBuilder.Caption(send, "Send", FontSize(kit, 14), Alignment.MiddleCenter, Vector4.One);
        RoundButton(send, GoldColor, 1.5f, () => SendTyped(enter: false));
        return made;
    }
}
