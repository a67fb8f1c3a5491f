using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Community;

/// <summary>Takes what the notice of a guild or an academy shall say.</summary>
/// <param name="limits">Characters of title and text.</param>
/// <param name="send">Gets title and text; false when one is missing, which the player was told.</param>
sealed class NoticeWriteBox(WindowContext context, string name, (int Title, int Text) limits, Func<string, string, bool> send) : FramedBox(context, name, 439, 307)
{
    PcEdit? title, text;
    PcText? counter;
    string firstTitle = "", firstText = "";

    protected override string LayoutFile => "ifguildnotifywrite.txt";
    protected override bool Asks => true;

    public void Open(string shownTitle, string shownText)
    {
        (firstTitle, firstText) = (shownTitle, shownText);
        Open();
    }

    protected override void Built(PcWindow window)
    {
        window.Root.Owner.Add<KeepsTyping>();
        title = window.Edit("GDR_GUILD_NOTIFY_WRITE_SUBJECT");
        title?.Limit = limits.Title;
        text = window.Edit("GDR_GUILD_NOTIFY_WRITE_CONTENTS");
        title?.Submitted += _ => text?.TypeOn();
        text?.Lines = true;
        text?.Limit = limits.Text;
        text?.Changed += _ => Changed();
        Context.KeepSendable(title);
        Context.KeepSendable(text);
        counter = window.Text("GDR_GUILD_NOTIFY_WRITE_STA_CONTENTS");
        counter?.Alignment = Alignment.MiddleCenter;
        window.Use("GDR_GUILD_NOTIFY_WRITE_OK_BTN", Confirm);
        window.Use("GDR_GUILD_NOTIFY_WRITE_CANCEL_BTN", Close);
    }

    protected override void Opened()
    {
        base.Opened();
        title?.Text = firstTitle;
        text?.Text = firstText;
        title?.FocusAtEnd();
    }

    protected override void Redraw(PcWindow window) => PageKit.Set(counter, LobbyText.Format(Context.Say("UIIT_MSG_GUILD_COMMON_KNOW_REMIND",
        "Please enter the contents of the note.(%d/Max.%d)"), text?.Text.Length ?? 0, limits.Text));

    protected override void Closed()
    {
        title?.Blur();
        text?.Blur();
    }

    void Confirm()
    {
        if (send(title?.Text.Trim() ?? "", text?.Text ?? ""))
            Close();
    }
}
