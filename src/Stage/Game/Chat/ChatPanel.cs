using ZyrMobile.Data;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The chat that the player sees: some rows, which open into a panel with eight tabs.</summary>
public sealed partial class ChatPanel
{
    public ChatPanel(UiRect parent, HudKit kit, ChatWindow chat) => Root = ZyrUi.Rect(parent, "ChatPanel");

    public UiRect Root { get; }
    public bool IsOpen { get; private set; }
    public InputField? Input { get; private set; }

    /// <summary>Sends a line to the whole server; false when it didn't go out.</summary>
    public Func<string, bool>? SendGlobal { get; set; }

    /// <summary>Lines to the whole server that the player can still send.</summary>
    public Func<int>? GlobalTurns { get; set; }
    public Action? Closed { get; set; }
    public Func<byte>? MyJob { get; set; }

    /// <summary>The rows are folded away.</summary>
    public bool Folded { get; private set; }

    /// <summary>Who gets what is typed in the whisper tab.</summary>
    public string? WhisperTarget { get; private set; }

    public void ToggleFold() => SetFolded(!Folded);
    public void SetFolded(bool folded) => Folded = folded;

    /// <param name="enter">By the key, not by the button.</param>
    public void SendTyped(bool enter) { }

    public void Open() { }
    public void Close() { }
    public void OpenGlobal() { }
    public void SelectTab(ChatPanelRules.Tab tab) { }

    /// <summary>Lets the player type at the end of the input.</summary>
    public void Focus() { }

    /// <summary>Opens the panel and links an item of the bag.</summary>
    public bool InsertItemLink(byte bagSlot) => false;

    /// <summary>Counts <see cref="GlobalTurns"/> anew.</summary>
    public void RefreshTurns() { }

    /// <summary>All in canvas units.</summary>
    public void PlaceCompact(float left, float bottom, float screenWidth) { }
    public void Relayout(float screenWidth) { }
    public void Tick() { }
}
