using ZyrMobile.Engine.Interface;
using ZyrMobile.Formats;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Takes what the guild's notice shall say.</summary>
sealed class GuildNoticeBox(WindowContext context, ZyrGuildFeature feature) : FramedBox(context, "Guild notice", 439, 307)
{
    PcEdit? title;
    InputField? text;
    PcText? counter;
    string firstTitle = "", firstText = "";

    protected override string LayoutFile => "ifguildnotifywrite.txt";

    public void Open(string shownTitle, string shownText)
    {
        (firstTitle, firstText) = (shownTitle, shownText);
        Open();
    }

    protected override void Built(PcWindow window)
    {
        title = window.Edit("GDR_GUILD_NOTIFY_WRITE_SUBJECT");
        title?.Limit = GuildProtocol.NoticeTitleLimit;
        text = window.Edit("GDR_GUILD_NOTIFY_WRITE_CONTENTS")?.Field;
        if (text != null)
        {
            (text.IsMultiLine, text.Limit) = (true, GuildProtocol.NoticeTextLimit);
            (text.Label!.Wrap, text.Label.Alignment) = (true, Alignment.UpperLeft);
            text.Check = static (_, _, added) => added == '\n' || UiText.Accepts(added, numeric: false) ? added : '\0';
            text.Changed += _ => Changed();
        }
        counter = window.Text("GDR_GUILD_NOTIFY_WRITE_STA_CONTENTS");
        window.Button("GDR_GUILD_NOTIFY_WRITE_OK_BTN")?.Clicked += Confirm;
        window.Button("GDR_GUILD_NOTIFY_WRITE_CANCEL_BTN")?.Clicked += Close;
    }

    protected override void Opened()
    {
        base.Opened();
        title?.Text = firstTitle;
        text?.SetSilently(firstText);
        title?.FocusAtEnd();
    }

    protected override void Redraw(PcWindow window) => PageKit.Set(counter, feature.Fill("UIIT_MSG_GUILD_COMMON_KNOW_REMIND",
        "Please enter the contents of the note.(%d/Max.%d)", text?.Text.Length ?? 0, GuildProtocol.NoticeTextLimit));

    protected override void Closed()
    {
        title?.Blur();
        text?.StopTyping();
    }

    void Confirm()
    {
        if (feature.SetNotice(title?.Text.Trim() ?? "", text?.Text ?? ""))
            Close();
    }
}
