using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Mall;

/// <summary>Asks before the mall opens.</summary>
sealed class MallEnterBox(ZyrMallFeature mall, WindowContext context) : MallBox(mall, context, FramedBox.FramePictures)
{
    const string Question = "MsgBoxINIF", Ok = "GDR_MBIN_BTN_OK", Cancel = "GDR_MBIN_BTN_CANCEL";
    const int Width = 400, Height = 210, ButtonY = 168, OkX = 123, CancelX = 203;

    IDisposable? listed;
    Action? yes;

    private protected override bool HasClose => false;

    public void Ask(Action yes)
    {
        if (IsOpen || !Show("CIFMessageBox 30", Width, Height, Say("UIIT_STT_MIRELMALL_ENTER", "Enter Item Mall"), Build))
            return;
        this.yes = yes;
        listed = ZyrQuestionBoxes.Add(Close);
    }

    public override void Confirm()
    {
        var agreed = yes;
        Close();
        agreed?.Invoke();
    }

    private protected override void Forget()
    {
        base.Forget();
        listed?.Dispose();
        (listed, yes) = (null, null);
    }

    void Build()
    {
        PcLayoutBuilder.AddPicture(Framed, "mall_pic", @"interface\mall\mall_pic.ddj", 128, 43, 148, 52, Context.Scale);
        for (var i = 0; i < 3; i++)
            AddText(Framed, Say($"UIIT_STT_MIRELMALL_WARNING_{i + 1}", ""), 20, 108 + 17 * i, 359, 15, Alignment.MiddleCenter);
        var window = Section(BoxFrame.LayoutFile, Question);
        foreach (var part in window.Root.Owner.Children)
            part.ActiveSelf = false;
        foreach (var (name, x, pressed) in new (string, int, Action)[] { (Ok, OkX, Confirm), (Cancel, CancelX, Close) })
        {
            if (window[name] is not { } button)
                continue;
            button.Owner.ActiveSelf = true;
            PcLayoutBuilder.Move(button, x, ButtonY, MessageBoxLayout.ButtonWidth, MessageBoxLayout.ButtonHeight, Context.Scale);
            OnClick(window, name, pressed);
        }
    }
}
