using ZyrMobile.Stage.UI;
using static ZyrMobile.Stage.Game.SidePanelKit;
using Tab = ZyrMobile.Data.ChatPanelRules.Tab;

namespace ZyrMobile.Stage.Game;

// The line that the player types. It leaves the input only when it went out.
public sealed partial class ChatPanel
{
    const float InputHeight = 42, SendWidth = 76;

    // Said where the game has no text for it.
    const string WhisperToWhom = "Whisper to whom? Write it like this: $Name Hello!";

    string? whisperTarget;

    /// <summary>So long after a line letters still begin the next one: few stop to press Enter again.</summary>
    public const double NextLineSeconds = 1.5;

    double sentAt = double.NegativeInfinity;

    /// <summary>What was sent only began a line, as "/r" does.</summary>
    bool awaitsMore;

    int askedIn;

    /// <summary>Puts a link to an item of the bag behind what is typed: gets the slot, the input and whether everybody will hear it.</summary>
    public Func<byte, string, bool, string?>? LinkItem { get; set; }

    /// <summary>Who gets what is typed in the whisper tab.</summary>
    public string? WhisperTarget => ChatPanelRules.ValidName(whisperTarget) ?? ChatPanelRules.ValidName(chat.LastWhisper);

    /// <summary>What the player types in: the line while that is open, else the panel's input.</summary>
    PcEdit Typed => line.IsOpen ? line.Edit : edit;

    /// <summary>Lets the player type: in the open panel, or in a line below the newest rows.</summary>
    public void Focus()
    {
        if (IsOpen)
        {
            edit.FocusAtEnd();
            askedIn = Clock.Frame;
            return;
        }
        if (!line.IsOpen)
            line.Edit.Text = edit.Text;
        line.Type();
    }

    /// <summary>Lets the player answer whom he whispered with last.</summary>
    public void Reply()
    {
        if (chat.LastWhisper == null)
            return;
        Focus();
        chat.Reply();
    }

    /// <summary>Opens the next line for who goes on typing right after one; digits, spaces and arrows are for the fight again.</summary>
    /// <returns>Whether what was typed is no key of the game.</returns>
    public bool TypesOn()
    {
        if (IsOpen || line.IsOpen)
            return false;
        foreach (ref readonly var done in Engine.Input.Events)
            if (done is { Kind: InputKind.Text, IsUsed: false, Text: [var first, ..] } && char.IsLetter(first) && done.At - sentAt <= NextLineSeconds)
            {
                var typed = Engine.Input.Typed;
                Focus();
                Input.Type(typed);
                return true;
            }
        return false;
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
        TypeOn();
        if (Send(enter))
        {
            Typed.Text = "";
            sentAt = Engine.Input.Now;
        }
        if (!line.IsOpen)
            return;
        // Enter closes what Enter opened, unless the line has only begun or was refused.
        if (Input.Text.Length == 0 && !awaitsMore)
        {
            CloseLine();
            StopCalling();
        }
        else if (!awaitsMore)
            line.Type();
    }

    /// <summary>Puts a line that the server refused into the input again, unless the player types another one by now.</summary>
    public void GiveBack(string? line)
    {
        if (Input.Text.Length == 0)
            Typed.Text = line ?? "";
    }

    /// <summary>Whoever sees the open panel's input writes in it: none of his letters is a key of the game. A finger calls the keyboard itself.</summary>
    void TypeOn()
    {
        if (ZyrPlatform.IsDesktop && IsOpen && askedIn < Clock.Frame && !SoftKeyboardLift.AnyBoxTyping && OpenWindows.Uppermost == keys)
            Focus();
    }

    /// <summary>What was typed in it goes on in the panel's input.</summary>
    void CloseLine()
    {
        if (!line.IsOpen)
            return;
        edit.Text = line.Edit.Text;
        line.Close();
    }

    /// <summary>Calling everybody costs an item each time, so the next line is for all around unless the player says otherwise again.</summary>
    void StopCalling()
    {
        if (CurrentTab == Tab.Global && Input.Text.Length == 0)
            SelectTab(Tab.All);
    }

    /// <returns>Whether the line went out.</returns>
    bool Send(bool enter)
    {
        if (!chat.ChatAllowed && CurrentTab != Tab.Global)
            return chat.Submit(Typed.Text);
        switch (ChatPanelRules.LineFor(CurrentTab, Typed.Text, WhisperTarget, ChatProtocol.MaxTextChars, JobChat.TabOn, out var words))
        {
            case ChatPanelRules.SendKind.Chat when IsForNobody(words):
                AskForName();
                return false;
            case ChatPanelRules.SendKind.Chat:
                return chat.Submit(words);
            case ChatPanelRules.SendKind.NoWhisperTarget:
                if (IsOpen)
                    list.Show(commands: false);
                AskForName();
                return false;
            // An empty line lets the world say what to type.
            case ChatPanelRules.SendKind.Global or ChatPanelRules.SendKind.None when CurrentTab == Tab.Global && (words.Length > 0 || !enter):
                RefreshTurns();
                return SendGlobal?.Invoke(words) == true;
            default:
                return false;
        }
    }

    /// <summary>A whisper begins, or a command.</summary>
    void Put(string text)
    {
        if (!line.IsOpen)
            Open();
        if (text is [ChatPrefix.Whisper])
        {
            AskForName();
            return;
        }
        if (ChatPanelRules.WhisperTargetOf(text) is { } name)
        {
            whisperTarget = name;
            SelectTab(Tab.Whisper);
        }
        else
            Typed.Text = text;
        awaitsMore = true;
        Focus();
    }

    /// <summary>A whisper that lacks its name.</summary>
    static bool IsForNobody(string text) => text is [ChatPrefix.Whisper] or [ChatPrefix.Whisper, ' ', ..];

    /// <summary>Makes a whisper of what is typed; the player goes on with the name. That of whom he has selected is there for Enter, and he can type over it.</summary>
    void AskForName()
    {
        chat.SystemLine?.Invoke(WhisperToWhom, ChatSendLock.RefusedType);
        var words = Typed.Text.TrimStart(ChatPrefix.Whisper, ' ');
        var name = words.Length == 0 ? "" : ChatPanelRules.ValidName(chat.SelectedPlayerName?.Invoke()) ?? "";
        Typed.Text = words.Length == 0 ? $"{ChatPrefix.Whisper}" : $"{ChatPrefix.Whisper}{name} {words}";
        awaitsMore = true;
        Focus();
        Input.Caret = 1;
        foreach (var _ in name)
            Input.Press(EditKey.Right, select: true);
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
